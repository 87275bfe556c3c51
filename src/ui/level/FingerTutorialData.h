#pragma once

#include <set>

#include "engine/core/Asset.h"
#include "engine/core/Content.h"

namespace KTV {

class FingerTutorial;

// Which controls the drawn hand shows. A hint stays wanted while others hide it for a moment: while the player touches
// the control himself, or plays without touching.
class FingerTutorialData : public engine::Asset {
 public:
  enum class TutorialHelperPart {  // in the order in which they are shown
    TH_PART_MOVE = 0,
    TH_PART_AIM,
    TH_PART_TAP_SHOOT,
    TH_PART_GEAR,
    TH_PART_JUMP,
    TH_PART_TAP_SHOOT_RAPIDLY,
  };

  void Initalize(FingerTutorial* fingerTutorial);  // of the HUD
  void StartTutorialHelper(TutorialHelperPart part);
  void StopTutorialHelper(TutorialHelperPart part);
  bool IsStarted(TutorialHelperPart part) const { return started_.count(part) > 0; }
  void AutoStartHelpersIfNeeded();  // the first wanted one
  void StopAllHelpers();

  // These leave the hints wanted.
  void StopGearAnimationHelpers();
  void VisuallyStopGearHelpers() { StopGearAnimationHelpers(); }
  void VisuallyStopFireHelpers();
  void VisuallStopMoveHelpers();
  void StopTapRapidlyHelperAnimation();

  void StartMoveHelperAnimation();
  void StartAimHelperAnimation();
  void StartTapShootHelperAnimation();
  void StartTapRapidlyHelperAnimation();
  void StartGearShootHelperAnimation();
  void StartJumpHelperAnimation();

 private:
  void show(TutorialHelperPart part);
  std::set<TutorialHelperPart> started_;
  base::Ref<FingerTutorial> fingerTutorial_;  // none before the HUD has started
};
void describe(engine::Enum<FingerTutorialData::TutorialHelperPart>& names);

}  // namespace KTV
