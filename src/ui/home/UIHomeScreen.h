#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The hub.
class UIHomeScreen : public UIStandInScreen {
 public:
  void UpdateChestAlphaWithDuration(float alpha, float duration) { (void)alpha, (void)duration; }
  void PerformBack() override;
};

}  // namespace KTV
