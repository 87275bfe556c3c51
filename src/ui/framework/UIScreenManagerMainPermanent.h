#pragma once

#include "ui/framework/ScreenManagerBase.h"

namespace KTV {

// Has the HUD of the levels and what else lies over all of the game.
class UIScreenManagerMainPermanent : public ScreenManagerBase {
 public:
  engine::Object* LoadingText() const { return loadingText_; }  // shown while a scene loads

 protected:
  engine::Routine StartUp() override;

 private:
  friend void describe(engine::Type<UIScreenManagerMainPermanent>& type);
  engine::Object* loadingText_ = nullptr;
};

}  // namespace KTV
