#pragma once

#include "game/player/GeneralPlayerControllerBase.h"
#include "game/player/WalkingLegs.h"

namespace KTV {

// A character on two legs: a soldier, or the mech. Left alone for a while, he finds something to do.
class HumanoidPlayerController : public GeneralPlayerControllerBase {
 public:
  static constexpr float TROOPER_IDLE_ANIMATION_START_DELAY = 6;  // seconds

  bool CancelFlipAbility() const override { return false; }
  const std::string& IdleAnimationName() const { return legs_.IdleAnimationN(); }

  void onCreate() override;

 private:
  friend void describe(engine::Type<HumanoidPlayerController>& type);
  void ReduceHealth(float damage) override;
  void StartIdleAnimation() override;
  void StartWalkForwardAnimation() override;
  void StartWalkBackwardAnimation() override;
  void StartRunAnimation() override { StartWalkForwardAnimation(); }
  void StartWinAnimation() override;
  void OnSkeletonAnimationCustomEvent(engine::TrackEntry& entry, const std::string& event) override;
  void putOffTrooperIdle();

  WalkingLegs legs_;
  std::string winAnimationN_, winAnimationB_;
  std::string turnRightN_, turnRightB_;
  std::string trooperIdleAnimation_;
  double trooperIdleAnimationStartTime_ = 0;  // game time
};

}  // namespace KTV
