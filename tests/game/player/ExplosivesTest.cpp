/*
 * Sets off blasts, thrown and rolling bombs, mines, tanks, burning ground and traps on a shooting
 * range, and checks whom they hurt, when and how much. A test writes a template, spawns it through
 * PoolManager, lets time pass and reads what the targets have noted. The numbers of active pooled
 * objects tell whether shots and their effects have ended, so many tests close with an empty list.
 * Where timing could depend on the frame rate, the same scene runs at 30, 60 and 144 frames a
 * second, and has to clean up its targets before the next round.
 */
#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "engine/render/Light.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/player/shots/AnimatedCircleCastExplosion.h"
#include "game/player/shots/BearTrap.h"
#include "game/player/shots/BurningGround.h"
#include "game/player/shots/CircleCastExplosionTriggeredByEnemy.h"
#include "game/player/shots/ColliderExplosion.h"
#include "game/player/shots/GasTank.h"
#include "game/player/shots/Grenade.h"
#include "game/player/shots/LaserMine.h"
#include "game/player/shots/ProjectileBullet.h"
#include "game/player/shots/RollingBomb.h"
#include "tests/game/player/ShootingRange.h"

using namespace KTV;
using engine::Object;
using engine::Quat;
using engine::Vec2;
using engine::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

// Fields that several explosions share. It is a piece without braces, so it has to be put inside
// those of a component, after a comma if other fields come first.
constexpr const char* BLAST = R"(cardUpgradeInfo: '@range/Card', collisionLayerMask: ['Support', 'EnemyBody'],
    explosionParticleSystemPrefab: 'Burst', explosionLightPrefab: 'Flash')";

class Explosives : public ShootingRange {
 protected:
  // The box is 1 high and its centre lies at -0.5, so the ground's surface is at height 0.
  void addGround() {
    Object& ground = Object::create("ground");
    ground.setLayer(engine::Layers::of("Ground"));
    ground.setPosition({0, -0.5f});
    ground.add<engine::BoxCollider>().setSize({100, 1});
  }
};

}  // namespace

// The card deals 12 to one owner. The target that stands alone takes all of it and 24 at a weak
// spot, while three parts with the same owner get 12 / 3 = 4 each. The point of the hit is the
// near side of the target, at 0.75 and not at its centre, 1.
TEST_F(Explosives, ShareTheirDamageAmongAllThatTheyTouchOfOne) {
  Target& alone = addTarget({1, 0});
  Target* parts[] = {&addTarget({-1, -1}), &addTarget({-1, 0}), &addTarget({-1, 1})};
  for (Target* part : parts) part->owner = &parts[0]->object();
  Target& outside = addTarget({2.4f, 0}, {0.5f, 1});
  PoolManager::Spawn(load<ExplosionBase>("Blast"), Vec3{});
  EXPECT_FLOAT_EQ(alone.damage, 12);
  EXPECT_FLOAT_EQ(alone.weakSpotDamage, 24);
  EXPECT_EQ(alone.direction, Vec2(1, 0));
  EXPECT_EQ(alone.damageType, DamageType::Fire);
  EXPECT_NEAR(alone.position.x, 0.75f, 0.001f);
  for (const Target* part : parts) EXPECT_FLOAT_EQ(part->damage, 4);
  EXPECT_EQ(outside.hits, 0);
  // The blast itself is back in its pool as soon as it has struck; its particles and its light
  // live on for a while.
  EXPECT_THAT(allActive(), ElementsAre(Pair("Burst", 1), Pair("Flash", 1)));
  pass(1.3f);
  EXPECT_THAT(allActive(), IsEmpty());
}

