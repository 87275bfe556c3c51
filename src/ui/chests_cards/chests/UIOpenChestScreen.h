#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// Opens a chest card by card.
class UIOpenChestScreen : public UIStandInScreen {};

}  // namespace KTV
