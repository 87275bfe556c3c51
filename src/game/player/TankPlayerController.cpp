/*
 * Plays a tank's body and treads on separate skeleton tracks and keeps the treads' position across
 * stops and changes of direction. drive() and StartIdleAnimation() both save that position before
 * they touch the tracks, and drive() restores it, mirrored for reverse.
 */
#include "game/player/TankPlayerController.h"

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/AudioController.h"

namespace KTV {

void describe(engine::Type<TankPlayerController>& type) {
  using T = TankPlayerController;
  type.base<GeneralPlayerControllerBase>();
  type.field("idleAnimation", &T::idleAnimation_).required();
  type.field("walkAnimation", &T::walkAnimation_).required();
  type.field("backWalkAnimation", &T::backWalkAnimation_).required();
  type.field("winAnimation", &T::winAnimation_).required();
  type.field("walkIdleAnimation", &T::walkIdleAnimation_).required();
  type.field("backWalkIdleAnimation", &T::backWalkIdleAnimation_).required();
  type.field("idleTrackId", &T::idleTrackId_);
  type.field("walkIdleTrackId", &T::walkIdleTrackId_);
  type.field("soundMotion", &T::soundMotion_);
}
static engine::Registered<TankPlayerController> registered;

void TankPlayerController::Initialize() {
  GeneralPlayerControllerBase::Initialize();
  currentWalkAnimationTime_ = 0;
  isCurrentWalkDirectionForward_ = true;
  // The idle animation loops on a track of its own from here on; standing still later only means
  // clearing the walk tracks.
  skeletonAnimation_->tracks().setEmpty(motionTrackId_, 0);
  skeletonAnimation_->tracks().set(idleTrackId_, idleAnimation_, true);
}

void TankPlayerController::StoreWalkAnimationTime() {
  const engine::TrackEntry* treads = currentWalkAnimationTrackEntry_.get();
  if (!treads) return;
  const float time = treads->animationTime();
  // Stored as forward time. With a backward animation of 2 s standing at 0.5 s, 1.5 is kept;
  // driving forward resumes at 1.5, backward at 2 - 1.5 = 0.5.
  currentWalkAnimationTime_ = isCurrentWalkDirectionForward_ ? time : treads->animation().length() - time;
}

void TankPlayerController::drive(bool forward) {
  const std::string& walk = forward ? walkAnimation_ : backWalkAnimation_;
  // A walk already playing is left alone, otherwise its loop would restart with every call.
  if (playing(motionTrackId_) == walk) return;
  // Must come before the tread track is replaced and the direction flag changes, as it reads the
  // old entry with the old direction.
  StoreWalkAnimationTime();
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  tracks.set(motionTrackId_, walk, true);
  engine::TrackEntry& treads =
      tracks.set(walkIdleTrackId_, forward ? walkIdleAnimation_ : backWalkIdleAnimation_, true);
  // No blending, so the treads stand at the restored time at once.
  treads.setMix(0);
  treads.setTime(forward ? currentWalkAnimationTime_ : treads.animation().length() - currentWalkAnimationTime_);
  currentWalkAnimationTrackEntry_ = &treads;
  isCurrentWalkDirectionForward_ = forward;
  audioController_->PlayPlayerSoundIfNotPlaying(soundMotion_);
}

void TankPlayerController::StartIdleAnimation() {
  StoreWalkAnimationTime();
  skeletonAnimation_->tracks().clear(motionTrackId_);
  skeletonAnimation_->tracks().clear(walkIdleTrackId_);
  audioController_->StopPlayerSound(soundMotion_, false);
}

void TankPlayerController::StartWinAnimation() {
  skeletonAnimation_->tracks().set(motionTrackId_, winAnimation_, false);
  skeletonAnimation_->tracks().clear(walkIdleTrackId_);
}

void TankPlayerController::Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) {
  GeneralPlayerControllerBase::Die(enemyAsset, interactableType, enemyPosition);
  // The motor sound is started by drive(), so death has to end it here.
  audioController_->StopPlayerSound(soundMotion_, false);
}

}  // namespace KTV
