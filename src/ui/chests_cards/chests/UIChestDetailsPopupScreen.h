#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// A chest and what can be done with it.
class UIChestDetailsPopupScreen : public UIStandInScreen {};

}  // namespace KTV
