#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The result of a run or challenge.
class UIArcadeGameOverWonScreen : public UIStandInScreen {};

}  // namespace KTV
