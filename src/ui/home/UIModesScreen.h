#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The choice of a mode.
class UIModesScreen : public UIStandInScreen {};

}  // namespace KTV
