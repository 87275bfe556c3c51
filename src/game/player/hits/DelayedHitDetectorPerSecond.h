#pragma once

#include <deque>

#include "engine/tween/Tween.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"

namespace KTV {

// Where a detector was at a moment of game time.
struct HitDetectorPositionInfo {
  HitDetectorPositionInfo(engine::Vec2 position, engine::Quat rotation, engine::Vec3 localScale);
  engine::Vec3 Position;
  engine::Quat Rotation;
  engine::Vec3 LocalScale;
  double GameTime;
};

class IDelayedHitDetectorOwner {
 public:
  virtual ~IDelayedHitDetectorOwner() = default;
  virtual void OnDelayedHitDetectorDespawned() = 0;
};

// Repeats the way of another detector a little later: the tail of a flame that is waved about. Both share the damage.
class DelayedHitDetectorPerSecond : public MeleeHitDetectorPerSecond {
 public:
  void Initialize(IDelayedHitDetectorOwner& owner, float weakSpotDamageMultiplier, float knockback);
  void SaveTargetPosition(const HitDetectorPositionInfo& info);
  void StopAndDespawn() override;
  void StopAndDespawnDelayed();  // when it has finished the way
  float GetDamage(const engine::Object* owner) const override;
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<DelayedHitDetectorPerSecond>& type);
  void followNext();
  float followDuration_ = 1;
  base::Ref<IDelayedHitDetectorOwner> owner_;
  std::deque<HitDetectorPositionInfo> targetPositionInfos_;
  engine::Tween followTargetPositionTweener_;
};

}  // namespace KTV
