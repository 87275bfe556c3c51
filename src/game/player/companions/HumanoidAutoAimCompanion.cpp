/*
 * Makes a companion walk after the player while it aims. The base's aim loop calls UpdateAimTarget
 * on each frame, and the override adds the walking step there, so movement stops when aiming
 * stops. With a target the side it faces follows the aim, and without one it follows the way it
 * walks. The animation on the motion track also serves as the record of whether it is walking.
 */
#include "game/player/companions/HumanoidAutoAimCompanion.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/framework/AudioController.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<HumanoidAutoAimCompanion>& type) {
  using T = HumanoidAutoAimCompanion;
  type.base<AutoAimCompanion>();
  type.field("motionTrackId", &T::motionTrackId_);
  type.field("followDistance", &T::followDistance_);
  type.field("followDistanceStartMovingOffset", &T::followDistanceStartMovingOffset_);
  type.part(&T::legs_);
}
static engine::Registered<HumanoidAutoAimCompanion> registered;

void HumanoidAutoAimCompanion::onCreate() {
  AutoAimCompanion::onCreate();
  legs_.Initialize(*audioController_);
}

void HumanoidAutoAimCompanion::OnSpawn() {
  AutoAimCompanion::OnSpawn();
  // Added on every spawn and removed on every despawn, or a pooled companion would handle each
  // footstep several times.
  skeletonAnimation_->tracks().event.add(base::method<&HumanoidAutoAimCompanion::OnSkeletonAnimationCustomEvent>(this));
  startAiming();
}

void HumanoidAutoAimCompanion::OnDespawn() {
  AutoAimCompanion::OnDespawn();
  skeletonAnimation_->tracks().event.remove(
      base::method<&HumanoidAutoAimCompanion::OnSkeletonAnimationCustomEvent>(this));
}

void HumanoidAutoAimCompanion::OnSkeletonAnimationCustomEvent(engine::TrackEntry& entry, const std::string& event) {
  legs_.OnAnimationEvent(event);
}

std::string HumanoidAutoAimCompanion::moving() const {
  const engine::TrackEntry* entry = skeletonAnimation_->tracks().current(motionTrackId_);
  return entry ? entry->name() : "";
}

void HumanoidAutoAimCompanion::UpdateAimTarget() {
  AutoAimCompanion::UpdateAimTarget();
  // With nobody to aim at, the gun is levelled to the side it faces: 180 degrees when flipped,
  // otherwise 0.
  if (!aimTargetEnemy_) aimBone_.setAngle(aimBone_.localAngle(skeletonAnimation_->isFlipped() ? 180.0f : 0.0f));
  Move();
}

void HumanoidAutoAimCompanion::Move() {
  const float way = PlayerStats::Instance()->Player()->Position().x - object().worldPosition().x;
  const bool isWalking = !legs_.IsIdle(moving());
  // Two distances keep it from flickering between walking and standing. With 6 and 1 it starts
  // beyond 7 and, once walking, stops at 6.
  const float farAway = followDistance_ + (isWalking ? 0 : followDistanceStartMovingOffset_);
  if (std::abs(way) <= farAway) return StartMoveIdleAnimation();
  const bool toRight = way >= 0;
  // With a target the aim decides the facing, so it may have to walk backward to reach the player.
  if (!aimTargetEnemy_) SetFacingDirection(toRight);
  if (IsFacingInDirection(toRight ? CharacterFaceDirection::Right : CharacterFaceDirection::Left)) {
    legs_.WalkForward(*skeletonAnimation_, motionTrackId_);
  } else {
    legs_.WalkBackward(*skeletonAnimation_, motionTrackId_);
  }
}

void HumanoidAutoAimCompanion::StartMoveIdleAnimation() {
  // Asked for on every frame near the player, so Stand is called only if it isn't idle yet.
  if (!legs_.IsIdle(moving())) legs_.Stand(*skeletonAnimation_, motionTrackId_);
}

void HumanoidAutoAimCompanion::OnAimTargetLeadPositionAquired(Vec2 aimBonePosition, Vec2 aimTargetLeadPosition) {
  const bool hasTurned = SetFacingDirection(aimBonePosition.x <= aimTargetLeadPosition.x);
  // A shot may follow in this same frame, and its bones must already be mirrored.
  if (hasTurned && CanAttack()) skeletonAnimation_->refresh();
}

bool HumanoidAutoAimCompanion::IsFacingInDirection(CharacterFaceDirection direction) const {
  return skeletonAnimation_->isFlipped() == (direction == CharacterFaceDirection::Left);
}

bool HumanoidAutoAimCompanion::SetFacingDirection(bool isFacingRight) {
  // Flipped means facing left, so when the two values differ it already faces the wanted side.
  if (skeletonAnimation_->isFlipped() != isFacingRight) return false;
  skeletonAnimation_->setFlipped(!isFacingRight);
  return true;
}

}  // namespace KTV