// The box is 4 wide and shifted by 2, so it covers 0 to 4 along x but just 0.25 up and down. That
// takes in the target at 3 and leaves out the one at height 2.
TEST_F(Explosives, ReachWhatTheirColliderCovers) {
  Target& inside = addTarget({3, 0});
  Target& above = addTarget({1, 2});
  PoolManager::Spawn(
      write<ColliderExplosion>("Cone", R"({ layer: 'PlayerHits', BoxCollider: { size: [4, 0.5], offset: [2, 0] },
      ColliderExplosion: { )" + std::string(BLAST) +
                                           "} }"));
  EXPECT_EQ(inside.hits, 1);
  EXPECT_EQ(above.hits, 0);
}

// Sparks fly at 10 units a second, and damage waits until they arrive. The near side of the first
// target is 2 units away, so it is struck after about 0.2 s, and the far one after about 0.5 s.
// Near and leg have one owner: they share one spark, its point of impact and the damage, 12 / 2 =
// 6 each.
TEST_F(Explosives, CanStrikeWhenTheirSparksArrive) {
  const auto& sun = write<AnimatedCircleCastExplosion>("Sun", R"({ layer: 'PlayerHits', CircleCollider: { radius: 0.1 },
      AnimatedCircleCastExplosion: { hitParticleSystemPrefab: 'Loop', hitParticleSystemSpeed: 10, explosionRadius: 6, )" +
                                                                  std::string(BLAST) + "} }");
  Target *near = &addTarget({2.25f, 0}), *leg = &addTarget({2.25f, -1}), *far = &addTarget({5.25f, 0});
  leg->owner = &near->object();
  Target* torn = &addTarget({-3, 0});
  PoolManager::Spawn(sun, Vec3{});
  EXPECT_EQ(active("Loop"), 3);  // one for each of them
  pass(0.1f);
  EXPECT_EQ(near->hits, 0);
  // Its spark is already on the way. A target whose collider is switched off before the spark
  // arrives takes no damage.
  torn->get<engine::Collider>()->setEnabled(false);
  pass(0.13f);
  EXPECT_THAT((std::vector{near->damage, leg->damage, far->damage}), ElementsAre(6, 6, 0));
  EXPECT_EQ(leg->position, near->position);
  pass(0.3f);
  EXPECT_THAT((std::vector{far->damage, torn->damage}), ElementsAre(12, 0));
  pass(0.6f);
  EXPECT_THAT(allActive(), ElementsAre(Pair("Sun", 1)));  // it waits for the slowest
  pass(10);
  EXPECT_THAT(allActive(), IsEmpty());

  // When the level is cleared the explosion goes back at once, though its sparks have not arrived
  // yet. What is left of the effects dies down by itself.
  PoolManager::Spawn(sun, Vec3{});
  EventsController::TriggerOnCherenDespawn();
  EXPECT_EQ(active("Sun"), 0);
  pass(1.3f);
  EXPECT_THAT(allActive(), IsEmpty());
}

// Three places at 0.2 s from each other burst at 0, 0.2 and 0.4 s. The barrel is back in its pool
// before the later two, so these must not depend on it. The second blow adds its single burst at
// once, which makes the counts 2, then 3 after 0.25 s and 4 after 0.45 s.
TEST_F(Explosives, OfABarrelBurstAtItsPlacesInTurn) {
  const auto& barrel = write<CircleCastExplosionTriggeredByEnemy>("Barrel", R"({
      layer: 'PlayerHits', CircleCollider: { radius: 0.1 },
      CircleCastExplosionTriggeredByEnemy: { explosionsOffset: 0.2, )" + std::string(BLAST) +
                                                                                "} }");
  Target& target = addTarget({1, 0});
  Object* places[] = {&Object::create("a"), &Object::create("b"), &Object::create("c")};
  places[2]->setPosition({7, 1});
  const auto blow = [&](std::vector<Object*> at) {
    // The places are handed over in the callback of the spawn, since the first burst has struck by
    // the time blow returns.
    PoolManager::Spawn(barrel, Vec3{}, {}, [&](CircleCastExplosionTriggeredByEnemy& each) {
      each.Initialize(TimeController::GameTime());
      each.SetExplodePositions(at, places[2]);
    });
  };
  blow({places[0], places[1], places[2]});
  EXPECT_EQ(target.hits, 1);
  EXPECT_EQ(active("Barrel"), 0);
  blow({places[0]});  // takes the same object and must not disturb the first
  EXPECT_EQ(active("Burst"), 2);
  pass(0.25f);
  EXPECT_EQ(active("Burst"), 3);
  pass(0.2f);
  EXPECT_EQ(active("Burst"), 4);
  pass(0.3f);
  // There is one light for a whole blow, not one for each burst.
  EXPECT_EQ(active("Flash"), 1);  // half a burst's life and what the others take: 0.9 s; the single one 0.5 s
  pass(0.2f);
  EXPECT_EQ(active("Flash"), 0);
  pass(1);
  EXPECT_THAT(allActive(), IsEmpty());
}

