// What enemies throw, raise and leave behind, at work on the hero.
#include "engine/core/Assets.h"
#include "engine/physics/Body.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/weapons/PhysicsForceDymanicBehaviour.h"
#include "game/enemies/weapons/Spike01Controller.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "tests/play/Ring.h"

using namespace KTV;
using testing::Each;
using testing::FloatNear;
using testing::IsEmpty;

namespace {

// Sets one free that lies or stands there, and gives what the hero loses by it.
float damageOf(Ring& ring, EnemyAssetType kind, engine::Vec2 fromHero, float seconds) {
  EnemyWeaponController& weapon = ring.place(kind, fromHero);
  weapon.Initialize(nullptr, nullptr, EnemyWeaponBehaviour::Static, "", nullptr);
  weapon.ToDynamic(nullptr);
  weapon.ActivateCollider(true);
  ring.takeDamage();
  float lost = 0;
  for (float time = 0; time < seconds; time += 0.5f) {
    ring.pass(0.5f);
    lost += ring.takeDamage();
  }
  return lost;
}

Spike01Controller& raise(Ring& ring, float fromHero, bool autoDespawn = true) {
  auto& spike = dynamic_cast<Spike01Controller&>(ring.place(EnemyAssetType::WeaponSpike01, {fromHero, 0}));
  spike.Initialize(SpikeHeight::High, nullptr, EnemyWeaponBehaviour::Static, autoDespawn);
  ring.takeDamage();
  return spike;
}

float wayRight() {
  return engine::Assets::only<PlayerMovementBoundsInfo>()->GetOuterRightBlockingPositionX() - Ring::hero().x;
}

}  // namespace

TEST(EnemyWeapons, HurtAsMuchAtEveryFrameRate) {
  struct Harm {
    EnemyAssetType kind;
    engine::Vec2 fromHero;
    float seconds;
  };
  constexpr EnemyAssetType GAS = EnemyAssetType::WeaponGas;
  const Harm harms[] = {{GAS, {0, 1}, 3},
                        {EnemyAssetType::WeaponFistBlast, {0, 0}, 3},
                        {EnemyAssetType::WeaponKitchenKnife01, {0, 1.4f}, 1},
                        {EnemyAssetType::WeaponKaboomBlast, {1, 1}, 1},
                        {EnemyAssetType::ExternalWeaponBarrel2, {0.5f, 0}, 1}};
  std::vector<std::vector<float>> lost(std::size(harms));
  for (const float framesPerSecond : {30.0f, 60.0f, 144.0f}) {
    Ring ring(1 / framesPerSecond);
    for (size_t i = 0; i < std::size(harms); ++i) {
      lost[i].push_back(damageOf(ring, harms[i].kind, harms[i].fromHero, harms[i].seconds));
    }
    EXPECT_THAT(ring.errors, IsEmpty());
  }
  for (size_t i = 0; i < std::size(harms); ++i) {
    EXPECT_GT(lost[i][1], 5) << i;
    EXPECT_THAT(lost[i], Each(FloatNear(lost[i][1], lost[i][1] * 0.03f))) << i;
  }
}

TEST(EnemyWeapons, ASpikeHurtsOnceAndIsAWallWhenItHitNoOne) {
  Ring ring;
  const float free = wayRight();
  raise(ring, 0).Attack(0);
  ring.pass(1);
  EXPECT_FLOAT_EQ(ring.takeDamage(), 20);
  EXPECT_FLOAT_EQ(wayRight(), free);
  ring.pass(2);
  EXPECT_EQ(PoolManager::GetActivePoolSize("enemies/weapons/Spike"), 0) << "it sinks by itself";

  Spike01Controller& wall = raise(ring, 3, false);
  wall.Attack(0.5f);
  ring.pass(0.4f);
  EXPECT_LT(wall.object().worldPosition().y, -10);
  ring.pass(1);
  EXPECT_EQ(ring.takeDamage(), 0);
  EXPECT_NEAR(wayRight(), 3 - wall.BlockingDistance(), 0.5f);
  ring.pass(3);
  EXPECT_EQ(wall.object().worldPosition().y, 0) << "this one stays until it is told";
  wall.ForceHide();
  ring.pass(1);
  EXPECT_FLOAT_EQ(wayRight(), free);
  EXPECT_TRUE(wall.object().isActive()) << "and can rise again";
  EXPECT_THAT(ring.errors, IsEmpty());
}

