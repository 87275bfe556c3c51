#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The rewards along experience or medals.
class UITimelineScreen : public UIStandInScreen {
 public:
  void UpdateChestAlphaWithDuration(float alpha, float duration) { (void)alpha, (void)duration; }
};

}  // namespace KTV