// The flames reach the ground after 4 / 40 = 0.1 s. They still burn 4.9 s after the release and
// are out at 5.1 s, whatever the frame rate. A target standing in them must be let go when they
// end, so its chains come back to 0.
TEST_F(Explosives, BurnTheGroundForAsLongAsTheCardSays) {
  write<MeleeHitDetectorPerSecond>("Fire", R"({ layer: 'PlayerHits', BoxCollider: { size: [3, 1], trigger: true },
      MeleeHitDetectorPerSecond: { cardUpgradeInfo: '@range/Card', playerDamageType: 'Fire' } })");
  const auto& ground = write<BurningGround>("Ground", R"({ BurningGround: {
      cardUpgradeInfo: '@range/Card', fireHitDetectorPrefab: 'Fire', fireParticleSystemPrefab: 'Loop' } })");
  for (int rate : {30, 60, 144}) {
    fps = rate;
    Target& target = addTarget({1, 0});
    ground.Release({0, 4}, 0);
    pass(0.15f);  // from 4 units at 40 a second
    EXPECT_EQ(target.chains, 1) << rate;
    pass(4.75f);
    EXPECT_EQ(active("Fire"), 1) << rate;
    pass(0.2f);
    EXPECT_EQ(active("Fire"), 0) << rate;
    EXPECT_EQ(target.chains, 0) << rate;
    EXPECT_EQ(active("Ground"), 1) << rate;  // until its flames have died down
    pass(0.6f);
    EXPECT_THAT(allActive(), IsEmpty()) << rate;
    target.object().destroy();
  }
  // Clearing the level during the fall means that no fire is lit on landing. Just the particles
  // that fell with it remain, until they have died down.
  ground.Release({0, 4}, 0);
  EventsController::TriggerOnCherenDespawn();  // while it falls
  EXPECT_THAT(allActive(), ElementsAre(Pair("Loop", 1)));
  pass(1);
  EXPECT_THAT(allActive(), IsEmpty());
}

// The mask names enemies alone, so the ground makes the grenade bounce and does not set it off.
// Without an enemy the fuse decides: the grenade is there after 2.95 s and gone after 3.05 s. With
// an enemy in its way it goes off within 0.7 s.
TEST_F(Explosives, ThatAreThrownGoOffWithTheirFuseOrAmongEnemies) {
  addGround();
  const auto& grenade = write<Grenade>("Grenade", R"({ layer: 'Thrown', CircleCollider: { radius: 0.1 },
      Body: { kind: 'Dynamic', bounce: 0.5 },
      Grenade: { collisionLayerMask: 'EnemyBody', force: 5, areaEffectPrefab: 'Blast', followParticleSystemPrefabs: ['Loop'] },
      in: { Gfx: {} } })");
  // The grenade has no card of its own here. It reports the damage of the blast that it will
  // leave.
  EXPECT_FLOAT_EQ(grenade.GetDamage(nullptr), 12);  // that of its blast
  EXPECT_FLOAT_EQ(grenade.GetWeakSpotDamage(nullptr), 24);
  for (int rate : {30, 60, 144}) {
    fps = rate;
    PoolManager::Spawn(grenade, Vec3{0, 1}, {}, [](Grenade& each) { each.Initialize(7); });
    pass(2.95f);  // bounces on
    EXPECT_EQ(active("Grenade"), 1) << rate;
    pass(0.1f);
    EXPECT_EQ(active("Grenade"), 0) << rate;
    EXPECT_EQ(active("Burst"), 1) << rate;
    pass(1.2f);

    Target& target = addTarget({3, 0.5f});
    double shotTime = 0;
    target.onHit = [&] { shotTime = 7; };
    const double start = TimeController::GameTime();
    PoolManager::Spawn(grenade, Vec3{0, 1}, Quat::aroundZ(20), [](Grenade& each) { each.Initialize(7); });
    pass(1);
    EXPECT_EQ(target.hits, 1) << rate;
    EXPECT_LT(target.time - start, 0.7) << rate;
    target.object().destroy();
    pass(1.2f);
    EXPECT_THAT(allActive(), IsEmpty()) << rate;
  }
}

