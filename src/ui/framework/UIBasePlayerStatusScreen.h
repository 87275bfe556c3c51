#pragma once

#include "ui/framework/ScreenAnimated.h"

namespace KTV {

// What the status bar is made from.
class UIBasePlayerStatusScreen : public ScreenAnimated {
 public:
  bool takesKeys() const override { return false; }  // it accompanies other screens: keys begin on those
};

}  // namespace KTV
