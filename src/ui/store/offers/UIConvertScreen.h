#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// Helps out when a currency doesn't suffice.
class UIConvertScreen : public UIStandInScreen {};

}  // namespace KTV
