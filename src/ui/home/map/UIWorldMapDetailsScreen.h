#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// A level, over the map.
class UIWorldMapDetailsScreen : public UIStandInScreen {};

}  // namespace KTV
