#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"
#include "tests/play/GameRun.h"

using namespace KTV;

TEST(Trailer, ShowsALevelToItsEnd) {
  GameRun game(Game::Save::FirstLevel);
  ASSERT_TRUE(game.until("level", [] { return GameRun::state() == GameState::GameplayInitialization; }));
  const auto pan = engine::Template::read("{ TrailerCameraPan: { panDelay: 1 } }", "pan");
  const engine::Object& eye = engine::Template::instantiate(*pan);
  ASSERT_TRUE(game.until("hidden hero", [] { return !PlayerStats::Instance()->IsPlayerActiveSelf(); }));
  const float start = eye.worldPosition().x;
  ASSERT_TRUE(game.until("victory", [] { return GameRun::state() == GameState::GameOverWon; }));
  const float end = engine::Assets::only<PlayerMovementBoundsInfo>()->RightOuterLimitPositionX();
  EXPECT_FLOAT_EQ(eye.worldPosition().x, end);
  EXPECT_GT(end, start + 20);
  EXPECT_TRUE(PlayerStats::Instance()->IsPlayerActiveSelf());
  ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
