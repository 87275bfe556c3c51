#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// Explains the online modes.
class UIOnlineTutorialScreen : public UIStandInScreen {};

}  // namespace KTV
