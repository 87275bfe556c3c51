#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;
class UIChestAssignSlot;
class UIChestAssignSlotTemp;

// Lets the chest that waits jump into the slot that it was given.
class UIChestObjectMoveAnimator : public engine::Component {
 public:
  void MoveTempChestToSlot(UIChestAssignSlot& targetSlot, UIChestAssignSlotTemp* fromTempSlot);

 private:
  friend void describe(engine::Type<UIChestObjectMoveAnimator>& type);
  void Arrive(engine::UiRect& place, UIChestAssignSlot& targetSlot);

  UIInstanceMain* uiInstanceMain_ = nullptr;
  UIChestObject* chestObject_ = nullptr;
  AudioControllerBase* ac_ = nullptr;
  std::string jumpAnimationName_ = "jump", jumpSound_;
};

}  // namespace KTV
