#pragma once

#include "ui/framework/ScreenManagerBase.h"

namespace KTV {

// Has the status bar, which stays while the main screens come and go.
class UIScreenManagerPlayerStatus : public ScreenManagerBase {};
void describe(engine::Type<UIScreenManagerPlayerStatus>& type);

}  // namespace KTV
