#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// A booster or vehicle up close.
class UIBoosterCardDetailsPopupScreen : public UIStandInScreen {};

}  // namespace KTV
