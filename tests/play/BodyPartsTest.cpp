#include "engine/core/Assets.h"
#include "engine/physics/Colliders.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/levels/InteractablesInfo.h"
#include "tests/play/Ring.h"

using namespace KTV;
using engine::Collider;

namespace {

// One part of a walker that lives, with one collider half a unit wide and high that the test moves about.
class BodyParts : public testing::Test {
 protected:
  BodyParts() : enemy(ring.send(EnemyAssetType::ZombieMale01Walking, 6)) {
    ring.pass(0.1f);
    for (const auto& parts : enemy.EnemyBodyPartsByIndex()) {
      for (EnemyBodyPart* each : parts) {
        if (!each->BodyPartColliders().empty()) part = each;
      }
    }
    collider = part->BodyPartColliders().front();
  }
  bool isHitAt(float y, bool wasOn) {
    collider->object().setWorldPosition({collider->object().worldPosition().x, y});
    collider->setEnabled(wasOn);
    part->TryActivateCollider(*collider, true);
    return collider->isEnabled();
  }

  Ring ring;
  EnemyController& enemy;
  EnemyBodyPart* part = nullptr;
  Collider* collider = nullptr;
};

TEST_F(BodyParts, NothingBelowTheGroundCanBeHit) {
  const float top = collider->bounds().max().y - collider->object().worldPosition().y;
  EXPECT_TRUE(isHitAt(0.01f - top, true));
  EXPECT_FALSE(isHitAt(-0.01f - top, true));
  // What is switched off is judged by its place.
  EXPECT_TRUE(isHitAt(-0.49f, false));
  EXPECT_FALSE(isHitAt(-0.51f, false));
  EXPECT_TRUE(isHitAt(100, true)) << "this kind can be hit above the view";
}

TEST_F(BodyParts, WhatTheEnemySwitchesOffStaysOff) {
  const size_t count = part->BodyPartColliders().size();
  part->CollidersActivation(true);
  EXPECT_TRUE(part->GetRandomEnabledCollider());
  part->SpecificCollidersActivation(std::vector<bool>(count, false));
  part->UpdateHiddenColliders();
  EXPECT_FALSE(part->HasEnabledShootableCollider() || part->GetRandomEnabledCollider());
  std::vector<bool> first(count, false);
  first[0] = true;
  part->SpecificCollidersActivation(first);
  part->UpdateHiddenColliders();
  EXPECT_EQ(part->GetRandomEnabledCollider(), collider);
}

TEST_F(BodyParts, OnlyWhoIsInPlayIsATarget) {
  const auto& targets = *engine::Assets::only<InteractablesInfo>();
  EXPECT_EQ(&targets.GetPlayerShootable(*collider)->OwnerObject(), &enemy.object());
  PoolManager::Despawn(enemy.object());
  EXPECT_FALSE(targets.GetPlayerShootable(*collider) || targets.GetPlayerExplodable(*collider));
  EXPECT_EQ(&ring.send(EnemyAssetType::ZombieMale01Walking, 6), &enemy) << "from its pool";
  EXPECT_TRUE(targets.GetPlayerHittable(*collider) && targets.GetPlayerChainHittable(*collider));
}

}  // namespace
