#pragma once

#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/ScreenRegistry.h"

namespace KTV {

// Has the status bar, which stays while the main screens come and go.
class UIScreenManagerPlayerStatus : public ScreenManagerBase {
 public:
  ScreenRegistry& Screens() { return screens_; }

  void onCreate() override;

 protected:
  engine::Routine StartUp() override;

 private:
  friend void describe(engine::Type<UIScreenManagerPlayerStatus>& type);
  ScreenRegistry screens_;
};

}  // namespace KTV
