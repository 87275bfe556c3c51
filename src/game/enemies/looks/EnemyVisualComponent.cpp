/*
 * Drives the skeleton of an enemy: its tracks, its motion bone, the side it faces and its
 * dissolving. onCreate links the tracks to the enemy controller, and Initialize then brings the
 * figure to a fresh state for each life. The set of motion tracks connects the rest: playing,
 * cancelling and clearing keep it up to date, and offsets and rotations of the motion bone are
 * applied only while it isn't empty. Requests for slowing, offset and rotation are kept by
 * requester, so that when one ends the next smallest takes over.
 */
#include "game/enemies/looks/EnemyVisualComponent.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/skeleton/BoneFollower.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/looks/EnemyInteractableAnimations.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/levels/SceneEnvironment.h"

namespace KTV {

// The lists of names are left out, since onCreate fills them from the followers.
void describe(engine::Type<BoneFollowerSwapper>& type) {
  type.field("leftBoneFollowers", &BoneFollowerSwapper::leftBoneFollowers);
  type.field("rightBoneFollowers", &BoneFollowerSwapper::rightBoneFollowers);
}
void describe(engine::Type<EnemyVisualComponent>& type) {
  using T = EnemyVisualComponent;
  type.field("enemyController", &T::enemyController_).fromOwnObject();
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromChildren().required();
  // May be missing; PlayAnimation then leaves out the root motion.
  type.field("skeletonRootMotion", &T::skeletonRootMotion_).fromChildren();
  type.field("dissolver", &T::dissolver_).fromChildren().required();
  type.field("intrinsicFaceDirection", &T::intrinsicFaceDirection_);
  type.field("motionBoneKey", &T::motionBoneKey_);
  type.field("boneFollowerSwapper", &T::boneFollowerSwapper_);
  type.field("flipPivot", &T::flipPivot_);
  type.field("knockbackCoefX", &T::knockbackCoefX_);
  type.field("knockbackCoefY", &T::knockbackCoefY_);
  type.field("isDissolveReversed", &T::isDissolveReversed_);
}
static engine::Registered<EnemyVisualComponent> registered;

// Seconds for a change of offset or rotation, however large it is.
constexpr float MOTION_BONE_DURATION = 0.5f;

// Each requester has one value at most: asking again replaces the old one.
void EnemyVisualComponent::Requests::set(const base::Referable& who, float value) {
  for (auto& [by, old] : values_) {
    if (by == &who) {
      old = value;
      return;
    }
  }
  values_.emplace_back(&who, value);
}

void EnemyVisualComponent::Requests::remove(const base::Referable& who) {
  // Entries whose requester no longer exists go as well, whoever is being removed. Until such a
  // call they still count in smallest.
  std::erase_if(values_, [&](const auto& each) { return !each.first || each.first == &who; });
}

// The fallback counts only when there are no requests and isn't compared with them: a single
// request of 2 with a fallback of 0 gives 2.
float EnemyVisualComponent::Requests::smallest(float otherwise) const {
  if (values_.empty()) return otherwise;
  return std::min_element(values_.begin(), values_.end(), [](auto& a, auto& b) { return a.second < b.second; })->second;
}

// The bone names must be read before the first turn, because SetFlipX gives the followers each
// other's bones and relies on these names to find the way back.
void EnemyVisualComponent::onCreate() {
  for (const engine::BoneFollower* each : boneFollowerSwapper_.leftBoneFollowers) {
    boneFollowerSwapper_.leftBoneNames.push_back(each->bone());
  }
  for (const engine::BoneFollower* each : boneFollowerSwapper_.rightBoneFollowers) {
    boneFollowerSwapper_.rightBoneNames.push_back(each->bone());
  }
  // Without a key the bone stays unset, and moveMotionBone then only notes its target.
  if (!motionBoneKey_.empty()) motionBone_ = skeletonAnimation_->bone(motionBoneKey_);
  if (!enemyController_) return;
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  tracks.start.add(base::method<&EnemyController::OnAnimationStart>(enemyController_));
  tracks.event.add(base::method<&EnemyController::OnAnimationEvent>(enemyController_));
  tracks.complete.add(base::method<&EnemyController::OnAnimationComplete>(enemyController_));
  tracks.end.add(base::method<&EnemyController::OnAnimationEnd>(enemyController_));
}

// The motion bone may stop halfway here; Initialize puts it back to 0.
void EnemyVisualComponent::onDisable() {
  knockbackSlowTimeTweener_.kill();
  knockbackResumeTimeTweener_.kill();
  offsetTweener_.kill();
  rotationTweener_.kill();
  knockbackTweener_.kill();  // or its next life would slide on
}

void EnemyVisualComponent::onLateFrame() { hasInstantKnockbackThisFrame_ = false; }

void EnemyVisualComponent::Initialize(EnemyVisualConfiguration* visualConfiguration) {
  defaultTimeScale_ = 1;
  if (visualConfiguration) {
    PlayablesHelper::KTV_SetSkin(*skeletonAnimation_, visualConfiguration->GetSkin());
    defaultTimeScale_ = visualConfiguration->TimeScale();
    skeletonAnimation_->tracks().setTimeScale(defaultTimeScale_);
  }
  // Nothing of an earlier animation may stay, neither on the tracks nor in the pose.
  skeletonAnimation_->tracks().clear();
  skeletonAnimation_->resetPose();
  dissolver_->Initialize();
  applyKnockbackOnY_ = true;
  motionTrackIds_.clear();
  timeScales_.clear();
  boneOffsets_.clear();
  boneRotations_.clear();
  currentPerTrackTimeScale_ = 1;
  // The remembered targets and the bone itself are reset together and at once. If only the bone
  // were, moveMotionBone could take an old target for the current one and skip a needed move.
  motionBoneOffset_ = motionBoneRotation_ = 0;
  motionBone_.setY(0);
  motionBone_.setAngle(0);
}

// Animations

engine::TrackEntry* EnemyVisualComponent::PlayAnimation(const EnemyAnimationData& animationData) {
  TrackEntry* last = nullptr;
  for (const EnemyAnimationDataSequence& each : animationData.AnimationSequence()) {
    // All steps of the sequence go to the same track, each with its own blend mode, so the later
    // ones decide by their mode whether they queue up or replace what came before.
    last = PlayAnimation(each.BlendMode(), animationData.Track(), each.Name(), animationData.IsMotionAnimation(),
                         animationData.RootMotionCoefVector(), animationData.SkipIfAlreadyPlaying());
  }
  return last;
}

engine::TrackEntry* EnemyVisualComponent::PlayAnimation(EnemyAnimatonBlendMode blendMode, int trackId,
                                                        const std::string& animationName, bool isMotionAnimation,
                                                        Vec2 rootMotionCoef, bool skipIfAlreadyPlaying) {
  engine::Skeleton& skeleton = *skeletonAnimation_;
  // Looks only at what plays now, not at what is queued. The running entry is returned as it is:
  // its loop, root motion, time scale and place among the motion tracks don't change.
  if (skipIfAlreadyPlaying) {
    TrackEntry* current = skeleton.tracks().current(trackId);
    if (current && current->name() == animationName) return current;
  }
  TrackEntry* entry = nullptr;
  // The mode must be one of these cases, as entry is used below without a check. Modes that share
  // a case differ only in whether the animation loops.
  switch (blendMode) {
    case EnemyAnimatonBlendMode::SetThenEmpty:
      entry = &PlayablesHelper::KTV_SetAnimationThenEmpty(skeleton, trackId, animationName);
      break;
    case EnemyAnimatonBlendMode::SetThenHold:
    case EnemyAnimatonBlendMode::SetLoop:
      entry = &PlayablesHelper::KTV_SetAnimation(skeleton, trackId, animationName,
                                                 blendMode == EnemyAnimatonBlendMode::SetLoop);
      break;
    case EnemyAnimatonBlendMode::Add:
    case EnemyAnimatonBlendMode::AddLoop:
      entry = &PlayablesHelper::KTV_AddAnimation(skeleton, trackId, animationName,
                                                 blendMode == EnemyAnimatonBlendMode::AddLoop);
      break;
    case EnemyAnimatonBlendMode::SetEmptyThenAnimationThenHold:
    case EnemyAnimatonBlendMode::SetEmptyThenAnimationLoop:
      entry = &PlayablesHelper::KTV_SetEmptyThenAnimation(
          skeleton, trackId, animationName, blendMode == EnemyAnimatonBlendMode::SetEmptyThenAnimationLoop);
      break;
  }
  // A clearly negative coefficient on either axis means that the multiplier of the track stays as
  // it was. The limit lies a little below 0 so that 0 itself still gets through and is set.
  if (skeletonRootMotion_ && rootMotionCoef.x > -0.1f && rootMotionCoef.y > -0.1f) {
    skeletonRootMotion_->setMultiplier(trackId, rootMotionCoef);
  }
  // Must be read before the set changes. The comparison further down then holds only when the
  // enemy starts or stops moving: a second motion track beside the first changes nothing.
  const bool stoodStill = motionTrackIds_.empty();
  if (isMotionAnimation) {
    motionTrackIds_.insert(trackId);
  } else {
    motionTrackIds_.erase(trackId);
  }
  // A new entry has to take on the slowing in force, since updateTimeScale reaches only entries
  // that are current when a request changes.
  entry->setTimeScale(currentPerTrackTimeScale_);
  if (stoodStill != motionTrackIds_.empty()) followMotionRequests();
  return entry;
}

// Gives false when there are no animations, none for this part, or one with an empty sequence.
bool EnemyVisualComponent::PlayHitAnimation(const EnemyBodyPart& enemyBodyPart) {
  const EnemyInteractableAnimations* animations = enemyController_->InteractableAnimations();
  const EnemyAnimationData* animation =
      animations ? animations->GetHitAnimation(enemyBodyPart.InteractableType()) : nullptr;
  return animation && PlayAnimation(*animation);
}

void EnemyVisualComponent::forgetMotionTrack(int trackId) {
  // Erasing gives 0 for a track that wasn't in the set, so the bone is brought back only when the
  // last motion track goes.
  if (motionTrackIds_.erase(trackId) && motionTrackIds_.empty()) followMotionRequests();
}

void EnemyVisualComponent::forgetMotionTracks() {
  motionTrackIds_.clear();
  followMotionRequests();
}

void EnemyVisualComponent::CancelTrack(int trackId, bool useDefaultMix, float mixDuration) {
  forgetMotionTrack(trackId);
  PlayablesHelper::KTV_CancelTrack(*skeletonAnimation_, trackId, useDefaultMix, mixDuration);
}

void EnemyVisualComponent::CancelAllTracksButOne(int excludeTrack, bool useDefaultMix, float mixDuration) {
  // If the track that stays moves the enemy, he goes on moving and the bone keeps its offset and
  // rotation. Otherwise no motion track is left and both return to 0.
  if (motionTrackIds_.contains(excludeTrack)) {
    motionTrackIds_ = {excludeTrack};
  } else {
    forgetMotionTracks();
  }
  PlayablesHelper::KTV_CancelAllTracksButOne(*skeletonAnimation_, excludeTrack, useDefaultMix, mixDuration);
}

void EnemyVisualComponent::CancelAllTracks() {
  forgetMotionTracks();
  PlayablesHelper::KTV_CancelAllTracks(*skeletonAnimation_);
}

// Clears the track directly, with no mix as in CancelTrack.
void EnemyVisualComponent::ClearTrack(int trackId) {
  forgetMotionTrack(trackId);
  skeletonAnimation_->tracks().clear(trackId);
}

void EnemyVisualComponent::ClearTracks() {
  forgetMotionTracks();
  skeletonAnimation_->tracks().clear();
}

void EnemyVisualComponent::SetTrackTimeScale(int trackId, float timeScale) {
  // Tracks that don't exist are ignored, and the overload below ignores those on which nothing
  // plays.
  if (trackId >= 0 && trackId < skeletonAnimation_->tracks().count()) {
    SetTrackTimeScale(skeletonAnimation_->tracks().current(trackId), timeScale);
  }
}

void EnemyVisualComponent::SetTrackTimeScale(TrackEntry* trackEntry, float timeScale) {
  if (trackEntry) trackEntry->setTimeScale(timeScale);
}

// What lasting hits do

void EnemyVisualComponent::RegisterPerTrackTimeScale(const base::Referable& go, float timeScale) {
  timeScales_.set(go, timeScale);
  updateTimeScale();
}

void EnemyVisualComponent::DeregisterPerTrackTimeScale(const base::Referable& go) {
  timeScales_.remove(go);
  updateTimeScale();
}

// Requests can slow but not speed up: 0.5 and 1.5 give 0.5, while 1.5 alone gives 1.
float EnemyVisualComponent::GetPerTrackTimeScale() const { return std::min(timeScales_.smallest(1), 1.0f); }

// Keeps the value for animations still to come and gives it to those playing now, which overwrites
// whatever SetTrackTimeScale had set on them.
void EnemyVisualComponent::updateTimeScale() {
  currentPerTrackTimeScale_ = GetPerTrackTimeScale();
  for (int track = 0; track < skeletonAnimation_->tracks().count(); ++track) {
    SetTrackTimeScale(track, currentPerTrackTimeScale_);
  }
}

void EnemyVisualComponent::RegisterMotionBoneOffset(const base::Referable& go, float offset) {
  boneOffsets_.set(go, offset);
  // While the enemy stands still the request is only stored; followMotionRequests applies it once
  // he moves.
  if (!motionTrackIds_.empty()) ApplyMotionBoneOffset(GetMotionBoneOffset());
}

void EnemyVisualComponent::DeregisterMotionBoneOffset(const base::Referable& go) {
  boneOffsets_.remove(go);
  if (!motionTrackIds_.empty()) ApplyMotionBoneOffset(GetMotionBoneOffset());
}

// The smallest counts with its sign: 3 and -1 give -1, and no request gives 0.
float EnemyVisualComponent::GetMotionBoneOffset() const { return boneOffsets_.smallest(0); }

void EnemyVisualComponent::ApplyMotionBoneOffset(float offset) {
  moveMotionBone(motionBoneOffset_, offsetTweener_, offset, false);
}

void EnemyVisualComponent::RegisterMotionBoneRotation(const base::Referable& go, float rotation) {
  boneRotations_.set(go, rotation);
  if (!motionTrackIds_.empty()) ApplyMotionBoneRotation(GetMotionBoneRotation());
}

void EnemyVisualComponent::DeregisterMotionBoneRotation(const base::Referable& go) {
  boneRotations_.remove(go);
  if (!motionTrackIds_.empty()) ApplyMotionBoneRotation(GetMotionBoneRotation());
}

float EnemyVisualComponent::GetMotionBoneRotation() const { return boneRotations_.smallest(0); }

void EnemyVisualComponent::ApplyMotionBoneRotation(float rotation) {
  moveMotionBone(motionBoneRotation_, rotationTweener_, rotation, true);
}

// They count only while the enemy moves.
void EnemyVisualComponent::followMotionRequests() {
  // Standing still sends the bone to 0 but keeps the requests, so they work again with the next
  // motion track.
  const bool moves = !motionTrackIds_.empty();
  ApplyMotionBoneOffset(moves ? GetMotionBoneOffset() : 0);
  ApplyMotionBoneRotation(moves ? GetMotionBoneRotation() : 0);
}

void EnemyVisualComponent::moveMotionBone(float& target, engine::Tween& tweener, float to, bool isRotation) {
  // Compares with the last target, not with where the bone is, so asking again for the same value
  // doesn't restart a tween under way.
  if (target == to) return;
  target = to;
  if (!motionBone_) return;
  tweener.kill();
  // Starts from the present state of the bone, so a change halfway causes no jump. Offset and
  // rotation have separate tweens and can run side by side.
  tweener = engine::tween<float>(
                *this, [this, isRotation] { return isRotation ? motionBone_.angle() : motionBone_.position().y; },
                [this, isRotation](float value) { isRotation ? motionBone_.setAngle(value) : motionBone_.setY(value); },
                to, MOTION_BONE_DURATION)
                .ease(engine::Ease::OutSine);
}

// Turning

void EnemyVisualComponent::SetFlipX(bool flip) {
  if (FlipX() == flip) return;
  skeletonAnimation_->setFlipped(flip);
  // Comes after the turn, so that FlipX() already gives the new side.
  if (enemyController_) enemyController_->RepositionLightsAccordingToFlip();
  if (!flipPivot_) return;
  flipPivot_->setScale({flip ? -1.0f : 1.0f, 1, 1});
  BoneFollowerSwapper& swapper = boneFollowerSwapper_;
  // Followers without a partner keep their bones: three on the left and two on the right make two
  // pairs.
  const size_t pairs = std::min(swapper.leftBoneFollowers.size(), swapper.rightBoneFollowers.size());
  for (size_t i = 0; i < pairs; ++i) {
    // Chosen from the names as first read, not from the current bones, so any number of turns
    // can't mix them up.
    swapper.leftBoneFollowers[i]->setBone(flip ? swapper.rightBoneNames[i] : swapper.leftBoneNames[i]);
    swapper.rightBoneFollowers[i]->setBone(flip ? swapper.leftBoneNames[i] : swapper.rightBoneNames[i]);
  }
}

void EnemyVisualComponent::LookAt(Vec3 point) { SetFlipX(Utils::LookAt(object(), intrinsicFaceDirection_, point)); }

engine::Vec3 EnemyVisualComponent::GetForwardVector() const {
  // A turn reverses the side the figure was drawn for, and hanging upside down reverses it again.
  // Drawn facing right and flipped, it looks to -1 when upright and to 1 when upside down.
  const bool facesRight = (intrinsicFaceDirection_ == CharacterFaceDirection::Right) != FlipX();
  return {facesRight != Utils::IsUpsideDown(object()) ? 1.0f : -1.0f, 0};
}

engine::Vec2 EnemyVisualComponent::WorldCenter() const { return skeletonAnimation_->bounds().centre(); }

float EnemyVisualComponent::Dissolve(DissolveSpeed speedType) {
  // Being upside down and isDissolveReversed_ cancel each other out: the direction is reversed
  // only if exactly one of them holds.
  return dissolver_->Dissolve(speedType, Utils::IsUpsideDown(object()) != isDissolveReversed_, object().scale().x);
}

}  // namespace KTV