// The target at 1.5 lies in the bomb's way and is hit on contact, before 0.3 s. The one at 3.5 is
// hit after a little more than half a second, when the bomb has come to rest and its blast reaches
// the target.
TEST_F(Explosives, ThatRollGoOffWhereTheyTouchSomethingOrStop) {
  const auto& bomb =
      write<RollingBomb>("Bomb", R"({ layer: 'PlayerMines', CircleCollider: { radius: 0.2, trigger: true },
      RollingBomb: { areaEffectPrefab: 'Blast', rollTransfrom: '#Ball' }, in: { Ball: {} } })");
  for (const auto& [x, least, most] : {std::tuple(1.5f, 0.02, 0.3), std::tuple(3.5f, 0.5, 0.56)}) {
    Target& target = addTarget({x, 0});
    const double start = TimeController::GameTime();
    PoolManager::Spawn(bomb, Vec3{});
    pass(0.6f);
    EXPECT_EQ(target.hits, 1);
    EXPECT_GT(target.time - start, least);
    EXPECT_LT(target.time - start, most);
    target.object().destroy();
    pass(0.1f);
  }
}

// The laser is off in the template and still off after 0.4 s; later it is on. Ten seconds without
// a visitor do not set the mine off, but a target that appears within its reach does so in 0.1 s.
TEST_F(Explosives, ThatWaitShowTheirLaserAndGoOffAtATouch) {
  const auto& mine = write<LaserMine>("Mine", R"({ layer: 'PlayerMines', BoxCollider: { trigger: true },
      LaserMine: { areaEffectPrefab: 'Blast', laserObject: '#Laser' }, in: { Laser: { active: false } } })");
  const Object& laser = *PoolManager::Spawn(mine, Vec3{}).object().find("Laser");
  pass(0.4f);
  EXPECT_FALSE(laser.isActive());
  pass(10);
  EXPECT_TRUE(laser.isActive());
  Target& walker = addTarget({2, 0});
  pass(0.1f);
  EXPECT_EQ(walker.hits, 1);
  EXPECT_EQ(active("Mine"), 0);
}

