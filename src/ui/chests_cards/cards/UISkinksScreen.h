#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The heroes.
class UISkinksScreen : public UIStandInScreen {};

}  // namespace KTV
