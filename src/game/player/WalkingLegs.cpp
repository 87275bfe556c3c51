/*
 * Picks leg animations by which foot is in front, so that a stand or walk begins from the pose the
 * legs are in. Walking in either direction goes through walk(), which compares the track's current
 * animation with the wanted one. Footstep events and Stand share the particle emitter and the
 * sound, so Initialize has to run before them.
 */
#include "game/player/WalkingLegs.h"

#include "base/Random.h"
#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/AudioController.h"
#include "game/player/ManualParticleEmitter.h"

namespace KTV {

void describe(engine::Type<WalkingLegs>& type) {
  using T = WalkingLegs;
  type.field("idleAnimationN", &T::idleAnimationN_).required();
  type.field("idleAnimationB", &T::idleAnimationB_).required();
  type.field("walkAnimationN", &T::walkAnimationN_).required();
  type.field("walkAnimationB", &T::walkAnimationB_).required();
  type.field("backWalkAnimationN", &T::backWalkAnimationN_).required();
  type.field("backWalkAnimationB", &T::backWalkAnimationB_).required();
  type.field("ikLegNear", &T::ikLegNear_).required();
  type.field("ikLegBack", &T::ikLegBack_).required();
  type.field("onFootstepNearEventKey", &T::onFootstepNearEventKey_);
  type.field("onFootstepBackEventKey", &T::onFootstepBackEventKey_);
  type.field("minFootstepsEmissionCount", &T::minFootstepsEmissionCount_);
  type.field("maxFootstepsEmissionCount", &T::maxFootstepsEmissionCount_);
  type.field("footstepManualParticleEmitter", &T::footstepManualParticleEmitter_).required();
  type.field("footstepNearPosition", &T::footstepNearPosition_).required();
  type.field("footstepBackPosition", &T::footstepBackPosition_).required();
  type.field("footstepSound", &T::footstepSound_);
}

void WalkingLegs::Initialize(AudioController& audioController) {
  audioController_ = &audioController;
  footstepManualParticleEmitter_->Initialize();
}

bool WalkingLegs::IsNearLegAhead(const engine::Skeleton& figure) const {
  // A flipped figure looks left, so right and ahead trade places. With the near leg at x 3 and the
  // back leg at x 1, the near leg is ahead when not flipped and behind when flipped.
  const bool isNearLegRight = ikLegNear_->worldPosition().x > ikLegBack_->worldPosition().x;
  return isNearLegRight != figure.isFlipped();
}

const std::string& WalkingLegs::Variant(const engine::Skeleton& figure, const std::string& near,
                                        const std::string& back) const {
  return IsNearLegAhead(figure) ? near : back;
}

void WalkingLegs::Stand(engine::Skeleton& figure, int track) {
  figure.tracks().set(track, Variant(figure, idleAnimationN_, idleAnimationB_), true);
  // Both feet settle at once, so each gives half the dust, and one sound serves for both.
  EmitFootstepParticles(*footstepNearPosition_, true);
  EmitFootstepParticles(*footstepBackPosition_, true);
  audioController_->PlayPlayerSound(footstepSound_);
}

void WalkingLegs::WalkForward(engine::Skeleton& figure, int track) {
  walk(figure, track, walkAnimationN_, walkAnimationB_, backWalkAnimationN_, backWalkAnimationB_);
}
void WalkingLegs::WalkBackward(engine::Skeleton& figure, int track) {
  walk(figure, track, backWalkAnimationN_, backWalkAnimationB_, walkAnimationN_, walkAnimationB_);
}

void WalkingLegs::walk(engine::Skeleton& figure, int track, const std::string& near, const std::string& back,
                       const std::string& otherNear, const std::string& otherBack) {
  const engine::TrackEntry* current = figure.tracks().current(track);
  // Copied, because it is still compared after set() has put another entry on the track.
  const std::string playing = current ? current->name() : "";
  // Either variant counts as the same walk. The feet change places at every step, so checking only
  // the fitting one would restart the walk in mid-stride.
  if (playing == near || playing == back) return;
  const bool isFacingRight = !figure.isFlipped();
  engine::TrackEntry& walk = figure.tracks().set(track, Variant(figure, near, back), true);
  // He has turned round on the spot and his feet go on as they went: there is nothing to blend.
  const bool hasTurned = isFacingRight != isFacingRightDuringCurrentWalkAnimation_;
  // Example: he walks forward to the right, then turns to face left and still moves right. The
  // backward walk replaces the forward one and the facing has changed, so it starts without a
  // blend. Reversing without a turn keeps the usual blend.
  if (hasTurned && (playing == otherNear || playing == otherBack)) walk.setMix(0);
  // Updated only when a walk starts, so it tells how he faced then, not how he faced in the last
  // frame.
  isFacingRightDuringCurrentWalkAnimation_ = isFacingRight;
}

void WalkingLegs::OnAnimationEvent(const std::string& event) {
  const bool isNear = event == onFootstepNearEventKey_;
  // Events other than the two footsteps are ignored.
  if (!isNear && event != onFootstepBackEventKey_) return;
  EmitFootstepParticles(isNear ? *footstepNearPosition_ : *footstepBackPosition_, false);
  audioController_->PlayPlayerSound(footstepSound_);
}

void WalkingLegs::EmitFootstepParticles(const engine::Object& position, bool useHalfEmission) {
  const int count = base::sharedRandom().range(minFootstepsEmissionCount_, maxFootstepsEmissionCount_ + 1);
  // Halving drops the remainder: a count of 5 emits 2, and a count of 1 emits none.
  footstepManualParticleEmitter_->Emit(useHalfEmission ? count / 2 : count, position.worldPosition().xy());
}

}  // namespace KTV
