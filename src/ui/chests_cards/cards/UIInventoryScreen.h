#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The weapons and gear.
class UIInventoryScreen : public UIStandInScreen {};

}  // namespace KTV
