// What the player's hands do reaches the hero, whatever he plays with.
#include "engine/core/Assets.h"
#include "engine/input/Input.h"
#include "game/enemies/EnemyAsset.h"
#include "game/framework/input/InputController.h"
#include "game/levels/tutorial/TutorialTouchInputBlocker.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "tests/play/GameRun.h"

using engine::Vec2;
using testing::IsEmpty;

TEST(PlayersInput, ThumbsMouseAndKeysLeadTheHero) {
  GameRun game(Game::Save::FirstLevel);
  ASSERT_TRUE(game.until("level", [] { return GameRun::state() == KTV::GameState::Gameplay; }));
  game.pass(0.05f);  // the controls have appeared
  const KTV::InputInformation& input = KTV::PlayerStats::Instance()->InputInformation();

  game.push("Aim", {0.2f, 0});  // a tap that slips a little
  game.pass(0.1f);
  EXPECT_FALSE(input.HasFireInput());
  game.push("Aim", {});
  game.pass(0.1f);
  EXPECT_TRUE(input.HasFireInput() && input.HasAutoAimInput());
  EXPECT_EQ(input.AimDirection(), Vec2());  // nobody is there yet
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
  EXPECT_FALSE(GameRun::find("Aim"));  // the sticks are for thumbs
  devices.key("d", false);

  const auto* enemies = engine::Assets::only<KTV::SpawnedEnemiesInfo>();
  ASSERT_TRUE(game.until("enemy in sight", [&] {
    return enemies->SpawnedEnemiesCount() > 0 && enemies->SpawnedEnemies()[0]->HasUsableColliders();
  }));
  devices.key("f", true);
  game.pass(0.1f);
  EXPECT_TRUE(input.HasFireInput() && input.HasAutoAimInput());
  const Vec2 target = KTV::PlayerStats::Instance()->Inventory()->CurrentWeapon()->WeaponAimPoint() +
                      input.AimDirection() * input.AimTargetDistance();
  EXPECT_NEAR(target.x, enemies->SpawnedEnemies()[0]->object().worldPosition().x, 1);
  EXPECT_NEAR(target.y, 1.2f, 1.1f);  // some part of him
  devices.key("f", false);
  game.pass(0.1f);
  EXPECT_FALSE(input.HasFireInput());

  devices.mouseMove({10, 200});  // he looks there before he shoots
  game.pass(0.1f);
  EXPECT_TRUE(KTV::PlayerStats::Instance()->IsFacingInDirection(KTV::CharacterFaceDirection::Left));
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

TEST(PlayersInput, ATutorialHoldsBackAimOrTapsAndHearsOfThem) {
  using enum KTV::TutorialTouchInputBlocker::InputTypeBlocked;
  GameRun game(Game::Save::FirstLevel);
  ASSERT_TRUE(game.until("level", [] { return GameRun::state() == KTV::GameState::Gameplay; }));
  game.pass(0.05f);  // the controls have appeared
  const KTV::InputInformation& input = KTV::PlayerStats::Instance()->InputInformation();
  auto& blocker = *engine::Assets::only<KTV::TutorialTouchInputBlocker>();
  std::set<KTV::TutorialTouchInputBlocker::InputTypeBlocked> tried;
  blocker.Initialize([&](auto kind) { tried.insert(kind); });
  // Whether the hero shoots: after a push, after a tap, and by a key, which aims by itself.
  engine::Input& devices = *engine::Input::get();
  const auto shots = [&] {
    std::string result;
    devices.touchDown(0, {640, 600});  // brings the sticks back
    devices.touchUp(0);
    game.pass(0.1f);
    game.push("Aim", {0, 0.8f});
    game.pass(0.1f);
    result += input.HasFireInput() ? "aimed " : "";
    game.push("Aim", {});
    game.pass(0.1f);
    game.push("Aim", {0.1f, 0});
    game.pass(0.1f);
    game.push("Aim", {});
    game.pass(0.1f);
    result += input.HasFireInput() ? "tapped " : "";
    game.pass(0.4f);
    devices.key("f", true);
    game.pass(0.1f);
    result += input.HasFireInput() ? "key" : "";
    devices.key("f", false);
    game.pass(0.1f);
    return result;
  };
  EXPECT_EQ(shots(), "aimed tapped key");
  EXPECT_THAT(tried, IsEmpty());
  blocker.SetIsBlockingAimInput(true);
  EXPECT_EQ(shots(), "tapped key");
  EXPECT_THAT(std::exchange(tried, {}), testing::ElementsAre(INPUT_AIM));
  blocker.SetIsBlockingAimInput(false);
  blocker.SetIsBlockingAutoAimInput(true);
  EXPECT_EQ(shots(), "aimed key") << "who has no mouse can't be asked for one";
  EXPECT_THAT(std::exchange(tried, {}), testing::ElementsAre(INPUT_TAP_FIRE));
  devices.mouseMove({900, 400});
  game.pass(0.1f);
  devices.key("f", true);
  game.pass(0.1f);
  EXPECT_FALSE(input.HasFireInput());
  EXPECT_THAT(tried, testing::ElementsAre(INPUT_TAP_FIRE));
}
