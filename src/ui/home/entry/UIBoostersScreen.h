#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// What the player takes into a level.
class UIBoostersScreen : public UIStandInScreen {};

}  // namespace KTV
