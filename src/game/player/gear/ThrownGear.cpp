/*
 * Throws pooled bullets in time with the player's animation. StartAttacking begins to listen to
 * the skeleton's events, and each event named onThrownEvent_ lets go one bullet, each with more or
 * less force by a fixed step. StopAttacking throws one itself if none has left the hand, then
 * stops listening and clears the state for the next use. Throwing can also turn the player round,
 * add a fading light and start slow motion.
 */
#include "game/player/gear/ThrownGear.h"

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/AudioController.h"
#include "game/framework/SlowMotionController.h"
#include "game/framework/effects/FadingLight.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/PlayerStats.h"
#include "game/player/shots/BulletBase.h"

namespace KTV {

void describe(engine::Type<ThrownGear>& type) {
  type.base<GearBase>();
  type.field("forceMultiplier", &ThrownGear::forceMultiplier_);
  type.field("forceMultiplierStepPerBullet", &ThrownGear::forceMultiplierStepPerBullet_);
  type.field("inheritAttackDirection", &ThrownGear::inheritAttackDirection_);
  type.field("attackDirection", &ThrownGear::attackDirection_);
  type.field("bulletPrefab", &ThrownGear::bulletPrefab_);
  type.field("fadingLightFadeDuration", &ThrownGear::fadingLightFadeDuration_);
  type.field("fadingLightFollowPlayer", &ThrownGear::fadingLightFollowPlayer_);
  type.field("fadingLightPrefab", &ThrownGear::fadingLightPrefab_);
  type.field("slowMotionDuration", &ThrownGear::slowMotionDuration_);
  type.field("slowMotionController", &ThrownGear::slowMotionController_);
  type.field("onThrownEvent", &ThrownGear::onThrownEvent_);
  type.field("poolSize", &ThrownGear::poolSize_);
  type.field("useAutoAimDirection", &ThrownGear::useAutoAimDirection_);
  type.field("throwGearSound", &ThrownGear::throwGearSound_);
  type.field("startSound", &ThrownGear::startSound_);
}
static engine::Registered<ThrownGear> registered;

void ThrownGear::play(const std::string& sound) const {
  if (audioController_) audioController_->PlayPlayerSound(sound);
}

void ThrownGear::CreatePools() {
  // Fills the pools ahead of use; one light is prepared, however many bullets there are.
  if (bulletPrefab_) PoolManager::ExpandPoolToSize(bulletPrefab_->object(), poolSize_);
  if (fadingLightPrefab_) PoolManager::ExpandPoolToSize(fadingLightPrefab_->object(), 1);
}

void ThrownGear::StartAttacking() {
  GearBase::StartAttacking();
  turnToEnemies();
  // Undoes the steps added by the previous use, so each use begins with the same force.
  currentForceMultiplier_ = forceMultiplier_;
  PlayerStats::Instance()->SkeletonAnimation()->tracks().event.add(base::method<&ThrownGear::OnAnimationEvent>(this));
  play(startSound_);
}

void ThrownGear::OnAnimationEvent(engine::TrackEntry&, const std::string& event) {
  // An animation may carry this event several times; each one throws another bullet.
  if (event == onThrownEvent_) ThrowBullet();
}

void ThrownGear::StopAttacking(engine::TrackEntry* entry) {
  // Has to be tested before the base call, which clears the attacking flag.
  if (!IsAttacking()) return;  // completion and end both call
  GearBase::StopAttacking(entry);
  // Covers an animation that was cut short or had no throw event, so that a use is not spent for
  // nothing.
  if (!hasThrownBullet_) ThrowBullet();
  PlayerStats::Instance()->SkeletonAnimation()->tracks().event.remove(
      base::method<&ThrownGear::OnAnimationEvent>(this));
  hasThrownBullet_ = false;
}

void ThrownGear::ThrowBullet() {
  PlayerStats& player = *PlayerStats::Instance();
  hasThrownBullet_ = true;
  play(throwGearSound_);
  // Checked again at the throw, as enemies may have moved since the attack began. It must precede
  // the reading of the hand's rotation and position, which can depend on the facing.
  turnToEnemies();
  engine::Quat rotation = player.GetHandNearAttackRotation();
  if (!inheritAttackDirection_) {
    // The fixed direction is given for a player facing right; half a turn about y mirrors it for
    // the left, so a y of 0 becomes 180.
    const float turn = player.IsFacingInDirection(CharacterFaceDirection::Right) ? 0 : 180;
    rotation = engine::Quat::euler({attackDirection_.x, attackDirection_.y + turn, attackDirection_.z});
  }
  PoolManager::Spawn(*bulletPrefab_, player.GetHandNearAttackPosition(), rotation,
                     [this](BulletBase& bullet) { bullet.Initialize(0, currentForceMultiplier_); });
  if (fadingLightPrefab_) {
    engine::Vec3 position = player.PlayerTransform()->worldPosition();
    position.z = 0;
    FadingLight& light = PoolManager::Spawn(*fadingLightPrefab_, position);
    light.Fade(fadingLightFadeDuration_, true);
    if (fadingLightFollowPlayer_) light.FollowTransform(*player.PlayerTransform());
  }
  // Raised after the spawn: from 1 with a step of 0.2, three bullets fly with 1, 1.2 and 1.4.
  currentForceMultiplier_ += forceMultiplierStepPerBullet_;
  if (slowMotionController_) slowMotionController_->StartSlowMotion(slowMotionDuration_);
}

// Nobody throws into the empty half of the street.
void ThrownGear::turnToEnemies() const {
  if (!useAutoAimDirection_ || !spawnedEnemiesInfo_ || spawnedEnemiesInfo_->SpawnedEnemiesCount() == 0) return;
  // One enemy in front is enough to keep the facing, even if there are more behind.
  if (spawnedEnemiesInfo_->HasSpawnedEnemyInFrontPlayer()) return;
  PlayerStats& player = *PlayerStats::Instance();
  // True while the player faces left, so this turns him to the other side.
  player.SetFacingDirection(!player.IsFacingInDirection(CharacterFaceDirection::Right));
}

}  // namespace KTV
