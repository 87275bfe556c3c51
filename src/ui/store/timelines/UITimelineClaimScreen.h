#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// Claims one of them.
class UITimelineClaimScreen : public UIStandInScreen {};

}  // namespace KTV
