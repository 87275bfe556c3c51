/*
 * Runs a flame together with a second detector that trails it. OnSpawn() takes the tail from the
 * pool, UpdateTransform() feeds it the flame's poses, and OnDespawn() leaves it to run out on its
 * own timer.
 */
#include "game/player/hits/FlamethrowerHitDetectorPerSecond.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<FlamethrowerHitDetectorPerSecond>& type) {
  type.base<MeleeHitDetectorPerSecond>();
  type.field("delayedHitDetectorPrefab", &FlamethrowerHitDetectorPerSecond::delayedHitDetectorPrefab_).required();
}
static engine::Registered<FlamethrowerHitDetectorPerSecond> registered;

void FlamethrowerHitDetectorPerSecond::OnSpawn() {
  // The tail of the previous life may still be running out. Stopping it calls
  // OnDelayedHitDetectorDespawned(), which empties the reference before the new tail is put in.
  if (delayedHitDetector_) delayedHitDetector_->StopAndDespawn();
  delayedHitDetector_ = engine::LifeRef<DelayedHitDetectorPerSecond>(
      &PoolManager::Spawn(*delayedHitDetectorPrefab_, object().worldPosition(), object().worldRotation()));
  delayedHitDetector_->Initialize(*this, weakSpotDamageMultiplier_, knockback_);
}

void FlamethrowerHitDetectorPerSecond::UpdateTransform(Vec3 position, Quat rotation, Vec3 localScale) {
  MeleeHitDetectorPerSecond::UpdateTransform(position, rotation, localScale);
  if (delayedHitDetector_) delayedHitDetector_->SaveTargetPosition({position.xy(), rotation, localScale});
}

void FlamethrowerHitDetectorPerSecond::OnDespawn() {
  MeleeHitDetectorPerSecond::OnDespawn();
  if (delayedHitDetector_) delayedHitDetector_->StopAndDespawnDelayed();
}

float FlamethrowerHitDetectorPerSecond::GetDamage(const engine::Object* owner) const {
  // The tail halves its damage as well: a base damage of 10 becomes 5 from each.
  return MeleeHitDetectorPerSecond::GetDamage(owner) * 0.5f;
}

}  // namespace KTV
