/*
 * Flies as a physics body and turns into its area effect once. OnSpawn pushes and spins it, starts
 * the trailing effects and lights the fuse. The fuse and the two contact callbacks all lead to
 * Explode, the contacts only if something to hit is within the blast's reach. Explode despawns the
 * grenade and releases the area effect in its place.
 */
#include "game/player/shots/Grenade.h"

#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/player/shots/AreaEffectBase.h"

namespace KTV {

void describe(engine::Type<Grenade>& type) {
  type.base<BulletBase>();
  type.field("force", &Grenade::force_);
  type.field("torque", &Grenade::torque_);
  type.field("lifetime", &Grenade::lifetime_);
  type.field("hideGfxForDuration", &Grenade::hideGfxForDuration_);
  type.field("areaEffectPrefab", &Grenade::areaEffectPrefab_).required();
  type.field("explodeParticleSystemPrefab", &Grenade::explodeParticleSystemPrefab_);
  type.field("grenadeRigidbody", &Grenade::grenadeRigidbody_).fromChildren().required();
  type.part(&Grenade::followParticleSystems_);
}
static engine::Registered<Grenade> registered;

// Turning the pointer into a BulletBase needs the full AreaEffectBase, which the header merely
// declares; hence the include above.
const BulletBase* Grenade::DamageTemplate() const { return areaEffectPrefab_; }

void Grenade::OnSpawn() {
  BulletBase::OnSpawn();
  // The object comes back from the pool with the flag of its last use, and Explode would do
  // nothing.
  hasExploded_ = false;
  const engine::Vec2 forward = object().right().xy();
  const float spinDirection = forward.x > 0 ? -1.0f : 1.0f;  // over the top
  grenadeRigidbody_->push(forward * force_ * forceMultiplier_);
  grenadeRigidbody_->twist(spinDirection * torque_);
  followParticleSystems_.Start(object());
  explodeDelayedCoroutine_ = start(ExplodeDelayedCoroutine());
  if (hideGfxForDuration_ && gfxObject_) hideGfxForDurationCoroutine_ = start(HideGfxForDurationCoroutine());
}

void Grenade::OnDespawn() {
  BulletBase::OnDespawn();
  // After an explosion by contact the fuse is still waiting and must not reach into the next use.
  stop(explodeDelayedCoroutine_);
  stop(hideGfxForDurationCoroutine_);
  followParticleSystems_.Stop(object());
}

engine::Routine Grenade::ExplodeDelayedCoroutine() {
  co_await TimeController::GetNewTimedWait(lifetime_);
  Explode();
}

engine::Routine Grenade::HideGfxForDurationCoroutine() {
  gfxObject_->setActive(false);
  // Takes the push as the speed: with a force of 25 and a multiplier of 2, the distance is divided
  // by 50.
  co_await TimeController::GetNewTimedWait(DISTANCE_TO_ACTUAL_FIRE_POINT / (force_ * forceMultiplier_));
  gfxObject_->setActive(true);
}

void Grenade::onContact(const engine::Contact&) {
  if (HasEnemyInRange()) Explode();
}

void Grenade::onTriggerEnter(engine::Collider&) {
  if (HasEnemyInRange()) Explode();
}

bool Grenade::HasEnemyInRange() {
  // One slot is enough, for the question is whether there is anything at all. A touch with nothing
  // in reach leaves the grenade bouncing.
  engine::Collider* found = nullptr;
  return engine::Physics::overlapCircle(object().worldPosition().xy(), areaEffectPrefab_->MaxRange(),
                                        collisionLayerMask_, {&found, 1}) > 0;
}

void Grenade::Explode() {
  // Several contacts, or a contact and the fuse, can come together; the first one wins.
  if (std::exchange(hasExploded_, true)) return;
  // Read before the despawn, as both effects need the place where the grenade was.
  const engine::Vec3 position = object().worldPosition();
  if (explodeParticleSystemPrefab_) PoolManager::Spawn(*explodeParticleSystemPrefab_, position);
  PoolManager::Despawn(object());
  areaEffectPrefab_->Release(position, ShotTime());
}

}  // namespace KTV
