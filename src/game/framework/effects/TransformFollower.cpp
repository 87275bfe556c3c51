/*
 * Stores an effect's offset from its target, then reapplies it on each update. The position offset
 * stays in world axes, so a turning target doesn't swing the effect around; without a target, the
 * effect isn't moved.
 */
#include "game/framework/effects/TransformFollower.h"

namespace KTV {

void TransformFollower::Follow(const engine::Object& own, engine::Object& target) {
  target_ = &target;
  positionOffset_ = own.worldPosition() - target.worldPosition();
  rotationOffset_ = own.worldRotation() * target.worldRotation().inverse();
}

void TransformFollower::ClearIf(const engine::Object& target) {
  if (target_.get() == &target) Clear();
}

void TransformFollower::Update(engine::Object& own) const {
  const engine::Object* target = target_.get();
  if (!target) return;
  own.setWorldPosition(target->worldPosition() + positionOffset_);
  own.setWorldRotation(target->worldRotation() * rotationOffset_);
}

}  // namespace KTV
