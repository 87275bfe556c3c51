#pragma once

#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/UIInstancePlayerStatus.h"

namespace KTV {

// What the status bar is made from.
class UIBasePlayerStatusScreen : public ScreenAnimated {
 public:
  void Initialize(UIInstanceBase* uiInstance) override;

 protected:
  UIInstancePlayerStatus* uiInstance_ = nullptr;
};
void describe(engine::Type<UIBasePlayerStatusScreen>& type);

}  // namespace KTV
