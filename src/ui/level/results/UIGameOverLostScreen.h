#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// A lost level.
class UIGameOverLostScreen : public UIStandInScreen {};

}  // namespace KTV
