#pragma once

#include "engine/core/Only.h"
#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/UIInstancePermanent.h"

namespace KTV {

// A screen that lies over all of the game.
class UIBasePermenantScreen : public ScreenAnimated {
 protected:
  engine::Only<UIInstancePermanent> uiInstance_;
};

}  // namespace KTV
