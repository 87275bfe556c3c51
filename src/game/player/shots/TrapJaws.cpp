/*
 * Runs the jaws of a trap from lying open to being thrown away. Open lays them apart and sets them
 * trembling. Snap closes them with a sequence that turns the detectors on shortly before its end;
 * finish then turns them off, plays the sound, shows the kill effect if an enemy was hurt, flings
 * the body and books the despawn. Release stops whatever of this is under way, so that Open can
 * start anew. It may also follow an Open without a Snap.
 */
#include "game/player/shots/TrapJaws.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "game/framework/AudioController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableSingleCycleParticleSystem.h"
#include "game/player/hits/CompositeMeleeHitDetectorPerHit.h"

namespace KTV {

namespace {
constexpr float TREMBLE_DEGREES = 1.5f, TREMBLE_DURATION = 0.15f;
// The detectors are on from 0.15 to 0.2 seconds into the snap, which is its last quarter.
constexpr float SNAP_DURATION = 0.2f, STRIKE_TIME = 0.15f;

float random(float least, float most) { return base::sharedRandom().range(least, most); }
}  // namespace

void describe(engine::Type<TrapJaws>& type) {
  type.field("leftJaw", &TrapJaws::leftJaw_).required();
  type.field("leftInitialDeg", &TrapJaws::leftInitialDeg_);
  type.field("leftSnapDeg", &TrapJaws::leftSnapDeg_);
  type.field("rightJaw", &TrapJaws::rightJaw_).required();
  type.field("rightInitialDeg", &TrapJaws::rightInitialDeg_);
  type.field("rightSnapDeg", &TrapJaws::rightSnapDeg_);
  type.field("compositeDetector", &TrapJaws::compositeDetector_).fromChildren().required();
  type.field("onKillParticleSystemPrefab", &TrapJaws::onKillParticleSystemPrefab_).required();
  type.field("onKillParticleSystemTransform", &TrapJaws::onKillParticleSystemTransform_).required();
  type.field("mainRigidbody", &TrapJaws::mainRigidbody_).fromOwnObject().required();
  type.field("attackSoundName", &TrapJaws::attackSoundName_);
}
static engine::Registered<TrapJaws> registered;

void TrapJaws::Open() {
  leftJaw_->setWorldRotation(engine::Quat::aroundZ(leftInitialDeg_));
  rightJaw_->setWorldRotation(engine::Quat::aroundZ(rightInitialDeg_));
  leftJawTween_ = tremble(*leftJaw_, -TREMBLE_DEGREES);
  rightJawTween_ = tremble(*rightJaw_, TREMBLE_DEGREES);
  compositeDetector_->ActivateDetectors(false);
}

engine::Tween TrapJaws::tremble(engine::Object& jaw, float degrees) {
  const engine::Tween tween = engine::tweenTurn(jaw, degrees, TREMBLE_DURATION).endless(engine::Loop::BackAndForth);
  // Starts each jaw at a random point of its 0.15 seconds, so that the two don't tremble in step.
  tween.seek(random(0, TREMBLE_DURATION));
  return tween;
}

void TrapJaws::Snap(const Fling& fling) {
  hasMadeDamageToEnemy_ = false;
  // The trembling turns the same jaws as the snap does, so it has to end first.
  leftJawTween_.kill();
  rightJawTween_.kill();
  snapSequence_ =
      engine::sequence()
          .insert(0, engine::tweenAngle(*leftJaw_, leftSnapDeg_, SNAP_DURATION).ease(engine::Ease::InCubic))
          .insert(0, engine::tweenAngle(*rightJaw_, rightSnapDeg_, SNAP_DURATION).ease(engine::Ease::InCubic))
          .callAt(STRIKE_TIME, [this] { strike(); })
          .owner(*this)
          .onComplete([this, fling] { finish(fling); });
}

void TrapJaws::strike() {
  // Added before the attack starts, so that a hit made at once is noted, too.
  compositeDetector_->OnDamageToEnemy.add(base::method<&TrapJaws::OnDamageToEnemyDetector>(this));
  compositeDetector_->ActivateDetectors(true);
  compositeDetector_->StartAttacking();
}

void TrapJaws::stopStriking() {
  compositeDetector_->ActivateDetectors(false);
  // Takes back what strike added, so that handlers don't pile up when the trap is used again.
  compositeDetector_->OnDamageToEnemy.remove(base::method<&TrapJaws::OnDamageToEnemyDetector>(this));
}

void TrapJaws::finish(const Fling& fling) {
  if (audioController_) audioController_->PlaySoundGroupAndForget(attackSoundName_, &object());
  // The handler is still bound while the attack ends, so a hit made in this call counts for the
  // kill effect below.
  compositeDetector_->StopAttacking();  // may still strike
  stopStriking();
  if (hasMadeDamageToEnemy_) {
    const engine::Vec3 place = onKillParticleSystemTransform_->worldPosition();
    onKillParticleSystem_ = &PoolManager::Spawn(*onKillParticleSystemPrefab_, place);
    onKillParticleSystem_->FollowTransform(*onKillParticleSystemTransform_);
  }
  // Changed before the push and the twist, so that they act on a body that physics moves. Release
  // changes it back for the next use.
  mainRigidbody_->setKind(engine::Body::Kind::Dynamic);
  mainRigidbody_->push({random(fling.least.x, fling.most.x), random(fling.least.y, fling.most.y)});
  mainRigidbody_->twist(random(fling.leastTwist, fling.mostTwist));
  despawnTweener_ = engine::callAfter(fling.despawnDelay, [this] { PoolManager::Despawn(object()); }).owner(*this);
}

void TrapJaws::Release() {
  // A snap cut short after STRIKE_TIME never reaches finish, which would leave the detectors on
  // and the handler bound.
  if (snapSequence_) stopStriking();
  snapSequence_.kill();
  leftJawTween_.kill();
  rightJawTween_.kill();
  if (onKillParticleSystem_) {
    // Undoes the FollowTransform from finish before the effect goes back to its pool.
    onKillParticleSystem_->ClearFollowTransform(*onKillParticleSystemTransform_);
    PoolManager::Despawn(onKillParticleSystem_->object());
    onKillParticleSystem_ = {};
  }
  mainRigidbody_->setKind(engine::Body::Kind::Moved);
  despawnTweener_.kill();
}

}  // namespace KTV
