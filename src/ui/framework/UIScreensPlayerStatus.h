/*
 * Gives typed access to the status bar's screen, which is not owned here and is null until Find
 * has run.
 */
#pragma once

#include "ui/framework/ScreenRegistry.h"

namespace KTV {

// The status bar.
class UIScreensPlayerStatus : public ScreenRegistry {
 public:
  UIPlayerStatusScreen* PlayerStatusScreen() const { return playerStatusScreen_; }

  void Find(engine::Object& manager) override;

 private:
  UIPlayerStatusScreen* playerStatusScreen_ = nullptr;
};

}  // namespace KTV