// The tanks stand 2 apart, near enough for one blast to reach the next. They go one a frame and
// not all within the same call.
TEST_F(Explosives, SetEachOtherOffAFrameApart) {
  const auto& tank = write<GasTank>("Tank", R"({ layer: 'Support', BoxCollider: { trigger: true },
      GasTank: { areaEffectPrefab: 'Blast', slideDistance: 0.01 } })");
  std::vector<GasTank*> row;
  for (int i = 0; i < 3; ++i) row.push_back(&PoolManager::Spawn(tank, Vec3{2 * static_cast<float>(i), 0}));
  // Out of reach of the last tank's blast, so a hit here could come just from the bullet, had it
  // flown on through the row.
  Target& behind = addTarget({9, 0.5f});
  pass(0.6f);
  PoolManager::Spawn(write<ProjectileBullet>("Bullet", R"({ ProjectileBullet: { cardUpgradeInfo: '@range/Card',
      collisionLayerMask: ['Support', 'EnemyBody'], minSpeed: 600, maxSpeed: 600, lifetime: 0.05 } })"),
                     Vec3{-5, 0.2f}, Quat::aroundZ(90));
  // Spawning the bullet has not moved it yet. The explosion kills the tank at once, but the tank
  // leaves its pool with the next frame.
  EXPECT_TRUE(row[0]->IsAlive());
  row[0]->OnExplosion(const_cast<ExplosionBase&>(load<ExplosionBase>("Blast")), {}, {}, DamageType::Fire);
  EXPECT_FALSE(row[0]->IsAlive());
  for (int left : {2, 1, 0}) {
    game.frames(1);
    EXPECT_EQ(active("Tank"), left);
  }
  EXPECT_EQ(behind.hits, 0);
  // What remains is the entry of the target behind; the tanks have taken out their own.
  EXPECT_THAT(engine::Assets::only<InteractablesInfo>()->ByPlayerExplodablesByCollider, testing::SizeIs(1));
}

// A thrown trap harms nobody on its way and still has its jaws open at 0.45 s. It snaps some 0.2 s
// after that, and the jaws turn from 240 degrees to 0. Then it flies up and goes back to its pool.
// The plate reports touches to the trap, while the part that bites is inactive in the template.
TEST_F(Explosives, TrapsSnapOnceTheyLieStill) {
  write<MeleeHitDetectorPerSecond>("Wire", R"({ layer: 'PlayerHits', BoxCollider: { trigger: true },
      MeleeHitDetectorPerSecond: { cardUpgradeInfo: '@range/Card' } })");
  const auto& trap = write<BearTrap>("Trap", R"({ layer: 'PlayerMines', Body: {}, CompositeMeleeHitDetectorPerHit: {},
      BearTrap: { activationCollider: '#Plate', barbedWireMeleeHitDetectorPerSecondPrefab: 'Wire' },
      TrapJaws: { leftJaw: '#Left', rightJaw: '#Right', onKillParticleSystemPrefab: 'Round', onKillParticleSystemTransform: '#' },
      in: { Left: {}, Right: {}, Plate: { layer: 'PlayerMines', BoxCollider: { trigger: true, hears: '#' } },
        Bite: { layer: 'PlayerHits', active: false, BoxCollider: { trigger: true },
          MeleeHitDetectorPerHit: { cardUpgradeInfo: '@range/Card', fleshMask: 'EnemyBody' } } } })");
  for (int rate : {30, 60, 144}) {
    fps = rate;
    Target& inTheWay = addTarget({1, 0});
    Target& victim = addTarget({2, 0});
    Target* head = &addTarget({2, 0.4f});
    head->owner = &victim.object();
    BearTrap& first = PoolManager::Spawn(trap, Vec3{}, {}, [](BearTrap& each) { each.Initialize(0, 1, {}); });
    pass(0.45f);
    EXPECT_EQ(active("Wire"), 0) << rate;
    EXPECT_EQ(inTheWay.hits, 0) << rate;
    EXPECT_NEAR(first.object().find("Left")->angle(), 240, 1.6f) << rate;  // and trembles
    const double start = TimeController::GameTime();
    pass(0.5f);
    EXPECT_EQ(active("Wire"), 0) << rate;
    // Victim and head have one owner, so the blow costs them 12 together. The sum holds however it
    // is split between the two.
    EXPECT_FLOAT_EQ(victim.damage + head->damage, 12) << rate;
    EXPECT_NEAR(victim.time - start, 0.05 + 0.16, 0.08) << rate;
    EXPECT_EQ(active("Round"), 1) << rate;
    EXPECT_NEAR(first.object().find("Left")->angle(), 0, 0.5f) << rate;
    pass(0.5f);
    EXPECT_GT(first.object().worldPosition().y, 3) << rate;
    pass(2);
    EXPECT_THAT(allActive(), IsEmpty()) << rate;
    // The next frame rate needs an empty range, or the old targets would be struck too.
    for (Target* target : {&inTheWay, &victim, head}) target->object().destroy();
    pass(0.1f);
  }
}

