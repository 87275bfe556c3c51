#pragma once

#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/UIInstancePermanent.h"

namespace KTV {

// A screen that lies over all of the game.
class UIBasePermenantScreen : public ScreenAnimated {
 public:
  void Initialize(UIInstanceBase* uiInstance) override;

 protected:
  UIInstancePermanent* uiInstance_ = nullptr;
};
void describe(engine::Type<UIBasePermenantScreen>& type);

}  // namespace KTV
