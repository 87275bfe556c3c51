#pragma once

#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/UIInstancePlayerStatus.h"

namespace KTV {

// What the status bar is made from.
class UIBasePlayerStatusScreen : public ScreenAnimated {
 public:
  void Initialize(UIInstanceBase* uiInstance) override;
  bool takesKeys() const override { return false; }  // it accompanies other screens: keys begin on those

 protected:
  UIInstancePlayerStatus* uiInstance_ = nullptr;
};
void describe(engine::Type<UIBasePlayerStatusScreen>& type);

}  // namespace KTV
