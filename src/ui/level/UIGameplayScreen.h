#pragma once

#include "ui/framework/UIBasePermenantScreen.h"

namespace KTV {

// The HUD of a level.
class UIGameplayScreen : public UIBasePermenantScreen {
 public:
  void RebuildUI() {}
  void PerformBack() override {}
};
void describe(engine::Type<UIGameplayScreen>& type);

}  // namespace KTV
