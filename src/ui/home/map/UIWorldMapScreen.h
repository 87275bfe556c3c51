#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The map of the campaign.
class UIWorldMapScreen : public UIStandInScreen {
 public:
  void UnloadMap() {}
};

}  // namespace KTV
