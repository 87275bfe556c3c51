#pragma once

#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/ScreenRegistry.h"

namespace KTV {

// Has the HUD of the levels and what else lies over all of the game.
class UIScreenManagerMainPermanent : public ScreenManagerBase {
 public:
  ScreenRegistry& Screens() { return screens_; }
  engine::Object* LoadingText() const { return loadingText_; }  // shown while a scene loads

  void onCreate() override;

 protected:
  engine::Routine StartUp() override;

 private:
  friend void describe(engine::Type<UIScreenManagerMainPermanent>& type);
  ScreenRegistry screens_;
  engine::Object* loadingText_ = nullptr;
};

}  // namespace KTV
