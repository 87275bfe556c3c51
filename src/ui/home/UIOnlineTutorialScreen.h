#pragma once

#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

// Tells once that the modes go on against others.
class UIOnlineTutorialScreen : public UIBaseMainScreen {
 public:
  void PerformBack() override;
};
void describe(engine::Type<UIOnlineTutorialScreen>& type);

}  // namespace KTV
