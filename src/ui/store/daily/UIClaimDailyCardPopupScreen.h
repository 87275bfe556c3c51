#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// A card that was claimed.
class UIClaimDailyCardPopupScreen : public UIStandInScreen {};

}  // namespace KTV
