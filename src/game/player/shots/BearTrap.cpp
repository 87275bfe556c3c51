/*
 * Takes the trap through its stages: open and harmless while it slides, armed with wire and an
 * active trigger once it lies still, then snapped. The wire is a separate pooled object that the
 * trap must give back itself, either at the snap or when it is despawned.
 */
#include "game/player/shots/BearTrap.h"

#include <utility>

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"

namespace KTV {

void describe(engine::Type<BearTrap>& type) {
  type.base<SlidingBulletBase>();
  type.field("jaws", &BearTrap::jaws_).fromOwnObject().required();
  type.field("activationCollider", &BearTrap::activationCollider_).required();
  type.field("barbedWireMeleeHitDetectorPerSecondPrefab", &BearTrap::barbedWireMeleeHitDetectorPerSecondPrefab_)
      .required();
}
static engine::Registered<BearTrap> registered;

void BearTrap::Initialize(double shotTime, float forceMultiplier, base::Delegate<void()> onDespawnCallback) {
  SlidingBulletBase::Initialize(shotTime, forceMultiplier, std::move(onDespawnCallback));
  // Keeps the trigger off during the slide; OnSlideComplete turns it on.
  activationCollider_->object().setActive(false);
}

void BearTrap::OnSpawn() {
  SlidingBulletBase::OnSpawn();
  hasSnapped_ = false;
  object().setRotation({});  // it slides to the left, but never lies there mirrored
  jaws_->Open();
}

void BearTrap::OnDespawn() {
  jaws_->Release();
  activationCollider_->object().setActive(false);
  takeWire();
  SlidingBulletBase::OnDespawn();
}

void BearTrap::OnSlideComplete() {
  // A trap that has snapped before the slide ended gets neither wire nor trigger.
  if (hasSnapped_) return;
  barbedWireMeleeHitDetectorPerSecond_ =
      &PoolManager::Spawn(*barbedWireMeleeHitDetectorPerSecondPrefab_, object().worldPosition());
  activationCollider_->object().setActive(true);
}

void BearTrap::Snap() {
  // The exchange sets the flag and returns its old value, so a second enemy entering the still
  // active trigger changes nothing.
  if (std::exchange(hasSnapped_, true)) return;
  takeWire();
  jaws_->Snap({{SNAP_FORCE_MIN_X, SNAP_FORCE_MIN_Y},
               {SNAP_FORCE_MAX_X, SNAP_FORCE_MAX_Y},
               SNAP_TORQUE_MIN,
               SNAP_TORQUE_MAX,
               SNAP_DESPAWN_DELAY});
}

void BearTrap::takeWire() {
  if (barbedWireMeleeHitDetectorPerSecond_) PoolManager::Despawn(barbedWireMeleeHitDetectorPerSecond_->object());
  // Clearing the reference lets OnDespawn call this again after a snap without despawning the wire
  // twice.
  barbedWireMeleeHitDetectorPerSecond_ = {};
}

}  // namespace KTV
