// Who fights beside the hero: how each comes, follows him and shoots.
#include "engine/audio/Audio.h"
#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/framework/BoosterController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"
#include "game/player/SpawnedFriendliesInfo.h"
#include "game/player/companions/Drone.h"
#include "game/player/companions/HumanoidAutoAimCompanion.h"
#include "game/player/companions/TargetDummy.h"
#include "game/player/companions/TurretCompanion.h"
#include "tests/play/GameRun.h"

using namespace KTV;
using engine::Assets;
using testing::IsEmpty;

namespace {

struct Comers {
  const char* level;
  int drones, turrets, robots;
};
class CompanionsOfBoosters : public testing::TestWithParam<Comers> {
 protected:
  CompanionsOfBoosters() : game(Game::Save::Returning) {
    EXPECT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  }
  ~CompanionsOfBoosters() override { EXPECT_THAT(game.errors, IsEmpty()); }
  GameRun game;
};

class Companions : public testing::Test {
 protected:
  Companions() : game(Game::Save::Returning) {
    EXPECT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
    EXPECT_TRUE(game.enter(*dynamic_cast<Level*>(Assets::find("worlds/Act1Level1"))));
  }
  ~Companions() override { EXPECT_THAT(game.errors, IsEmpty()); }

  template <class T>
  T& bring(const char* name, float fromHero, float height = 0) {
    const T& original = *engine::Template::load(std::string("companions/") + name).get<T>();
    return PoolManager::Spawn(original, {hero() + fromHero, height}, {}, [](T& bullet) { bullet.Initialize(0); });
  }
  EnemyController& enemy(float fromHero) {
    EnemyController& enemy =
        *SpawnDatabase::Instance()->SpawnEnemy(EnemyAssetType::ZombieMale01Walking, {hero() + fromHero, 0});
    enemy.Initialize(nullptr, EnemySpawnSource::Wave, Assets::only<EnemyVisualDatabase>(), WeakSpotPosition::Default);
    return enemy;
  }
  static float hero() { return PlayerStats::Instance()->Player()->Position().x; }
  static float at(const engine::Component& companion) { return companion.object().worldPosition().x; }
  GameRun game;
};

}  // namespace

TEST_P(CompanionsOfBoosters, Come) {
  const auto [name, drones, turrets, robots] = GetParam();
  Level& level = *dynamic_cast<Level*>(Assets::find(name));
  ASSERT_TRUE(game.enter(level, game.missionOf(level)));
  for (const char* booster : {BoosterController::DRONE, BoosterController::TURRET, BoosterController::ROBOT}) {
    Assets::only<BoosterController>()->SetActiveBooster(booster);
  }
  PlayerStats::Instance()->Player()->Initialize();
  EXPECT_EQ(PoolManager::GetActivePoolSize("companions/Drone"), drones);
  EXPECT_EQ(PoolManager::GetActivePoolSize("companions/SlidingTurret"), turrets);
  EXPECT_EQ(PoolManager::GetActivePoolSize("companions/Robot"), robots);
}
INSTANTIATE_TEST_SUITE_P(Into, CompanionsOfBoosters,
                         testing::Values(Comers{"worlds/Act1Level1", 1, 1, 1}, Comers{"worlds/Defense", 0, 0, 1}));

TEST_F(Companions, TheDroneRisesFollowsAndShoots) {
  Drone& drone = bring<Drone>("Drone", -4, 1);
  game.pass(0.25f);
  EXPECT_NEAR(at(drone), hero() - 4, 0.001f) << "it only rises";
  game.pass(0.3f);
  const float height = drone.object().worldPosition().y;
  EXPECT_GT(height, 4);
  EnemyController& target = enemy(5);
  game.pass(3);
  EXPECT_NEAR(at(drone), hero(), 0.5f);
  EXPECT_NEAR(drone.object().worldPosition().y, height, 0.001f);
  EXPECT_LT(target.DamageControl().CurrentGlobalHealthPercent01(), 1);
}

TEST_F(Companions, TheRobotWalksAfterTheHeroWithItsFaceToTheEnemy) {
  auto& robot = bring<HumanoidAutoAimCompanion>("Robot", -6.5f);
  const float start = at(robot);
  game.pass(0.1f);
  for (int i = 0; i < 5; ++i) game.pass(0.1f);
  EXPECT_NEAR(at(robot), start, 0.6f) << "near enough";

  auto& second = bring<HumanoidAutoAimCompanion>("Robot", -9);
  enemy(-11);
  EXPECT_TRUE(game.until(
      "a look back", [&] { return second.IsFacingInDirection(CharacterFaceDirection::Left); }, 0.5f));
  game.pass(0.3f);
  EXPECT_GT(at(second), hero() - 9);
  ASSERT_TRUE(game.until(
      "arrival", [&] { return hero() - at(second) <= 6; }, 4));
  game.pass(0.5f);
  EXPECT_NEAR(hero() - at(second), 6, 0.3f);
}

TEST_F(Companions, TheTurretRollsAfterTheHeroAndBackWithEachShot) {
  TurretCompanion& turret = bring<TurretCompanion>("SlidingTurret", -8);
  EXPECT_NEAR(at(turret), hero() - 8, 0.001f);
  ASSERT_TRUE(game.until(
      "the turret's arrival", [&] { return hero() - at(turret) < 3.01f; }, 5));
  game.pass(3);
  const float rests = at(turret);
  EXPECT_LT(hero() - rests, 3);
  EnemyController& target = enemy(6);
  EXPECT_TRUE(game.until(
      "sound of its shots", [] { return engine::Audio::isPlaying("rifle"); }, 1.5f));
  game.pass(1);
  EXPECT_LT(at(turret), rests) << "pushed back by its shots";
  EXPECT_LT(target.DamageControl().CurrentGlobalHealthPercent01(), 1);
}

TEST_F(Companions, TheTurretSlidesWhereItIsThrown) {
  const auto& original = *engine::Template::load("companions/SlidingTurret").get<TurretCompanion>();
  for (const float way : {1.0f, -1.0f}) {
    TurretCompanion& turret = PoolManager::Spawn(original, {hero(), 1}, engine::Quat::aroundY(way > 0 ? 0.0f : 180.0f),
                                                 [](TurretCompanion& each) { each.Initialize(0); });
    game.pass(0.45f);
    EXPECT_GT((at(turret) - hero()) * way, 1);
    PoolManager::Despawn(turret.object());
  }
}

TEST_F(Companions, TheDummyIsAttackedInTheHerosPlaceUntilItsTimeIsUp) {
  TargetDummy& dummy = bring<TargetDummy>("Dummy", 3);
  game.pass(0.6f);
  SpawnedFriendliesInfo& friendlies = *Assets::only<SpawnedFriendliesInfo>();
  EXPECT_EQ(friendlies.GetClosestFriendly(at(dummy) + 4, true), &dummy);
  game.pass(dummy.Lifetime());
  EXPECT_EQ(friendlies.GetClosestFriendly(at(dummy) + 4, true), PlayerStats::Instance()->Player());
  const base::Ref<engine::Object> object(&dummy.object());
  game.pass(1);
  EXPECT_FALSE(object->isActive());
}
