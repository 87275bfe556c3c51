/*
 * Takes a detector from the pool when its object is enabled, moves it along in each frame, and
 * gives it back when the object is disabled.
 */
#include "game/player/hits/MeleeHitDetectorFollower.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/hits/MeleeHitDetector.h"

namespace KTV {

void describe(engine::Type<MeleeHitDetectorFollower>& type) {
  type.field("meleeHitDetectorPrefab", &MeleeHitDetectorFollower::meleeHitDetectorPrefab_).required();
}
static engine::Registered<MeleeHitDetectorFollower> registered;

void MeleeHitDetectorFollower::onEnable() {
  meleeHitDetector_ = engine::LifeRef<MeleeHitDetector>(
      &PoolManager::Spawn(*meleeHitDetectorPrefab_, object().worldPosition(), object().worldRotation()));
  // Spawn() is given no scale, and StartAttacking() may look for targets inside the collider at
  // once, so the detector must be in place first.
  place();
  meleeHitDetector_->StartAttacking();
}

void MeleeHitDetectorFollower::onFrame() {
  if (meleeHitDetector_) place();
}

void MeleeHitDetectorFollower::onDisable() {
  if (meleeHitDetector_) meleeHitDetector_->StopAndDespawn();
  // Once despawned, the detector may be handed to another user.
  meleeHitDetector_ = {};
}

void MeleeHitDetectorFollower::place() {
  meleeHitDetector_->UpdateTransform(object().worldPosition(), object().worldRotation(), object().scale());
}

}  // namespace KTV
