// What the player's weapons and the equipment of the levels do in a real level, with a hero and with his cards.
#include <cstring>

#include "engine/core/Assets.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "engine/render/Drawable.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/framework/EventsController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/GameplayStats.h"
#include "game/levels/IInteractable.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "game/player/shots/BulletSpawner.h"
#include "game/player/shots/ExplosionBase.h"
#include "game/player/shots/SlidingBulletBase.h"
#include "game/player/support/SupportEquipmentBase.h"
#include "tests/play/Ring.h"

using namespace KTV;
using engine::Template;
using engine::Vec3;
using testing::ElementsAre;
using testing::FloatNear;
using testing::IsEmpty;

namespace {

// Notes where it appears.
class Mark : public engine::Component, public ISpawnable {
 public:
  void OnSpawn() override { places.push_back(object().worldPosition()), angles.push_back(object().angle()); }
  void OnDespawn() override {}
  static inline std::vector<Vec3> places;
  static inline std::vector<float> angles;
};
engine::Registered<Mark> registeredMark;

// Notes where it comes to rest.
class SlidingMark : public SlidingBulletBase {
 public:
  float MaxRange() const override { return 1; }

 private:
  void OnSlideComplete() override { Mark::places.push_back(object().worldPosition()); }
};
void describe(engine::Type<SlidingMark>& type) { type.base<SlidingBulletBase>(); }
engine::Registered<SlidingMark> registeredSlidingMark;

class Equipment : public testing::Test {
 protected:
  Equipment() {
    Mark::places.clear();
    Mark::angles.clear();
  }
  ~Equipment() override { EXPECT_THAT(game.errors, IsEmpty()); }

  static float hero() { return Ring::hero().x; }
  std::vector<float> row(const std::string& json5) {
    Mark::places.clear();
    trees.push_back(Template::read(json5, "row"));
    PoolManager::Spawn(*trees.back()->get<BulletSpawner>(), Vec3{hero(), 0});
    game.pass(0.6f);
    PoolManager::ClearPool(*trees.back());
    std::vector<float> result;
    for (const Vec3& place : Mark::places) result.push_back(place.x - hero());
    return result;
  }

  Ring game;
  std::vector<std::unique_ptr<engine::Object>> trees;
};

}  // namespace

TEST_F(Equipment, RowsLieAroundThePlayer) {
  const auto at = [](float x) { return FloatNear(x, 0.01f); };
  const std::string plain = "nonBulletPrefab: '#Mark' }, in: { Mark: { active: false, Mark: {} } } }";
  EXPECT_THAT(row("{ BulletSpawner: { " + plain),
              ElementsAre(at(-12.5f), at(-7.5f), at(-2.5f), at(2.5f), at(7.5f), at(12.5f)));
  PlayerStats::Instance()->SetFacingDirection(CharacterFaceDirection::Left);
  EXPECT_THAT(row("{ BulletSpawner: { spawnCount: 3, spawnOffset: [1, 2], spawnRotationZ: 30, "
                  "mirrorFacingLeftRotation: true, " +
                  plain),
              ElementsAre(at(4), at(-1), at(-6)));
  EXPECT_FLOAT_EQ(Mark::angles.back(), 150);
  EXPECT_FLOAT_EQ(Mark::places.back().y, 2);
  EXPECT_THAT(row("{ BulletSpawner: { spawnCount: 2, slidingBulletPrefab: '#Mark' }, in: { Mark: { active: false, "
                  "SlidingMark: {} } } }"),
              ElementsAre(at(2.5f), at(-2.5f)));
}

TEST_F(Equipment, RowsEndWithTheLevel) {
  trees.push_back(
      Template::read("{ BulletSpawner: { delayBetweenSpawns: 0.2, nonBulletPrefab: '#Mark' }, in: { Mark: { active: "
                     "false, Mark: {} } } }",
                     "row"));
  PoolManager::Spawn(*trees.back()->get<BulletSpawner>(), Vec3{hero(), 0});
  game.pass(0.5f);
  EXPECT_THAT(Mark::places, testing::SizeIs(3));
  EventsController::TriggerOnCherenDespawn();
  game.pass(1);
  EXPECT_THAT(Mark::places, testing::SizeIs(3));
  PoolManager::ClearPool(*trees.back());
}

