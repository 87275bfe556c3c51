#pragma once

#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/UIScreensPlayerStatus.h"

namespace KTV {

// Has the status bar, which stays while the main screens come and go.
class UIScreenManagerPlayerStatus : public ScreenManagerBase {
 public:
  UIScreensPlayerStatus& Screens() { return screens_; }

  void onCreate() override;

 protected:
  engine::Routine StartUp() override;

 private:
  friend void describe(engine::Type<UIScreenManagerPlayerStatus>& type);
  UIScreensPlayerStatus screens_;
};

}  // namespace KTV
