#pragma once

#include "ui/framework/UIInstanceBase.h"
#include "ui/framework/UIScreenManagerMainPermanent.h"

namespace KTV {

// The way to the HUD of the levels and what else lies over all of the game.
class UIInstancePermanent : public UIInstanceBase {
 public:
  UIScreenManagerMainPermanent* Manager() const {
    return dynamic_cast<UIScreenManagerMainPermanent*>(UIInstanceBase::Manager());
  }
};

}  // namespace KTV