// Everything that was started for a shot must have ended with it.
TEST_F(Explosives, LeaveNothingBehind) {
  write<MeleeHitDetectorPerSecond>("Fire", R"({ layer: 'PlayerHits', BoxCollider: { trigger: true },
      MeleeHitDetectorPerSecond: { cardUpgradeInfo: '@range/Card' } })");
  // The grenade leaves burning ground, which in turn lights a fire, so one shot can start a chain
  // of others.
  const BulletBase* templates[] = {
      &load<BulletBase>("Blast"),
      &write<BulletBase>("Bullet",
                         "{ ProjectileBullet: { collisionLayerMask: 'EnemyBody', cardUpgradeInfo: '@range/Card' } }"),
      &write<BulletBase>(
          "Rail", "{ RailgunBullet: { collisionLayerMask: 'EnemyBody', cardUpgradeInfo: '@range/Card' }, Line: {} }"),
      &write<BulletBase>("Ground",
                         "{ BurningGround: { cardUpgradeInfo: '@range/Card', fireHitDetectorPrefab: 'Fire' } }"),
      &write<BulletBase>("Grenade", R"({ layer: 'Thrown', CircleCollider: {}, Body: { kind: 'Dynamic' },
          Grenade: { areaEffectPrefab: 'Ground', lifetime: 0.3, followParticleSystemPrefabs: ['Loop'] } })"),
      &write<BulletBase>(
          "Tank", "{ layer: 'Support', BoxCollider: { trigger: true }, GasTank: { areaEffectPrefab: 'Blast' } }"),
  };
  addTarget({3, 0});
  // Counts the listeners of three events and the entries of three tables of targets. A shot that
  // forgot to take itself out of one of them would make the number grow.
  const auto count = [] {
    const InteractablesInfo& info = *engine::Assets::only<InteractablesInfo>();
    return std::vector{EventsController::OnCherenDespawn.size(),  EventsController::OnGameInitialization.size(),
                       EventsController::OnGameHubLoaded.size(),  info.ByPlayerShootablesByCollider.size(),
                       info.ByPlayerExplodablesByCollider.size(), info.ByPlayerChainHittablesByCollider.size()};
  };
  EventsController::TriggerOnCherenDespawn();  // drops what other tests have left there
  const auto before = count();
  int made = 0;
  // Fifty rounds of 200 shots make 10000. A frame runs at every twentieth shot, so the level is
  // cleared while shots are at different ages, and the last nineteen of a round have not lived a
  // single frame.
  for (int round = 0; round < 50; ++round) {
    for (int i = 0; i < 200; ++i, ++made) {
      const BulletBase& original = *templates[static_cast<size_t>(i) % std::size(templates)];
      PoolManager::Spawn(original, Vec3{static_cast<float>(i % 9), 0}, {},
                         [](BulletBase& each) { each.Initialize(0, 1, {}); });
      if (i % 20 == 0) game.frames(1);
    }
    EventsController::TriggerOnCherenDespawn();
    // The shots must be gone directly after the event. Their particles and lights may take longer
    // and get 2 s further down.
    for (const BulletBase* each : templates) ASSERT_EQ(active(each->object().name()), 0) << each->object().name();
  }
  EXPECT_EQ(made, 10000);
  pass(2);
  EXPECT_THAT(allActive(), IsEmpty());
  EXPECT_EQ(count(), before);
  // One template is spawned well over a thousand times, so a pool below 500 means that its objects
  // were used again.
  for (const std::string& name : PoolManager::PoolNames()) EXPECT_LT(PoolManager::GetPoolSize(name), 500) << name;
}
