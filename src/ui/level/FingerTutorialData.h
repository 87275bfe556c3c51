#pragma once

#include <set>

#include "engine/core/Asset.h"

namespace KTV {

// The hand that shows which control to use. For now it only knows which hints are wanted.
class FingerTutorialData : public engine::Asset {
 public:
  enum class TutorialHelperPart {
    TH_PART_MOVE = 0,
    TH_PART_AIM,
    TH_PART_TAP_SHOOT,
    TH_PART_GEAR,
    TH_PART_JUMP,
    TH_PART_TAP_SHOOT_RAPIDLY,
  };
  void StartTutorialHelper(TutorialHelperPart part) { started_.insert(part); }
  void StopTutorialHelper(TutorialHelperPart part) { started_.erase(part); }
  bool IsStarted(TutorialHelperPart part) const { return started_.count(part) > 0; }

 private:
  std::set<TutorialHelperPart> started_;
};

}  // namespace KTV
