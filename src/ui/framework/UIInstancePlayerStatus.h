#pragma once

#include "ui/framework/UIInstanceBase.h"

namespace KTV {

// The way to the status bar.
class UIInstancePlayerStatus : public UIInstanceBase {};

}  // namespace KTV
