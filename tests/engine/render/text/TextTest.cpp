#include <SDL_image.h>
#include <gmock/gmock.h>

#include <regex>

#include "../../core/TestGame.h"
#include "base/Roots.h"
#include "engine/core/Template.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/text/Face.h"
#include "engine/render/text/Font.h"
#include "engine/render/text/WorldText.h"

using engine::Font;
using engine::Object;
using engine::Rect;
using engine::Renderer;
using engine::Template;
using engine::TextLayout;
using engine::TextStyle;
using engine::Vec2;

namespace {

constexpr int WIDTH = 320, HEIGHT = 180;

std::vector<uint32_t> letters(const std::u32string& text) { return {text.begin(), text.end()}; }

class TextTest : public testing::Test {
 protected:
  explicit TextTest(Renderer::Mode mode = Renderer::Mode::Nothing) {
    std::filesystem::create_directories(game.app.options().content);
    for (const char* each : {"fonts.json5", "art"}) {
      std::filesystem::create_symlink(std::string(base::gamePath("content/")) + each,
                                      game.app.options().content + "/" + each);
    }
    game.app.addSystem<Renderer>(Renderer::Options{.mode = mode, .width = WIDTH, .height = HEIGHT});
    game.errors.clear();  // about pictures of earlier tests
  }
  TestGame game;
};

TEST_F(TextTest, HeadingsTakeTheFaceThatKnowsTheirLetters) {
  Font* heading = Font::get("heading");
  EXPECT_EQ(heading->faceFor(letters(U"PLAY"))->name(), "BebasNeue-Bold");
  engine::Face* greek = heading->faceFor(letters(U"ΠΑΙΞΕ 7"));  // all of it, not letter by letter
  EXPECT_EQ(greek->name(), "Lato-Black");
  EXPECT_EQ(heading->faceFor(U'7', greek), greek);
  EXPECT_EQ(heading->faceFor(U'ש', greek)->name(), "DejaVuSans-Bold");
  EXPECT_TRUE(game.errors.empty());
}

TEST_F(TextTest, AMissingFontNamesItsRemedyAndAnotherStandsIn) {
  std::filesystem::remove(game.app.options().content + "/fonts.json5");
  game.write("fonts.json5", "{ fonts: { title: ['Gone-Bold'] }, packages: { 'Gone-Bold': 'fonts-gone' } }");
  TextStyle style;
  style.font = Font::get("title");
  EXPECT_GT(TextLayout::measure("PLAY", style).x, 50);
  ASSERT_FALSE(game.errors.empty());
  EXPECT_THAT(game.errors[0], testing::HasSubstr("apt-get install fonts-gone"));
}

TEST_F(TextTest, ReadsTagsAndCountsWhatShows) {
  const struct {
    const char* text;
    const char* sameWidth;  // plain text that takes the same room; none: not compared
    int length;
  } cases[] = {
      {"<size=24>x</size>5", nullptr, 2},
      {"<size=96>x</size>", "xx", 1},
      {"<size=0.5>xx</size>", "x", 2},
      {"<size=58>x</size><size=45></size>", nullptr, 1},
      {"<color=#F277DA>+35</color>", "+35", 3},
      {"a <b> b", "a <b> b", 7},
      {"<sprite=999>", "<sprite=999>", 12},
      {"<sprite=3> 250", nullptr, 5},
      {"5 < 6 > 4", "5 < 6 > 4", 9},
      {"<size=0><color=red>", "<size=0><color=red>", 19},
      {"Zoë 🧟", "Zoë 🧟", 6},  // in 16-bit units
  };
  TextStyle plain;
  plain.rich = false;
  for (const auto& each : cases) {
    TextLayout layout;
    layout.set(each.text, TextStyle(), {});
    EXPECT_EQ(layout.length(), each.length) << each.text;
    if (each.sameWidth) {
      EXPECT_NEAR(layout.size().x, TextLayout::measure(each.sameWidth, plain).x, 0.01) << each.text;
    }
  }
  EXPECT_GT(TextLayout::measure("<size=96>x</size>", plain).x, TextLayout::measure("<size=96>x</size>", {}).x);
}

TEST_F(TextTest, BreaksLinesAtBlanksAndLongWordsAnywhere) {
  const TextStyle style;
  const auto lines = [&](const char* text, float width) {
    TextLayout layout;
    layout.set(text, style, {0, 0, width, 0});
    EXPECT_LE(layout.size().x, width + 0.01f);
    return layout.lines();
  };
  const float word = TextLayout::measure("zombie", style).x;
  EXPECT_EQ(lines("zombie zombie zombie", word + 1), 3);
  EXPECT_EQ(lines("zombie zombie zombie", word * 3), 2);
  EXPECT_EQ(lines("two zombies", TextLayout::measure("two zombies", style).x), 1);
  EXPECT_EQ(lines("zombie\n\nzombie", word * 3), 3);
  EXPECT_EQ(lines("zombie\u00a0zombie", word * 1.5f), 2);  // no break at that blank, so within a word
  EXPECT_EQ(lines("zombiezombiezombie", word * 1.01f), 3);
  EXPECT_EQ(lines("זומביזומביזומבי", TextLayout::measure("זומבי", style).x * 1.01f), 3);
  EXPECT_EQ(TextLayout::measure("", style), Vec2());
  EXPECT_EQ(TextLayout::measure("a\nb", style).y, 2 * TextLayout::measure("a", style).y);
}

TEST_F(TextTest, ChoosesTheLargestSizeThatFits) {
  TextStyle style;
  style.autoSize = true;
  style.leastSize = 20;
  style.mostSize = 80;
  TextLayout layout;
  const auto sizeFor = [&](const std::string& text, Vec2 box) {
    layout.set(text, style, {0, 0, box.x, box.y});
    return layout.fontSize();
  };
  EXPECT_EQ(sizeFor("A", {500, 200}), 80);
  const float size = sizeFor("Averylongword and more", {300, 200});
  EXPECT_GT(size, 20);
  EXPECT_LE(layout.size().x, 300);
  EXPECT_LE(layout.size().y, 200);
  EXPECT_EQ(layout.lines(), 2);  // no word is torn for a larger size
  EXPECT_EQ(sizeFor(std::string(300, 'x'), {300, 40}), 20);
}

TEST_F(TextTest, ContentWritesItsLookBesideTheText) {
  const auto original =
      Template::read("{ WorldText: { text: 'STOP', font: 'heading', size: 60, align: 'left' } }", "t");
  const auto* sign = engine::instantiate(*original->get<engine::WorldText>()).object().get<engine::WorldText>();
  EXPECT_EQ(sign->text(), "STOP");
  EXPECT_EQ(sign->style().font, Font::get("heading"));
  EXPECT_EQ(sign->style().align, engine::TextAlign::Left);
  EXPECT_NEAR(sign->bounds().height, 1.32, 0.01);  // a hundredth of the text's units, with room for what reaches out
}

// Drawn into memory and looked at.
class DrawnTextTest : public TextTest {
 protected:
  DrawnTextTest() : TextTest(Renderer::Mode::Memory) {
    Object::create("eye").add<engine::Camera>().setSize(0.9f);  // a unit of the text is a pixel
    text.setPaint({.color = {1, 1, 1, 1}, .shadow = false});
  }
  // The brightness of each pixel of the next frame, from the upper left corner.
  std::vector<int> frame() {
    game.frames(1);
    const std::string file = game.app.dataFolder() + "frame.png";
    Renderer::get()->savePicture(file);
    SDL_Surface* picture = IMG_Load(file.c_str());
    SDL_Surface* pixels = SDL_ConvertSurfaceFormat(picture, SDL_PIXELFORMAT_RGBA32, 0);
    std::vector<int> result;
    for (int i = 0; i < WIDTH * HEIGHT; ++i) {
      result.push_back(static_cast<const uint8_t*>(pixels->pixels)[i / WIDTH * pixels->pitch + i % WIDTH * 4]);
    }
    SDL_FreeSurface(pixels);
    SDL_FreeSurface(picture);
    return result;
  }
  engine::WorldText& text = Object::create("sign").add<engine::WorldText>();
};

TEST_F(DrawnTextTest, CapitalsStandInTheMiddleOfTheirBox) {
  text.setText("H");
  for (const float size : {20.0f, 60.0f, 150.0f}) {
    TextStyle style;
    style.font = Font::get("heading");
    style.size = size;
    text.setStyle(style);
    const std::vector<int> pixels = frame();
    int left = WIDTH, right = 0, top = HEIGHT, bottom = 0;
    for (int i = 0; i < WIDTH * HEIGHT; ++i) {
      if (pixels[i] < 128) continue;
      left = std::min(left, i % WIDTH);
      right = std::max(right, i % WIDTH + 1);
      top = std::min(top, i / WIDTH);
      bottom = std::max(bottom, i / WIDTH + 1);
    }
    EXPECT_NEAR(left + right, WIDTH, 2) << size;
    EXPECT_NEAR(top + bottom, HEIGHT, 2) << size;
    EXPECT_NEAR(static_cast<float>(bottom - top), style.font->capHeight() * size, 1.5) << size;
  }
}

TEST_F(DrawnTextTest, WhatReadsToTheLeftStandsSoWithItsNumbersAndNamesToTheRight) {
  std::filesystem::remove(game.app.options().content + "/fonts.json5");
  game.write("fonts.json5", "{ fonts: { text: ['DejaVuSans-Bold'] } }");  // in one face all is as wide
  TextStyle style;
  style.size = 32;
  text.setStyle(style);
  const auto picture = [&](const std::string& what) {
    text.setText(what);
    return frame();
  };
  const struct {
    const char *written, *seen;  // the latter from left to right
  } cases[] = {
      {"٤٫٩٩", "٤٫٩٩"},
      {"שח 4.99", "4.99 חש"},
      {"4.99 שח", "חש 4.99"},
      {"מחיר: ₪4.99!", "!₪4.99 :ריחמ"},
      {"קנה (Max Power) 12", "12 (Max Power) הנק"},
      {"Max (קנה 12) wins", "Max (12 הנק) wins"},
      {"קנה 1 <color=#ffffff>שח</color>ור", "רוחש 1 הנק"},
      {"קנה 12\nשח 7", "12 הנק\n7 חש"},
  };
  for (const auto& each : cases) {
    const std::string asItStands = "\u202d" + std::regex_replace(each.seen, std::regex("\n"), "\n\u202d");
    EXPECT_EQ(picture(each.written), picture(asItStands)) << each.written;
  }
  EXPECT_NE(picture("٤٫٩٩"), picture("٩٩٫٤"));
}

TEST_F(DrawnTextTest, LettersThatGrowNeverSpoilThoseOfLaterFrames) {
  const auto show = [&](const char* what, float size) {
    TextStyle style;
    style.size = size;
    text.setText(what);
    text.setStyle(style);
    return frame();
  };
  const std::vector<int> before = show("Zombies", 40);
  for (int i = 0; i < 30; ++i) show("GROWING", 150 + static_cast<float>(i) * 8);  // more than the store holds
  EXPECT_THAT(show("Zombies", 40), testing::Pointwise(testing::Truly([](const std::tuple<int, int>& pair) {
                                                        return std::abs(std::get<0>(pair) - std::get<1>(pair)) < 8;
                                                      }),
                                                      before));
}

}  // namespace