TEST(EnemyWeapons, FlyWhereTheirOwnerFaces) {
  Ring ring;
  auto& throwing = dynamic_cast<PhysicsForceDymanicBehaviour&>(*engine::Assets::find("minds/butcher/Flight"));
  for (const float side : {6.0f, -6.0f}) {
    EnemyController& owner = ring.send(EnemyAssetType::ZombieMale01Walking, side);
    ring.pass(0.5f);
    EnemyWeaponController& knife = ring.place(EnemyAssetType::WeaponKitchenKnife01, {side, 3});
    knife.Initialize(&owner, &owner, EnemyWeaponBehaviour::Attached, "hand_near", nullptr);
    owner.SetWeapon(EnemyWeaponType::Primary, &knife);
    ring.pass(0.2f);
    EXPECT_NEAR(knife.object().worldPosition().x, owner.object().worldPosition().x, 1.5f);
    owner.FireWeapon(EnemyWeaponType::Primary, &throwing);
    EXPECT_EQ(knife.Owner(), nullptr);
    EXPECT_EQ(knife.Creator(), &owner);
    const engine::Vec2 velocity = knife.WeaponRigidbody()->velocity();
    EXPECT_LT(velocity.x * side, 0);
    EXPECT_GT(velocity.y, 0);
    owner.SuddenDeath();
  }
}

// Also one that has come back from its pool after a throw, for which it weighed nothing.
TEST(EnemyWeapons, FallWhenTheirOwnerLetsGo) {
  Ring ring;
  auto& throwing = dynamic_cast<PhysicsForceDymanicBehaviour&>(*engine::Assets::find("minds/thrower/Flight"));
  EnemyController& owner = ring.send(EnemyAssetType::ZombieMale01Walking, 8);
  const auto take = [&]() -> EnemyWeaponController& {
    EnemyWeaponController& knife = ring.place(EnemyAssetType::WeaponKitchenKnife01, {8, 6});
    knife.Initialize(&owner, &owner, EnemyWeaponBehaviour::Attached, "hand_near", nullptr);
    owner.SetWeapon(EnemyWeaponType::Primary, &knife);
    return knife;
  };
  EnemyWeaponController& thrown = take();
  owner.FireWeapon(EnemyWeaponType::Primary, &throwing);
  thrown.Discard();
  EnemyWeaponController& dropped = take();
  ASSERT_EQ(&dropped, &thrown);
  owner.DropWeapon(EnemyWeaponType::Primary);
  ring.pass(1);
  EXPECT_LT(dropped.object().worldPosition().y, 0);
}

// An enemy that goes takes along what it holds, but not what it has thrown or dropped.
TEST(EnemyWeapons, GoWithWhoHoldsThem) {
  Ring ring;
  EnemyController& owner = ring.send(EnemyAssetType::ZombieMale01Walking, 8);
  EnemyWeaponController* held[3];
  for (EnemyWeaponController*& each : held) {
    each = &ring.place(EnemyAssetType::WeaponKitchenKnife01, {8, 6});
    each->Initialize(&owner, &owner, EnemyWeaponBehaviour::Attached, "hand_near", nullptr);
    if (each == held[0]) {
      owner.SetWeapon(EnemyWeaponType::Primary, each);
      owner.FireWeapon(EnemyWeaponType::Primary, nullptr);
    }
  }
  owner.SetWeapon(EnemyWeaponType::Primary, held[1]);
  owner.SetWeapon(EnemyWeaponType::Secondary, held[2]);
  owner.DropWeapon(EnemyWeaponType::Secondary);
  PoolManager::Despawn(owner.object());
  EXPECT_TRUE(held[0]->object().isActive());
  EXPECT_FALSE(held[1]->object().isActive());
  EXPECT_FALSE(held[2]->object().isActive());
  ring.pass(5);
  EXPECT_FALSE(held[0]->object().isActive()) << "it flies for four seconds";
}
