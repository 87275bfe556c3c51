#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// Shows a batch of rewards.
class UINewInAppPurchaseSuccessScreen : public UIStandInScreen {};

}  // namespace KTV
