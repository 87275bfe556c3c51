/*
 * Remembers which hints are wanted and passes them on to the HUD's FingerTutorial, if there is
 * one. Starting and stopping a helper change both the record and the picture; the other calls
 * change only the picture, so AutoStartHelpersIfNeeded can bring a hidden hint back later.
 */
#include "ui/level/FingerTutorialData.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "ui/level/FingerTutorial.h"

namespace KTV {

using Part = FingerTutorialData::TutorialHelperPart;

void describe(engine::Enum<Part>& names) { engine::nameAsInCode(names); }
static engine::Registered<FingerTutorialData> registered;

void FingerTutorialData::Initalize(FingerTutorial* fingerTutorial) {
  fingerTutorial_ = fingerTutorial;
  // A new HUD begins without hints, so start them after this call.
  started_.clear();
}

void FingerTutorialData::StartTutorialHelper(Part part) {
  // Recorded before showing, because the routine that waits for the gear gives up on a hint that
  // is not marked.
  started_.insert(part);
  show(part);
}

void FingerTutorialData::StopTutorialHelper(Part part) {
  started_.erase(part);
  if (fingerTutorial_) fingerTutorial_->Stop(part);
}

void FingerTutorialData::StopAllHelpers() {
  // Walks over a copy, since each stop erases from the set itself.
  for (const Part part : std::set(started_)) StopTutorialHelper(part);
}

void FingerTutorialData::AutoStartHelpersIfNeeded() {
  // This list sets the precedence, not the enum: rapid tapping comes before gear and jump. Only
  // the first match is shown.
  for (const Part part : {Part::TH_PART_MOVE, Part::TH_PART_AIM, Part::TH_PART_TAP_SHOOT,
                          Part::TH_PART_TAP_SHOOT_RAPIDLY, Part::TH_PART_GEAR, Part::TH_PART_JUMP}) {
    if (IsStarted(part)) return show(part);
  }
}

void FingerTutorialData::show(Part part) {
  if (fingerTutorial_) fingerTutorial_->Start(part);
}

void FingerTutorialData::StopGearAnimationHelpers() {
  if (fingerTutorial_) fingerTutorial_->StopGearHelperAnimation();
}
void FingerTutorialData::VisuallyStopFireHelpers() {
  if (fingerTutorial_) fingerTutorial_->StopAllFireAnimations();
}
void FingerTutorialData::VisuallStopMoveHelpers() {
  if (fingerTutorial_) fingerTutorial_->StopMoveHelperAnimation();
}
void FingerTutorialData::StopTapRapidlyHelperAnimation() {
  if (fingerTutorial_) fingerTutorial_->StopFireRapidlyHelperAnimation();
}

void FingerTutorialData::StartMoveHelperAnimation() { show(Part::TH_PART_MOVE); }
void FingerTutorialData::StartAimHelperAnimation() { show(Part::TH_PART_AIM); }
void FingerTutorialData::StartTapShootHelperAnimation() { show(Part::TH_PART_TAP_SHOOT); }
void FingerTutorialData::StartTapRapidlyHelperAnimation() { show(Part::TH_PART_TAP_SHOOT_RAPIDLY); }
// While the gear cools down, the hand follows only if the hint was also marked as wanted.
void FingerTutorialData::StartGearShootHelperAnimation() { show(Part::TH_PART_GEAR); }
void FingerTutorialData::StartJumpHelperAnimation() { show(Part::TH_PART_JUMP); }

}  // namespace KTV
