/*
 * Moves an object by the travel that a skeleton's tracks report. onEnable() registers this
 * component with the skeleton, whose advance() then calls move() once the tracks have moved on.
 */
#include "engine/skeleton/RootMotion.h"

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"

namespace engine {

void describe(Type<RootMotion>& type) { type.field("skeleton", &RootMotion::skeleton_).fromChildren(); }
static Registered<RootMotion> registered;

Vec2 RootMotion::multiplier(int track) const {
  // A negative track becomes a huge number here, fails the range check and reads as {1, 1}.
  const auto number = static_cast<size_t>(track);
  return number < multipliers_.size() ? multipliers_[number] : Vec2{1, 1};
}

void RootMotion::setMultiplier(int track, Vec2 multiplier) {
  const auto number = static_cast<size_t>(track);
  if (track < 0) return;
  if (number >= multipliers_.size()) multipliers_.resize(number + 1, {1, 1});
  multipliers_[number] = multiplier;
}

void RootMotion::move() {
  if (!skeleton_) return;
  Tracks& tracks = skeleton_->tracks();
  Vec2 travelled;
  for (int track = 0; track < tracks.count(); ++track) travelled += tracks.travelled(track) * multiplier(track);
  delta_ = {};
  if (travelled == Vec2{}) return;
  // The figure's axes decide the direction: for a flipped, unturned figure of size 1 in the world,
  // a travel of (2, 0) becomes (-2, 0).
  delta_ = skeleton_->figurePlace().turn(Vec3(travelled)).xy();
  object().setWorldPosition(object().worldPosition() + Vec3(delta_));
}

void RootMotion::onCreate() {
  if (!skeleton_) skeleton_ = object().getInChildren<Skeleton>();
}

void RootMotion::onEnable() {
  if (skeleton_) skeleton_->mover_ = this;
}

void RootMotion::onDisable() {
  delta_ = {};
  // Another RootMotion may have registered since; its entry must stay.
  if (skeleton_ && skeleton_->mover_ == this) skeleton_->mover_ = nullptr;
}

}  // namespace engine
