/*
 * Tests the equipment that hangs or falls and goes off when it is hit: tanks, bottles, traps and
 * logs. Each test writes a template with a collider on the Support layer, spawns it and sets it
 * off with a bullet, or with an explosion called directly. It then follows the piece from waiting,
 * through being spent, to its return to the pool. Being spent and being returned are separate
 * steps, so IsAlive() may be false while the pool still counts the piece as active.
 */
#include "game/player/support/BearTrapSupportEquipment.h"
#include "game/player/support/GasTankSupportEquipment.h"
#include "game/player/support/LogSupportEquipment.h"
#include "game/player/support/MolotovSupportEquipment.h"
#include "game/player/support/SpawnedSupportsInfo.h"
#include "tests/game/player/ShootingRange.h"

using namespace KTV;
using engine::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

class SupportEquipment : public ShootingRange {
 protected:
  // Written here so that shoot() can load it by name in all tests of this fixture.
  SupportEquipment() {
    write<Bullet>("Bullet", R"({ ProjectileBullet: {
        cardUpgradeInfo: '@range/Card', collisionLayerMask: ['Support', 'EnemyBody'], lifetime: 0.4 } })");
  }
  // The shot flies to the right, so it has to start at the left of what it should hit.
  static void shoot(engine::Vec2 from) { PoolManager::Spawn(load<Bullet>("Bullet"), from); }
  static SpawnedSupportsInfo& waiting() { return *engine::Assets::only<SpawnedSupportsInfo>(); }
  // Counts colliders of equipment and of test targets alike.
  static size_t targets() { return engine::Assets::only<InteractablesInfo>()->ByPlayerShootablesByCollider.size(); }
};

// Ends in a comma, so more components must follow it.
constexpr const char* BODY = "layer: 'Support', BoxCollider: { trigger: true },";

}  // namespace

TEST_F(SupportEquipment, FallenTanksGoOffOnTheGroundBelowThem) {
  const auto& tank = write<GasTankSupportEquipment>("Tank", std::string("{") + BODY + R"(
      GasTankSupportEquipment: { supportColliders: ['#'], areaEffectPrefab: 'Blast', followParticleSystemPrefabs: ['Loop'] } })");
  EXPECT_FLOAT_EQ(tank.GetDamage(nullptr), 12);
  Target& behind = addTarget({9, 1.4f});
  Target& low = addTarget({5, -1.8f});
  // While it is falling the tank can't be hit: the first shot goes through to the target behind
  // and leaves it alive.
  GasTankSupportEquipment& falling = PoolManager::Spawn(tank, Vec3{5, 1.4f});
  shoot({0, 1.4f});
  pass(0.3f);
  EXPECT_TRUE(falling.IsAlive());
  EXPECT_EQ(std::exchange(behind.hits, 0), 1);

  falling.OnFallComplete();
  shoot({0, 1.4f});
  while (falling.IsAlive()) game.frames(1);
  EXPECT_EQ(waiting().SpawnedSupportsCount(), 0);
  EXPECT_EQ(active("Tank"), 1);
  game.frames(1);
  EXPECT_EQ(active("Tank"), 0);
  // From 1.4 a blast of radius 2 reaches down to -0.6, and the top of this target is at -1.3. The
  // hit shows that the blast happened further down.
  EXPECT_EQ(low.hits, 1);  // out of reach from where it was hit
  pass(0.2f);
  EXPECT_EQ(behind.hits, 1);  // the shot flew on
  // Gives the particles of the blast, which live for 1 second, time to end before the pools are
  // checked.
  pass(1.3f);
  EXPECT_THAT(allActive(), IsEmpty());
}

TEST_F(SupportEquipment, BottlesBreakWhereTheyHang) {
  const auto& bottle = write<MolotovSupportEquipment>("Bottle", std::string("{") + BODY + R"(
      MolotovSupportEquipment: { supportColliders: ['#'], areaEffectPrefab: 'Blast', followParticleSystemPrefabs: ['Loop'] } })");
  MolotovSupportEquipment& hanging = PoolManager::Spawn(bottle, Vec3{2, 4});
  EXPECT_EQ(active("Loop"), 0);
  int returns = 0;
  // The following particles start with this call and not with the spawn.
  hanging.Initialize(0, 0, [&returns] { ++returns; });  // its holder does it now
  EXPECT_EQ(active("Loop"), 1);
  Target& near = addTarget({3, 4});
  shoot({0, 4});
  // A second shot in the same moment must not break the bottle again, so the holder is told once
  // and there is one blast.
  shoot({0, 4.1f});
  pass(0.1f);
  EXPECT_EQ(returns, 1);
  EXPECT_EQ(near.hits, 3);  // two shots and one blast
}