TEST_F(Equipment, HangsOnItsRopeUntilItIsUsedAndComesAgain) {
  trees.push_back(Template::read(
      "{ use: 'support/BottleOnRope', DynamicSupportEquipmentSpawner: { autoRespawnTime: 2 } }", "rope"));
  engine::Object& spawner = Template::instantiate(*trees.back(), {hero() + 5, 0});
  const auto hanging = [] { return PoolManager::GetActivePoolSize("support/Bottle"); };
  game.pass(1.2f);
  ASSERT_EQ(hanging(), 1);
  game.savePicture("rope");
  auto& shot = Template::load("shots/RifleBullet");
  for (int i = 0; i < 30 && hanging(); ++i) {  // it swings
    PoolManager::Spawn(shot, {hero() + 2, 3.3f});
    game.pass(0.1f);
  }
  EXPECT_EQ(hanging(), 0);
  EXPECT_EQ(PoolManager::GetActivePoolSize("support/BurningGround"), 1);
  game.pass(1.2f);
  EXPECT_EQ(PoolManager::GetActivePoolSize("support/HangingBottle"), 0);  // pulled up
  game.pass(3.2f);
  EXPECT_EQ(hanging(), 1);
  spawner.destroy();
  game.pass(0.1f);
  EXPECT_EQ(hanging(), 0);
}

// They see far up.
TEST(FromTheSky, NothingAppearsInThePictureOfAnUprightPhone) {
  Game::Options options;
  options.width = 390;
  options.height = 844;
  Ring ring(1.0f / 60, options);
  const float top = engine::Assets::only<CameraStatistics>()->TopBoundY();
  ring.send(EnemyAssetType::Woodlouse01FallFromSky, 3);
  for (const char* spawner : {"support/FallingTank", "support/LogOnRope"}) {
    Template::instantiate(Template::load(spawner), {Ring::hero().x + 3, 0});
  }
  ring.pass(ring.frameTime);
  std::map<std::string, float> bottoms;
  engine::Scenes::eachRoot([&](engine::Object& root) {
    for (const char* name : {"enemies/WoodlouseFalling", "support/GasTank", "support/HangingLog"}) {
      if (root.name() != name || !root.isActive()) continue;
      bottoms[name] = std::numeric_limits<float>::max();
      for (const engine::Drawable* part : root.allInChildren<engine::Drawable>(false)) {
        const engine::Rect area = part->bounds();
        if (area.height > 0.01f) bottoms[name] = std::min(bottoms[name], area.y);  // so high up it has no shadow
      }
    }
  });
  EXPECT_THAT(bottoms, testing::SizeIs(3));
  for (const auto& [name, bottom] : bottoms) EXPECT_GT(bottom, top) << name;

  for (const EnemyAssetType great : {EnemyAssetType::ZombieSpecialMega01, EnemyAssetType::BossSpider01}) {
    const engine::Skeleton& body = *ring.send(great, 5).SkeletonAnimation();
    ASSERT_TRUE(ring.until(
        "its fall after the warning", [&] { return body.object().isActive() && body.isVisible(); }, 5));
    EXPECT_GT(body.bounds().y, top) << engine::Enum<EnemyAssetType>::nameOf(great);
  }
}

