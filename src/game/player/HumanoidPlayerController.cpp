/*
 * Chooses the body animations of a two-legged character and plays them on motionTrackId_.
 * WalkingLegs handles standing and walking and knows which leg is ahead, which also decides the
 * variant of the win animation. One deadline, trooperIdleAnimationStartTime_, is shared by the
 * rest: input, damage and a return to standing push it back, and StartIdleAnimation plays the
 * trooper idle once it has passed.
 */
#include "game/player/HumanoidPlayerController.h"

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<HumanoidPlayerController>& type) {
  using T = HumanoidPlayerController;
  type.base<GeneralPlayerControllerBase>();
  type.part(&T::legs_);
  type.field("winAnimationN", &T::winAnimationN_).required();
  type.field("winAnimationB", &T::winAnimationB_).required();
  type.field("turnRightN", &T::turnRightN_).required();
  type.field("turnRightB", &T::turnRightB_).required();
  type.field("trooperIdleAnimation", &T::trooperIdleAnimation_).required();
}
static engine::Registered<HumanoidPlayerController> registered;

void HumanoidPlayerController::onCreate() {
  GeneralPlayerControllerBase::onCreate();
  // audioController_ is dereferenced here, so it must be set by the time the base's onCreate has
  // returned.
  legs_.Initialize(*audioController_);
}

void HumanoidPlayerController::putOffTrooperIdle() {
  // Counts from now, not from the old deadline: called at game time 20, it sets 26, however often
  // it was called before.
  trooperIdleAnimationStartTime_ = TimeController::GameTime() + TROOPER_IDLE_ANIMATION_START_DELAY;
}

void HumanoidPlayerController::StartIdleAnimation() {
  if (PlayerStats::Instance()->InputInformation().HasAnyInput()) putOffTrooperIdle();
  const bool isBored = TimeController::GameTime() >= trooperIdleAnimationStartTime_;
  const std::string& now = playing(motionTrackId_);
  // Leaves a running trooper idle alone instead of starting it over at each call. Input moves the
  // deadline, isBored turns false, and the checks below decide what plays next.
  if (now == trooperIdleAnimation_ && isBored) return;
  if (!legs_.IsIdle(now)) {
    // Time spent walking doesn't count as waiting: the six seconds begin when he comes to a stand.
    putOffTrooperIdle();
    legs_.Stand(*skeletonAnimation_, motionTrackId_);
  } else if (isBored) {
    skeletonAnimation_->tracks().set(motionTrackId_, trooperIdleAnimation_, true);
  }
}

void HumanoidPlayerController::StartWalkForwardAnimation() { legs_.WalkForward(*skeletonAnimation_, motionTrackId_); }
void HumanoidPlayerController::StartWalkBackwardAnimation() { legs_.WalkBackward(*skeletonAnimation_, motionTrackId_); }

// He leaves to the right. A turn brings the other leg ahead.
void HumanoidPlayerController::StartWinAnimation() {
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  if (IsFacingInDirection(CharacterFaceDirection::Right)) {
    tracks.set(motionTrackId_, legs_.Variant(*skeletonAnimation_, winAnimationN_, winAnimationB_), false);
    return;
  }
  // The turn swaps the legs, so the win animation after it takes the opposite variant. With the
  // near leg ahead, isNearLegRight is false, and turnRightB_ is followed by winAnimationN_;
  // otherwise turnRightN_ is followed by winAnimationB_. Change both choices together, or the legs
  // jump where the two animations meet.
  const bool isNearLegRight = !legs_.IsNearLegAhead(*skeletonAnimation_);
  tracks.set(motionTrackId_, isNearLegRight ? turnRightN_ : turnRightB_, false);
  tracks.queue(motionTrackId_, isNearLegRight ? winAnimationB_ : winAnimationN_, false);
}

void HumanoidPlayerController::ReduceHealth(float damage) {
  GeneralPlayerControllerBase::ReduceHealth(damage);
  // Being hurt counts as something happening, so the wait for the trooper idle starts anew.
  putOffTrooperIdle();
}

void HumanoidPlayerController::OnSkeletonAnimationCustomEvent(engine::TrackEntry& entry, const std::string& event) {
  GeneralPlayerControllerBase::OnSkeletonAnimationCustomEvent(entry, event);
  legs_.OnAnimationEvent(event);
}

}  // namespace KTV
