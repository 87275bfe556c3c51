#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// A card up close.
class UICardDetailsPopupScreen : public UIStandInScreen {};

}  // namespace KTV
