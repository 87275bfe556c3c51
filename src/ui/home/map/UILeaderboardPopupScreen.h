#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The best players of a mission.
class UILeaderboardPopupScreen : public UIStandInScreen {};

}  // namespace KTV
