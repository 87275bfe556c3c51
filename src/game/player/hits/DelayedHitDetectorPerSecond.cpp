/*
 * Replays the poses of another detector followDuration_ seconds after they were taken.
 * SaveTargetPosition() queues each pose with its game time, and followNext() works through the
 * queue with one tween at a time. OnDespawn() drops the tween and the queue, so a pooled detector
 * doesn't start its next life with old poses. The owner hears of the end from StopAndDespawn(),
 * but not from the timer of StopAndDespawnDelayed(), which calls the base directly.
 */
#include "game/player/hits/DelayedHitDetectorPerSecond.h"

#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<DelayedHitDetectorPerSecond>& type) {
  type.base<MeleeHitDetectorPerSecond>();
  type.field("followDuration", &DelayedHitDetectorPerSecond::followDuration_);
}
static engine::Registered<DelayedHitDetectorPerSecond> registered;

// The time is taken here, so a pose has to be built at the moment that it describes.
HitDetectorPositionInfo::HitDetectorPositionInfo(engine::Vec2 position, engine::Quat rotation, engine::Vec3 localScale)
    : Position(position), Rotation(rotation), LocalScale(localScale), GameTime(TimeController::GameTime()) {}

void DelayedHitDetectorPerSecond::Initialize(IDelayedHitDetectorOwner& owner, float weakSpotDamageMultiplier,
                                             float knockback) {
  owner_ = &owner;
  weakSpotDamageMultiplier_ = weakSpotDamageMultiplier;
  knockback_ = knockback;
}

void DelayedHitDetectorPerSecond::SaveTargetPosition(const HitDetectorPositionInfo& info) {
  targetPositionInfos_.push_back(info);
  followNext();
}

void DelayedHitDetectorPerSecond::followNext() {
  // While a tween runs, new poses wait in the queue; its completion calls this again.
  while (!followTargetPositionTweener_ && !targetPositionInfos_.empty()) {
    const HitDetectorPositionInfo to = targetPositionInfos_.front();
    targetPositionInfos_.pop_front();
    // A pose taken at 10.0 with a followDuration_ of 1 is due at 11.0. At 10.4 the tween gets 0.6
    // seconds; at 11.2 the rest is -0.2, and the pose is applied at once.
    const auto left = static_cast<float>(to.GameTime + followDuration_ - TimeController::GameTime());
    if (left <= 0) {
      UpdateTransform(to.Position, to.Rotation, to.LocalScale);
      continue;
    }
    const Vec3 from = object().worldPosition();
    const Quat fromRotation = object().worldRotation();
    followTargetPositionTweener_ = engine::tweenValue(0.0f, 1.0f, left, [this, from, fromRotation, to](float t) {
      t = engine::clamp01(t);
      // Position and rotation are blended, but the scale is that of the target from the first
      // step.
      UpdateTransform(engine::lerp(from, to.Position, t), engine::slerp(fromRotation, to.Rotation, t), to.LocalScale);
    });
    followTargetPositionTweener_.owner(*this).onComplete([this] { followNext(); });
  }
}

void DelayedHitDetectorPerSecond::StopAndDespawn() {
  // The owner lets go of its reference before the object returns to the pool.
  if (owner_) owner_->OnDelayedHitDetectorDespawned();
  MeleeHitDetectorPerSecond::StopAndDespawn();
}

// The timer ends with this life of the detector: it may be taken back earlier and handed out again.
void DelayedHitDetectorPerSecond::StopAndDespawnDelayed() {
  engine::callAfter(followDuration_, [this] { MeleeHitDetectorPerSecond::StopAndDespawn(); }).owner(*this);
}

float DelayedHitDetectorPerSecond::GetDamage(const engine::Object* owner) const {
  return MeleeHitDetectorPerSecond::GetDamage(owner) * 0.5f;
}

void DelayedHitDetectorPerSecond::OnDespawn() {
  MeleeHitDetectorPerSecond::OnDespawn();
  followTargetPositionTweener_.kill();
  targetPositionInfos_.clear();
}

}  // namespace KTV
