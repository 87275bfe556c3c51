#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// How near the star chest is to being opened.
class UIChestAssignProgressBar : public engine::Component {
 public:
  void PopulateWithData(kvlib::ChestSlot slot, kvlib::Chest& chest);

 private:
  friend void describe(engine::Type<UIChestAssignProgressBar>& type);
  engine::Label* timerUILabel_ = nullptr;
  engine::Image* fillImage_ = nullptr;
  kvlib::ChestSlot currentSlot_{};
};

}  // namespace KTV
