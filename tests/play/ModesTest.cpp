// The levels without an end: the road that grows with the player's way, and the siege of his camp.
#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/RejimManager.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/QuickPurchase.h"
#include "engine/core/Assets.h"
#include "engine/core/Object.h"
#include "engine/core/Scenes.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/LevelController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/levels/WaveTriggersInfo.h"
#include "game/levels/modes/EndlessLevelController.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"
#include "game/player/companions/TurretCompanion.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"
#include "tests/play/GameRun.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIDefenceData.h"
#include "ui/home/UIHomeScreen.h"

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
  constexpr float FAR = 500;  // further than the waves reach that are there at the start
  for (int i = 0; i < 1300 && playerX() < start + FAR; ++i) {
    game.push("Move", {endless.IsWaitingForTrigger() ? 1.0f : 0.0f, 0});
    passUnharmed(0.5f);
    if (i % 12 == 3) game.savePicture("endless_" + std::to_string(i));
    EXPECT_THAT(PoolManager::GetActivePoolSize("level/EndlessMark"), testing::AllOf(testing::Ge(1), testing::Le(3)));
    EXPECT_LE(PoolManager::GetActivePoolSize("level/Barrier"), 4);
  }
  game.push("Move", {});
  EXPECT_GE(playerX(), start + FAR);
  EXPECT_GT(Assets::only<PlayerMovementBoundsInfo>()->RightOuterLimitPositionX(), playerX());
  EXPECT_GE(PoolManager::GetActivePoolSize("level/MileSign"), 3);
  EXPECT_EQ(PoolManager::GetActivePoolSize("level/ScoreGrave"), 1) << "the second friend fell in the same place";

  LevelController::Instance()->FailCurrentLevel(nullptr);
  ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
  for (const char* left : {"level/EndlessMark", "level/Barrier", "level/MileSign", "level/ScoreGrave"})
    EXPECT_EQ(PoolManager::GetActivePoolSize(left), 0) << left;
}

// Whatever the base shows as its defence is there, and does as much harm.
TEST_F(Modes, TheBaseDefendsItselfAsItsPanelSays) {
  kvlib::GCore& core = kvlib::GCore::get();
  const UIDefenceData& panel = *Assets::only<UIDefenceData>();
  core.getInventoryInternal().addCrystals(5000, false, false, false);
  Level& siege = level("worlds/Defense");
  for (int base = 1; base <= kvlib::HomeBase::MAX_LEVEL; ++base) {
    SCOPED_TRACE("level " + std::to_string(base));
    if (base > 1) ASSERT_TRUE(core.getHomeBase().purchaseUpgrade()->hasSuccess());
    ASSERT_TRUE(game.enter(siege, game.missionOf(siege)));
    game.pass(5);
    game.savePictureOnAllShapes("base_" + std::to_string(base));
    std::map<const CardUpgradeInfoBase*, float> harm;  // an enemy meets the fire and the wire of one side
    engine::Scenes::eachRoot([&](const engine::Object& root) {
      for (const auto* gun : root.allInChildren<TurretCompanion>(false)) {
        harm[gun->CardUpgradeInfo()] = gun->GetDamagePerSecond(CardUpgradePropertyValueType::CurrentLevel);
      }
      for (const auto* heat : root.allInChildren<MeleeHitDetectorPerSecond>(false)) {
        harm[heat->CardUpgradeInfo()] = heat->CardUpgradeInfo()->GetProperty(CardPropertyType::Damage).Value();
      }
    });
    float all = 0;
    for (const auto& [card, each] : harm) all += each;
    EXPECT_NEAR(all, panel.GetCurrentDefenceDMG(base), 0.5f);
    EXPECT_EQ(harm.size(), static_cast<size_t>(base));
    LevelController::Instance()->FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("ArcadeGameOverWon"); }));
    ASSERT_TRUE(game.goHome());
    game.pass(2);
    game.savePicture("home_base_" + std::to_string(base));
  }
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

// He looks at his boosters while the progress of another device comes, where he has gone back to the campaign.
TEST_F(Modes, AMissionIsStillOneWhenAnotherModeWasChosenElsewhere) {
  using Mode = kvlib::RejimManager::RejimiType;
  kvlib::RejimManager& modes = kvlib::GCore::get().getRejimManager();
  UIInstanceMain& hub = *Assets::only<UIInstanceMain>();
  modes.setCurrentRejim(Mode::DefendYourHome);
  hub.Screens().Get<UIHomeScreen>()->ReloadAll();
  game.pass(2);
  hub.Screens().Get<UIHomeScreen>()->StartMission();
  ASSERT_TRUE(game.until("boosters", [] { return GameRun::isOpen("Boosters"); }));
  modes.setCurrentRejim(Mode::Campaign);
  game.tap("Play");
  ASSERT_TRUE(game.until("siege", [] { return GameRun::state() == GameState::Gameplay; }));
  LevelController::Instance()->FailCurrentLevel(nullptr);
  EXPECT_TRUE(game.until("result", [] { return GameRun::isOpen("ArcadeGameOverWon"); }));
}
