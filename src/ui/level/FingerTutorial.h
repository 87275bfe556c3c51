/*
 * Offers one pair of calls, Start and Stop, for all hints, with named shortcuts for each part.
 * Every part has its own hand, so several can be visible at once and stopping one leaves the
 * others alone. Whether a hint is still wanted is recorded in FingerTutorialData, not here; this
 * class only shows and hides.
 */
#pragma once

#include <map>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "ui/level/FingerTutorialData.h"

namespace KTV {

class TutorialFingerAnimation;

// Shows the hands over the controls of the HUD, one for each kind of hint.
class FingerTutorial : public engine::Component {
 public:
  using Part = FingerTutorialData::TutorialHelperPart;
  // Does nothing for the gear part when the player carries no gear.
  void Start(Part part);
  void Stop(Part part);

  void StartMoveHelperAnimation() { Start(Part::TH_PART_MOVE); }
  void StartFireHelperAnimation() { Start(Part::TH_PART_TAP_SHOOT); }
  void StartFireRapidlyHelperAnimation() { Start(Part::TH_PART_TAP_SHOOT_RAPIDLY); }
  void StartAimHelperAnimation() { Start(Part::TH_PART_AIM); }
  void StartGearHelperAnimation() { Start(Part::TH_PART_GEAR); }  // once the gear is ready
  void StartJumpHelperAnimation() { Start(Part::TH_PART_JUMP); }
  void StopMoveHelperAnimation() { Stop(Part::TH_PART_MOVE); }
  void StopFireHelperAnimation() { Stop(Part::TH_PART_TAP_SHOOT); }
  void StopFireRapidlyHelperAnimation() { Stop(Part::TH_PART_TAP_SHOOT_RAPIDLY); }
  void StopAimHelperAnimation() { Stop(Part::TH_PART_AIM); }
  void StopGearHelperAnimation() { Stop(Part::TH_PART_GEAR); }
  void StopJumpHelperAnimation() { Stop(Part::TH_PART_JUMP); }
  void StopAllMoveAnimations() { StopMoveHelperAnimation(); }
  void StopAllFireAnimations();

 private:
  friend void describe(engine::Type<FingerTutorial>& type);
  void play(Part part);
  engine::Routine checkGear();
  engine::Only<UIInstancePermanent> uiInstancePermanent_;
  // Asked by checkGear, after each wait, whether the gear hint is still wanted.
  engine::Only<FingerTutorialData> fingerData_;
  TutorialFingerAnimation* spawnFingerAnimator_ = nullptr;
  engine::Only<UIMessageControllerAccess> messageControllerAccess_;
  std::map<Part, TutorialFingerAnimation*> animators_;  // made on first use
  // The one wait for the gear; Stop ends it, and Start does so before beginning another.
  engine::RoutineHandle gearCheck_;
};

}  // namespace KTV
