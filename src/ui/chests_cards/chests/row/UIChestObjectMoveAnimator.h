#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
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

  engine::Only<UIInstanceMain> uiInstanceMain_;
  UIChestObject* chestObject_ = nullptr;
  engine::Only<AudioControllerBase> ac_;
  std::string jumpAnimationName_ = "jump", jumpSound_;
};

}  // namespace KTV
