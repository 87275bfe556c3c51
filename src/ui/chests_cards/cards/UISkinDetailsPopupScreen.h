#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// A hero up close.
class UISkinDetailsPopupScreen : public UIStandInScreen {};

}  // namespace KTV
