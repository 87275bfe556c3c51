#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// An offer up close.
class UISpecialOfferScreen : public UIStandInScreen {};

}  // namespace KTV
