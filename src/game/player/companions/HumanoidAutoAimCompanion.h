#pragma once

#include "game/framework/helpers/Utils.h"
#include "game/player/WalkingLegs.h"
#include "game/player/companions/AutoAimCompanion.h"

namespace KTV {

// Walks after the player, forward or backward, so that it can keep its eyes on whom it shoots at.
class HumanoidAutoAimCompanion : public AutoAimCompanion {
 public:
  bool IsFacingInDirection(CharacterFaceDirection direction) const;
  void OnSpawn() override;
  void OnDespawn() override;
  void onCreate() override;

 private:
  friend void describe(engine::Type<HumanoidAutoAimCompanion>& type);
  void UpdateAimTarget() override;
  void OnAimTargetLeadPositionAquired(Vec2 aimBonePosition, Vec2 aimTargetLeadPosition) override;
  void Move();
  void StartMoveIdleAnimation();
  bool SetFacingDirection(bool isFacingRight);  // whether it had to turn
  void OnSkeletonAnimationCustomEvent(engine::TrackEntry& entry, const std::string& event);
  std::string moving() const;  // the animation that carries it

  int motionTrackId_ = 0;
  float followDistance_ = 6;                   // at which it stops
  float followDistanceStartMovingOffset_ = 1;  // beyond that, before it starts
  WalkingLegs legs_;
};

}  // namespace KTV
