#include <gmock/gmock.h>

#include <cstdlib>

#include "TestGame.h"
#include "engine/core/Preferences.h"
#include "engine/core/Texts.h"
#include "engine/core/Unicode.h"

using engine::format;
using engine::LocalText;
using engine::Preferences;
using engine::Texts;

namespace {

TEST(Format, ShowsNumbersAsPatternsAsk) {
  const struct {
    std::string got, wanted;
  } cases[] = {
      {format("{0:N0}", 1234567), "1,234,567"},
      {format("{0:N0}", -999), "-999"},
      {format("{0:N0}", INT64_MIN), "-9,223,372,036,854,775,808"},
      {format("{0:N0} m", 12345.6f), "12,346 m"},
      {format("{0:00}:{1:00}:{2:00}", 2, 5, 123), "02:05:123"},
      {format("{0:00}", 7.0), "07"},
      {format("{1:D2}/{0:D2}", -3, 12), "12/-03"},
      {format("{0:0.00}", 0.5f), "0.50"},
      {format("{0:0.00}", -0.001), "0.00"},
      {format("{0} {1} {2}", 0.1f, 2.0, "gold"), "0.1 2 gold"},
      {format("{{0}} <sprite={0}>", 3), "{0} <sprite=3>"},
  };
  for (const auto& each : cases) EXPECT_EQ(each.got, each.wanted);
}

TEST(Format, ATranslatorsSlipStaysVisible) {
  TestGame game;
  EXPECT_EQ(format("{1} of {0", 5), "{1} of {0");
  EXPECT_EQ(game.errors.size(), 2u);
}

TEST(Unicode, CountsSixteenBitUnits) {
  EXPECT_EQ(engine::toUtf16("Zoë 🧟").size(), 6u);
  EXPECT_EQ(engine::toUtf8(engine::toUtf16("Zoë 🧟")), "Zoë 🧟");
  EXPECT_EQ(engine::toUtf8(engine::toUtf16("a\xC3(\xF0\x9F")), "a\xEF\xBF\xBD(\xEF\xBF\xBD\xEF\xBF\xBD");
}

class TextsTest : public testing::Test {
 protected:
  TextsTest() {
    setenv("LC_ALL", "pt_BR.UTF-8", 1);
    game.write("texts/en.json5", "{ label: { play: 'Play', lives: '{0} lives' }, 'errors/no_internet': 'Offline' }");
    game.write("texts/pt.json5", "{ label: { play: 'Jogar' } }");
  }
  ~TextsTest() override {
    Texts::setLanguage("");
    unsetenv("LC_ALL");
  }
  TestGame game;
};

TEST_F(TextsTest, SpeaksTheSystemsLanguageAndFallsBackToEnglish) {
  EXPECT_EQ(Texts::language(), "pt");
  EXPECT_EQ(Texts::get("label/play"), "Jogar");
  EXPECT_EQ(Texts::format("label/lives", 3), "3 lives");
  EXPECT_EQ(Texts::get("errors/no_internet"), "Offline");
  EXPECT_EQ(Texts::get(""), "");
  EXPECT_TRUE(game.errors.empty());
  EXPECT_EQ(Texts::get("label/stop") + Texts::get("label/stop"), "label/stoplabel/stop");
  EXPECT_EQ(game.errors.size(), 1u);  // once for each term
}

TEST_F(TextsTest, AnotherLanguageIsToldToWhoeverShowsTexts) {
  int told = 0;
  const base::Delegate<void()> listener = [&told] { ++told; };
  Texts::changed().add(listener);
  const LocalText play = LocalText::ofTerm("label/play"), price = "$4.99";
  EXPECT_EQ(play.get(), "Jogar");
  Texts::setLanguage("en");
  EXPECT_EQ(play.get(), "Play");
  EXPECT_EQ(price.get(), "$4.99");
  Texts::setLanguage("xx");  // unknown, so English stays
  EXPECT_EQ(told, 1);
  Texts::changed().remove(listener);
}

TEST_F(TextsTest, AdviceMayReadDifferentlyForOtherHands) {
  game.write("texts/en.json5", "{ jump: 'Jump', jump_keys: 'Space', jump_pad: 'A', run: 'Run', run_pad: 'Stick' }");
  game.write("texts/pt.json5", "{ run: 'Correr' }");
  Texts::setLanguage("en");
  Texts::setLanguage("");
  const auto words = [](std::vector<std::string> endings) {
    Texts::setEndings(std::move(endings));
    return Texts::get("jump") + " " + Texts::get("run");
  };
  EXPECT_EQ(words({"_mouse", "_keys"}), "Space Correr");
  EXPECT_EQ(words({"_pad"}), "A Correr") << "his own language comes first";
  EXPECT_EQ(words({}), "Jump Correr");
}

TEST(Preferences, OutliveTheGameAndABrokenFile) {
  const std::string data = testing::TempDir() + "/preferences-" + std::to_string(getpid());
  const auto play = [&](auto&& action) {
    {
      TestGame elsewhere;
      Preferences::get("volume");  // what was known of the other folder is forgotten
    }
    engine::App app({.data = data});
    action();
  };
  play([] {
    Preferences::set("volume", 0.5);
    Preferences::set("language", "pt");
    Preferences::remove("language");
  });
  play([] {
    EXPECT_EQ(Preferences::number("volume", 1), 0.5);
    EXPECT_EQ(Preferences::text("language", "en"), "en");
  });
  std::ofstream(data + "/preferences.json") << "{\"volume\":";
  base::Log::mute(true);
  play([] {
    EXPECT_EQ(Preferences::number("volume", 1), 1);
    Preferences::set("volume", 0.25);
  });
  base::Log::mute(false);
  play([] { EXPECT_EQ(Preferences::number("volume", 1), 0.25); });
  std::filesystem::remove_all(data);
}

}  // namespace
