// The levels without an end: the road that grows with the player's way, and the siege of his camp.
#include "engine/core/Assets.h"
#include "engine/core/Object.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/LevelController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/levels/WaveTriggersInfo.h"
#include "game/levels/modes/EndlessLevelController.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"
#include "tests/play/GameRun.h"

using namespace KTV;
using engine::Assets;
using testing::IsEmpty;

namespace {

class Modes : public testing::Test {
 protected:
  Modes() : game(Game::Save::Returning) {
    EXPECT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  }
  ~Modes() override { EXPECT_THAT(game.errors, IsEmpty()); }

  static Level& level(const char* name) { return *dynamic_cast<Level*>(Assets::find(name)); }
  // Nothing harms the player, and whoever comes near him falls.
  void passUnharmed(float seconds) {
    for (float time = 0; time < seconds; time += 0.1f) {
      game.pass(0.1f);
      PlayerStats::Instance()->ResetHealth();
      for (EnemyAsset* enemy : std::vector(Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies())) {
        if (enemy->IsAlive() && std::abs(enemy->object().worldPosition().x - playerX()) < 7) {
          enemy->AttachedEnemyController()->SuddenDeath();
        }
      }
    }
  }
  static float playerX() { return PlayerStats::Instance()->PlayerTransform()->worldPosition().x; }
  static kvlib::FBScore friendAt(int metres) {
    kvlib::FBScore score(kvlib::MissionType::Daily, base::parseJson(R"({"i": "friend"})"), {}, {});
    score.score = metres;
    score.rank = 7;
    return score;
  }

  GameRun game;
};

}  // namespace

TEST_F(Modes, TheRoadHasNoEnd) {
  EndlessLevelController& road = *Assets::only<EndlessLevelController>();
  road.OnSpawnGraves({friendAt(30), friendAt(31)}, nullptr);  // quicker than the level
  Level& endless = level("worlds/Endless");
  ASSERT_TRUE(game.enter(endless, game.missionOf(endless)));
  const float start = playerX();
  for (int i = 0; i < 400 && playerX() < start + 150; ++i) {
    game.push("Move", {endless.IsWaitingForTrigger() ? 1.0f : 0.0f, 0});
    passUnharmed(0.5f);
    if (i % 12 == 3) game.savePicture("endless_" + std::to_string(i));
    EXPECT_THAT(PoolManager::GetActivePoolSize("level/Mark"), testing::AllOf(testing::Ge(1), testing::Le(3)));
    EXPECT_LE(PoolManager::GetActivePoolSize("level/Barrier"), 4);
  }
  game.push("Move", {});
  EXPECT_GE(playerX(), start + 150);
  EXPECT_GT(Assets::only<PlayerMovementBoundsInfo>()->RightOuterLimitPositionX(), playerX());
  EXPECT_GE(PoolManager::GetActivePoolSize("level/MileSign"), 3);
  EXPECT_EQ(PoolManager::GetActivePoolSize("level/ScoreGrave"), 1) << "the second friend fell in the same place";

  LevelController::Instance()->FailCurrentLevel(nullptr);
  ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
  for (const char* left : {"level/Mark", "level/Barrier", "level/MileSign", "level/ScoreGrave"}) EXPECT_EQ(PoolManager::GetActivePoolSize(left), 0) << left;
}

TEST_F(Modes, TheSiegeGoesOnUntilThePlayerFalls) {
  Level& siege = level("worlds/Defense");
  ASSERT_TRUE(game.enter(siege, game.missionOf(siege)));
  const size_t first = siege.Waves().size();
  for (int i = 0; i < 300 && siege.CurrentWaveIndex() < static_cast<int>(first) + 2; ++i) {
    passUnharmed(1);
    if (i % 12 == 3) game.savePicture("siege_" + std::to_string(i));
    ASSERT_EQ(GameRun::state(), GameState::Gameplay);
  }
  EXPECT_GE(siege.Waves().size(), first + 3);
}
