// Somebody taps on whatever he sees, also twice and while screens change, or presses the keys of the menus at random:
// he always finds something more to do.
#include <chrono>
#include <random>
#include <thread>

#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "engine/input/Input.h"
#include "game/framework/LevelController.h"
#include "game/player/PlayerStats.h"
#include "tests/play/GameRun.h"
#include "ui/framework/ScreenBase.h"
#include "ui/framework/UIInstanceMain.h"

using engine::Input;
using engine::Vec2;

static void PrintTo(Game::Save save, std::ostream* out) {  // for the names of the tests
  *out << (save == Game::Save::Returning ? "returning" : "new");
}

// Where he is. Whoever is not in a level and sees the same for long is stuck, however many buttons there are.
std::string place() {
  const KTV::UIScreenManagerMain* screens = engine::Assets::only<KTV::UIInstanceMain>()->Manager();
  const KTV::ScreenBase* top = screens ? screens->GetScreenOnTop() : nullptr;
  return GameRun::scene() + "/" + (top ? top->object().name() : "");
}

static void pressKey(GameRun& game, size_t index, bool byPad) {
  constexpr const char* KEYS[] = {"left", "right", "up", "down", "return", "return"};
  constexpr const char* BUTTONS[] = {"dpleft", "dpright", "dpup", "dpdown", "a", "a"};
  Input& devices = *Input::get();
  for (const bool down : {true, false}) {
    byPad ? devices.gamepadButton(BUTTONS[index], down) : devices.key(KEYS[index], down);
    game.pass(0.03f);
  }
}

class RandomTaps : public testing::TestWithParam<std::tuple<Game::Save, uint32_t, Hands::Kind>> {};

TEST_P(RandomTaps, NeverLeadToADeadEnd) {
  const auto [save, seed, hands] = GetParam();
  GameRun game(save);
  game.playWith(hands);
  std::mt19937 random(seed);
  const auto chance = [&](size_t of) { return random() % of; };
  const auto somewhere = [&] { return Vec2{static_cast<float>(chance(1280)), static_cast<float>(chance(720))}; };
  KTV::LevelController& levels = *KTV::LevelController::Instance();
  ASSERT_TRUE(game.until("start", [] { return GameRun::state() != KTV::GameState::AppLoading; }));
  if (GameRun::scene() == "tutorial") ASSERT_TRUE(game.followHints());
  int steps = 0, atOnePlace = 0;
  std::string lastPlace;
  for (; steps < 1500 && atOnePlace < 500 && !engine::App::get().isQuitting(); ++steps) {
    const std::vector<Vec2> buttons = GameRun::buttons();
    const bool isPlaying = GameRun::state() == KTV::GameState::Gameplay;
    atOnePlace = isPlaying || place() != lastPlace ? 0 : atOnePlace + 1;
    lastPlace = place();
    if (atOnePlace == 100 && GameRun::isOpen("Confirm")) game.tap("Yes");  // which he never taps else: a lesson insists
    // His time flies, that of the server's answers doesn't.
    if (atOnePlace > 50) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    if (isPlaying && levels.IsPlayingCurrentLevel() && chance(20) == 0) {
      const bool wins = chance(2) == 0;
      if (!wins) KTV::PlayerStats::Instance()->CurrentHealth = 0;
      wins ? levels.CompleteCurrentLevel() : levels.FailCurrentLevel(nullptr);
    } else if (chance(8) == 0) {
      game.goBack();
    } else if (hands != Hands::Kind::Thumbs) {  // whether to leave the game, he answers with No
      pressKey(game, place().ends_with("/Confirm") ? 4 : chance(6), hands == Hands::Kind::Gamepad);
    } else {
      const Vec2 pixel = buttons.empty() || chance(4) == 0 ? somewhere() : buttons[chance(buttons.size())];
      for (size_t taps = 1 + chance(5) / 4; taps > 0; --taps) {
        Input::get()->touchDown(0, pixel);
        game.pass(0.03f);
        Input::get()->touchUp(0);
      }
    }
    game.pass(chance(4) == 0 ? 1.5f : 0.2f);
  }
  EXPECT_LT(atOnePlace, 500) << "stuck in " << place() << " after " << steps;
  EXPECT_TRUE(engine::App::get().isQuitting() || game.events.size() > 8);  // he got into levels and back
  EXPECT_THAT(game.errors, testing::Each(testing::StartsWith("TODO: ")))
      << "but for taps on boosters that aren't there yet";
}

INSTANTIATE_TEST_SUITE_P(Players, RandomTaps,
                         testing::Combine(testing::Values(Game::Save::AsItIs, Game::Save::Returning),
                                          testing::Range(1u, 4u), testing::Values(Hands::Kind::Thumbs)));
INSTANTIATE_TEST_SUITE_P(WithoutAPointer, RandomTaps,
                         testing::Combine(testing::Values(Game::Save::Returning), testing::Range(1u, 3u),
                                          testing::Values(Hands::Kind::Keyboard, Hands::Kind::Gamepad)));
