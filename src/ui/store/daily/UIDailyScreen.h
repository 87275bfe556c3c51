#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The rewards of the day.
class UIDailyScreen : public UIStandInScreen {};

}  // namespace KTV
