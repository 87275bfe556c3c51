/*
 * Hands every kind of hit on to one optional set of visual reactions, with the target itself as
 * the actor. A chained hit arrives as a start, updates and an end, and each of these is passed on
 * as a separate call. Nothing here changes health or other state of the target.
 */
#include "game/player/hits/ReactingTarget.h"

#include "game/player/hits/DamageSourceVFXReactions.h"
#include "game/player/hits/MeleeHitDetectorPerHit.h"
#include "game/player/shots/Bullet.h"

namespace KTV {

bool ReactingTarget::OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) {
  if (damageVFXReactions_) {
    damageVFXReactions_->OnBulletDamage(*this, bullet, hitPosition, hitDirection, bullet.GetDamageType());
  }
  // True even when there are no reactions, so the answer doesn't depend on whether an effect was
  // shown.
  return true;
}

void ReactingTarget::OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) {
  if (damageVFXReactions_) {
    damageVFXReactions_->OnMeleeDamage(*this, detector, hitPosition, detector.GetDamageType());
  }
}

void ReactingTarget::OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, DamageType damageType) {
  if (damageVFXReactions_) damageVFXReactions_->OnContinuousHitStart(*this, detector, hitPosition, damageType);
}

void ReactingTarget::OnChainHitEnded(MeleeHitDetectorPerSecond& detector, DamageType damageType) {
  if (damageVFXReactions_) damageVFXReactions_->OnContinuousHitStop(*this, detector, damageType);
}

void ReactingTarget::OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, engine::Quat hitRotation,
                                      DamageType damageType) {
  if (damageVFXReactions_) {
    damageVFXReactions_->OnContinuousHitUpdate(*this, detector, hitPosition, hitRotation, damageType);
  }
}

// The reactions learn only the place and the kind of damage; the explosion itself and its
// direction are dropped.
void ReactingTarget::OnExplosion(ExplosionBase&, Vec2 hitPosition, Vec2, DamageType damageType) {
  if (damageVFXReactions_) damageVFXReactions_->OnExplosion(*this, hitPosition, damageType);
}

// The pointer is kept, so a hit that comes after this call is still passed on.
void ReactingTarget::disposeEffects() {
  if (damageVFXReactions_) damageVFXReactions_->Dispose();
}

}  // namespace KTV