// Each of them reaches the dead, as they are in the levels, and hurts them. Whoever dies of it is counted.
TEST_F(Equipment, HurtsTheDead) {
  struct Case {
    const char* name;
    float x, y;                    // where it begins, from the hero's feet
    float angle;                   // in which it flies
    float walker;                  // how far away one comes
    float seconds = 3;             // that it may take
    bool isHit = false;            // by the player, to set it off
    const char* effect = nullptr;  // that shows what it did
  };
  const Case CASES[] = {
      {"shots/PistolBullet", 0.5f, 1.5f, 0, 5, 0.5f},
      {"shots/ShotgunPellet", 0.5f, 1.5f, 0, 4, 0.5f},
      {"shots/SawBlade", 0.5f, 1.2f, 0, 5, 1},
      {"shots/RailShot", 0.5f, 1.5f, 0, 6, 0.1f},
      {"shots/Grenade", 0.5f, 1.6f, 30, 7.5f},
      {"shots/FireBottle", 0.5f, 1.6f, 24, 7.5f},
      {"shots/GasTank", 0, 0, 0, 4.5f, 3, true},
      {"shots/BearTrap", 0, 0, 0, 4.5f, 4, false, "effects/TrapBlood"},
      {"shots/RollingBomb", 0, 0, 0, 5},
      {"shots/LaserMine", 0, 0, 0, 5, 4},
      {"shots/Rocket", 0.5f, 1.5f, 0, 6, 1},
      {"shots/MortarShell", 0.5f, 1.5f, 12, 7},
      {"shots/RiotShell", 0.5f, 1.5f, 0, 6},
      {"shots/PlasmaBall", 0.5f, 1.5f, 0, 7},
      {"shots/TankShell", 0.5f, 1.5f, 0, 7},
      {"shots/MuzzleBlast", 0.5f, 1.5f, 0, 2.5f, 0.1f},
      {"shots/BarrelBlast", 4, 1, 0, 4.5f, 0.1f},
      {"support/GasTank", 4, 0, 0, 5, 1, true},
      {"support/Bottle", 4, 4, 0, 5, 3, true},
      {"support/BearTrap", 4, 3, 0, 4.6f, 1, true, "effects/TrapBlood"},
      {"support/Log", 3, 7, 0, 4.5f, 2, true},
  };
  auto& blast = *Template::load("shots/Explosion").get<ExplosionBase>();
  const GameplayKillStats& kills = *engine::Assets::only<GameplayKillStats>();
  for (const Case& each : CASES) {
    const int killed = kills.GetAllKillsCount(), blownUp = kills.GetKillCount("g_gt");
    EnemyController& walker = game.send(EnemyAssetType::ZombieMale01Walking, each.walker);
    game.pass(0.1f);
    const float health = walker.DamageControl().CurrentGlobalHealth();
    BulletBase& thing =
        PoolManager::Spawn(*Template::load(each.name).get<BulletBase>(), {hero() + each.x, each.y},
                           engine::Quat::aroundZ(each.angle), [](BulletBase& bullet) { bullet.Initialize(0); });
    const float begin = each.seconds > 0.6f ? 0.6f : 0;
    game.pass(begin);
    if (each.isHit) dynamic_cast<IByPlayerExplodable&>(thing).OnExplosion(blast, {hero() + each.x, each.y}, {}, {});
    for (float passed = begin; passed < each.seconds && walker.DamageControl().CurrentGlobalHealth() == health;) {
      game.pass(0.05f);
      passed += 0.05f;
    }
    EXPECT_LT(walker.DamageControl().CurrentGlobalHealth(), health) << each.name;
    EXPECT_EQ(kills.GetAllKillsCount() - killed, walker.IsAlive() ? 0 : 1) << each.name;
    if (std::strstr(each.name, "GasTank")) EXPECT_EQ(kills.GetKillCount("g_gt") - blownUp, 1) << each.name;
    game.pass(0.08f);
    const auto isShown = [&] { return PoolManager::GetActivePoolSize(each.effect) > 0; };
    if (each.effect) EXPECT_TRUE(game.until(each.effect, isShown, 0.5f)) << each.name;
    game.savePicture("hurt_" + std::string(std::strchr(each.name, '/') + 1));
    EventsController::TriggerOnCherenDespawn();
    game.takeDamage();
    game.pass(0.5f);
    if (!walker.object().isActive()) continue;
    PoolManager::Despawn(walker.object());
  }
}

TEST_F(Equipment, TheDeckGunLeavesWhenItsTimeIsUp) {
  Inventory& inventory = *PlayerStats::Instance()->Inventory();
  inventory.ChangeUltimate(inventory.GearByIds().at("u_deck_gun"));
  inventory.CurrentUltimate()->CreatePools();
  inventory.ActivateUltimate(true);
  const auto guns = [] { return PoolManager::GetActivePoolSize("companions/DeckGun"); };
  game.pass(2);
  EXPECT_EQ(guns(), 1);
  game.pass(inventory.CurrentUltimate()->UltimateDurationUIOverride());
  EXPECT_EQ(guns(), 0);
}

TEST_F(Equipment, ABlastThrowsWhomItKills) {
  EnemyController& walker = game.send(EnemyAssetType::ZombieMale01Walking, 5);
  game.pass(0.2f);
  walker.PrepareForOneShotKill();
  PoolManager::Spawn(*Template::load("shots/RocketBlast").get<BulletBase>(), {hero() + 4.5f, 1}, {},
                     [](BulletBase& bullet) { bullet.Initialize(0); });
  float highest = 0;
  for (int i = 0; i < 20; ++i) {
    game.pass(0.05f);
    highest = std::max(highest, walker.object().worldPosition().y);
  }
  EXPECT_GT(highest, 1);
  EXPECT_EQ(walker.object().worldPosition().y, 0);
}
