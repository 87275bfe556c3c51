// What the player's hands do reaches the hero, whatever he plays with.
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "game/framework/InputController.h"
#include "game/player/PlayerStats.h"
#include "tests/play/GameRun.h"

using engine::Vec2;
using testing::IsEmpty;

TEST(PlayersInput, ThumbsMouseAndKeysLeadTheHero) {
  GameRun game(Game::Save::FirstLevel);
  ASSERT_TRUE(game.until("level", [] { return GameRun::state() == KTV::GameState::Gameplay; }));
  const KTV::InputInformation& input = KTV::PlayerStats::Instance()->InputInformation();

  game.push("Aim", {0.2f, 0});  // a tap that slips a little
  game.pass(0.1f);
  EXPECT_FALSE(input.HasFireInput());
  game.push("Aim", {});
  game.pass(0.1f);
  EXPECT_TRUE(input.HasFireInput() && input.HasAutoAimInput());
  game.pass(0.35f);
  EXPECT_FALSE(input.HasAnyInput());

  game.push("Aim", {0, 0.8f});
  game.push("Move", {-0.4f, 0});
  game.pass(0.1f);
  EXPECT_TRUE(input.HasFireInput());
  EXPECT_FALSE(input.HasAutoAimInput());
  EXPECT_NEAR(input.AimDirection().y, 1, 1e-4f);
  EXPECT_EQ(input.MoveDirection(), Vec2(-1, 0));
  game.push("Aim", {0, 0.1f});
  game.pass(0.1f);
  game.push("Aim", {});
  game.push("Move", {});
  game.pass(0.1f);
  EXPECT_FALSE(input.HasAnyInput());  // who has aimed has not tapped
  EXPECT_EQ(input.MoveDirection(), Vec2());

  engine::Input& devices = *engine::Input::get();
  devices.key("d", true);
  game.pass(0.1f);
  EXPECT_EQ(KTV::InputController::Instance()->InputType(), KTV::InputType::Keyboard);
  EXPECT_EQ(input.MoveDirection(), Vec2(1, 0));
  devices.key("d", false);
  devices.key("f", true);
  game.pass(0.1f);
  EXPECT_TRUE(input.HasFireInput() && input.HasAutoAimInput());
  devices.key("f", false);
  game.pass(0.1f);
  EXPECT_FALSE(input.HasFireInput());

  devices.gamepadAxis("rightx", -0.8f);
  devices.gamepadAxis("righttrigger", 1);
  game.pass(0.1f);
  EXPECT_TRUE(input.HasFireInput());
  EXPECT_EQ(input.AimDirection(), Vec2(-1, 0));
  devices.gamepadAxis("rightx", 0);
  devices.gamepadAxis("righttrigger", 0);
  game.pass(0.1f);
  EXPECT_FALSE(input.HasAnyInput());
  EXPECT_THAT(game.errors, IsEmpty());
}
