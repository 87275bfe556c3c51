/*
 * Swings a log once when it is hit, driven by tweens. onCreate notes how the pivot and the log are
 * placed, OnSpawn puts them back, and the first hit starts swing: one way, back again, then a
 * turning fall. finish ends the attack, hides the log and lets the pivot settle. swingSequence_
 * holds first the swing and then the settling, so one kill in OnDespawn stops either.
 */
#include "game/player/support/LogSupportEquipment.h"

#include <utility>

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/hits/MeleeHitDetectorPerHit.h"

namespace KTV {

void describe(engine::Type<LogSupportEquipmentTweener>& type) {
  using T = LogSupportEquipmentTweener;
  type.base<SupportEquipmentBase>();
  type.field("rotationPivotTransform", &T::rotationPivotTransform_).required();
  type.field("logBodyTransform", &T::logBodyTransform_).required();
  type.field("tie", &T::tie_);
  type.field("meleeHitDetector", &T::meleeHitDetector_).fromChildren().required();
  type.field("activationHitParticleSystem", &T::activationHitParticleSystem_).required();
}
void describe(engine::Type<LogSupportEquipmentPhysics>& type) { type.base<LogSupportEquipmentTweener>(); }
static engine::Registered<LogSupportEquipmentTweener> registered;
static engine::Registered<LogSupportEquipmentPhysics> registeredPhysics;

// Has to run before the first swing moves anything, since OnSpawn restores these values.
void LogSupportEquipmentTweener::onCreate() {
  logBodyInitialLocalPosition_ = logBodyTransform_->position();
  logBodyInitialLocalRotation_ = logBodyTransform_->rotation();
  rotationPivotInitialLocalRotation_ = rotationPivotTransform_->rotation();
}

void LogSupportEquipmentTweener::OnSpawn() {
  SupportEquipmentBase::OnSpawn();
  hasSwingStarted_ = false;
  // finish hides the log, and a swing leaves both log and pivot turned, so each spawn has to
  // restore them.
  logBodyTransform_->setActive(true);
  logBodyTransform_->setPosition(logBodyInitialLocalPosition_);
  logBodyTransform_->setRotation(logBodyInitialLocalRotation_);
  rotationPivotTransform_->setRotation(rotationPivotInitialLocalRotation_);
  meleeHitDetector_->object().setActive(false);
  if (tie_) tie_->setActive(true);
  ActivateSupportColliders(true);
}

void LogSupportEquipmentTweener::OnDespawn() {
  swingSequence_.kill();
  SupportEquipmentBase::OnDespawn();
}

void LogSupportEquipmentTweener::OnHit(engine::Vec3 hitPosition) {
  SupportEquipmentBase::OnHit(hitPosition);
  PoolManager::Spawn(*activationHitParticleSystem_, hitPosition);
  // A further hit would still show its effect, but the swing starts only once per spawn.
  if (!std::exchange(hasSwingStarted_, true)) swing();
}

void LogSupportEquipmentTweener::swing() {
  ActivateSupportColliders(false);
  if (tie_) tie_->setActive(false);
  // OnSpawn left the detector's object inactive, so it is woken before the attack starts.
  meleeHitDetector_->object().setActive(true);
  meleeHitDetector_->StartAttacking();
  engine::Object &pivot = *rotationPivotTransform_, &log = *logBodyTransform_;
  // The log drops to a point 5 further along x, at a height of -10: from equipment at x = 12 it
  // ends at x = 17.
  const engine::Vec3 below(object().worldPosition().x + 5, -10);
  // The pivot turns by -160 degrees and then by 77, which leaves it 83 short of where it began.
  // join runs the drop alongside the log's own turn, so the whole takes 0.7 + 0.5 + 0.5 = 1.7
  // seconds.
  swingSequence_ = engine::sequence()
                       .append(tweenTurn(pivot, -160, SWING_FIRST_DURATION).ease(engine::Ease::InOutCubic))
                       .append(tweenTurn(pivot, 77, SWING_SECOND_DURATION).ease(engine::Ease::InQuad))
                       .append(tweenTurn(log, 225, FALL_DURATION).ease(engine::Ease::InQuad))
                       .join(tweenWorldPosition(log, below, FALL_DURATION))
                       .owner(*this)
                       .onComplete([this] { finish(); });
}

void LogSupportEquipmentTweener::finish() {
  meleeHitDetector_->StopAttacking();
  meleeHitDetector_->object().setActive(false);
  logBodyTransform_->setActive(false);
  // The rope comes to rest.
  swingSequence_ = tweenAngle(*rotationPivotTransform_, 0, 2.5f).ease(engine::Ease::OutElastic).owner(*this);
}

}  // namespace KTV