TEST_F(SupportEquipment, HangingTrapsSnapWhenTheyAreHit) {
  // Bite lies inactive 1 below the trap and does the damage once the trap has been set off.
  const auto& trap = write<BearTrapSupportEquipment>("Trap", std::string("{") + BODY + R"(
      Body: {}, CompositeMeleeHitDetectorPerHit: {},
      BearTrapSupportEquipment: { supportColliders: ['#'], activationHitParticleSystem: 'Burst' },
      TrapJaws: { leftJaw: '#Left', rightJaw: '#Right', onKillParticleSystemPrefab: 'Round', onKillParticleSystemTransform: '#' },
      in: { Left: {}, Right: {}, Bite: { at: [0, -1], layer: 'PlayerHits', active: false, BoxCollider: { trigger: true },
        MeleeHitDetectorPerHit: { cardUpgradeInfo: '@range/Card', fleshMask: 'EnemyBody' } } } })");
  for (int rate : {30, 60, 144}) {
    fps = rate;
    Target& head = addTarget({5, 1});
    BearTrapSupportEquipment& hanging = PoolManager::Spawn(trap, Vec3{5, 2.4f});
    const double start = TimeController::GameTime();
    // Called directly, so the time is measured from the hit and not from the flight of a shot. The
    // cast is needed because load() returns a const template.
    hanging.OnExplosion(const_cast<ExplosionBase&>(load<ExplosionBase>("Blast")), {}, {}, DamageType::Fire);
    EXPECT_FALSE(hanging.IsAlive());
    // The spent trap is still registered, next to the head.
    EXPECT_EQ(targets(), 2u);
    pass(0.3f);
    EXPECT_FLOAT_EQ(head.damage, 12) << rate;
    // The bite comes 0.149 to 0.201 seconds after the hit, widened by one frame: at 30 a second
    // the tolerance is 0.026 + 0.033 = 0.059.
    EXPECT_NEAR(head.time - start, 0.175, 0.026 + 1.0 / rate) << rate;
    // Compared as a difference of angles, so that the same direction written as another number
    // still matches.
    EXPECT_NEAR(std::abs(engine::angleBetween(hanging.object().find("Right")->angle(), 180)), 0, 0.1f) << rate;
    EXPECT_EQ(active("Round"), 1) << rate;
    // 0.3 + 4.8 = 5.1 seconds after the hit the trap is still there, and at 5.3 it is gone.
    pass(4.8f);
    EXPECT_EQ(active("Trap"), 1) << rate;
    pass(0.2f);
    EXPECT_THAT(allActive(), IsEmpty()) << rate;
    head.object().destroy();
    pass(0.1f);
  }
}

TEST_F(SupportEquipment, LogsSwingOnceAndHangThereSpent) {
  const auto& log = write<LogSupportEquipmentTweener>("Log", R"({
      LogSupportEquipmentTweener: { supportColliders: ['#Log'], rotationPivotTransform: '#Pivot', logBodyTransform: '#Log',
        activationHitParticleSystem: 'Burst' },
      in: { Pivot: { angle: 80, in: { Log: { at: [0, -4], layer: 'Support', BoxCollider: { trigger: true }, in: {
        Blow: { layer: 'PlayerHits', BoxCollider: { trigger: true }, MeleeHitDetectorPerHit: { cardUpgradeInfo: '@range/Card' } } } } } } } })");
  for (int round = 0; round < 2; ++round) {  // the second time it comes out of its pool
    LogSupportEquipmentTweener& hanging = PoolManager::Spawn(log, Vec3{0, 5});
    const engine::Object& body = *hanging.object().find("Pivot/Log");
    Target& below = addTarget({0, 1});
    // The log hangs 4 below a pivot turned by 80 degrees: 4 * sin 80 = 3.94 to the side.
    EXPECT_NEAR(body.worldPosition().x, 3.94f, 0.01f);
    pass(0.5f);
    // The blow is part of the log from the start but must not hurt before the swing.
    EXPECT_EQ(below.hits, 0);
    shoot({1, body.worldPosition().y});
    pass(0.1f);
    EXPECT_FALSE(hanging.IsAlive());
    pass(0.7f);
    EXPECT_EQ(below.hits, 1);  // by the blow
    // 280 is -80 degrees, the mirror image of the start. On its way the log passes its lowest
    // point at 5 - 4 = 1, where the target is.
    EXPECT_NEAR(hanging.object().find("Pivot")->angle(), 280, 3);
    pass(1.1f);
    EXPECT_FALSE(body.isActive());
    // The body is gone, but the log itself stays out of its pool until its holder returns it.
    EXPECT_EQ(active("Log"), 1);
    PoolManager::Despawn(hanging.object());
    below.object().destroy();
    // Lets the effects of the hit run out before the next round begins.
    pass(1.2f);
  }
}

TEST_F(SupportEquipment, TheNearestThatWaitsIsKnown) {
  const auto& bottle = write<MolotovSupportEquipment>(
      "Bottle",
      std::string("{") + BODY + "MolotovSupportEquipment: { supportColliders: ['#'], areaEffectPrefab: 'Blast' } }");
  EXPECT_EQ(waiting().GetClosestSupport(0), nullptr);
  SupportEquipmentBase& left = PoolManager::Spawn(bottle, Vec3{2, 4});
  SupportEquipmentBase& right = PoolManager::Spawn(bottle, Vec3{8, 4});
  EXPECT_EQ(waiting().GetClosestSupport(4.9f), &left);
  // 5 is just as far from 2 as from 8, and the tie goes to the one at 2, which was spawned first.
  EXPECT_EQ(waiting().GetClosestSupport(5), &left);
  EXPECT_EQ(waiting().GetClosestSupport(5.1f), &right);
  // The end of a level must clear both the list of waiting equipment and the registered colliders,
  // or the next level would find them.
  EventsController::TriggerOnCherenDespawn();
  EXPECT_EQ(waiting().SpawnedSupportsCount(), 0);
  EXPECT_EQ(targets(), 0u);
}
