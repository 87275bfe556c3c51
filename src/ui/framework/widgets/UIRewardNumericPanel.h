#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// A balance that flashes while it counts.
class UIRewardNumericPanel : public engine::Component {
 public:
  void UpdateNumericValueInstant(int value);
  void UpdateNumericValueAnimated(int value, float duration, Action completeCB);  // after the flash
  bool IsInAnimationState = false;

 private:
  friend void describe(engine::Type<UIRewardNumericPanel>& type);
  UIDotColorImagesContainer* dotImagesContainer_ = nullptr;
  NumberAnimator* numberAnimator_ = nullptr;
};

}  // namespace KTV
