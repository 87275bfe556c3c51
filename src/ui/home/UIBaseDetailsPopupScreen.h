#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// Upgrades the home base.
class UIBaseDetailsPopupScreen : public UIStandInScreen {};

}  // namespace KTV
