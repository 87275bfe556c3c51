#pragma once

#include "ui/framework/UIBasePermenantScreen.h"

namespace KTV {

// The reward of those who signed up before the game was out.
class UIPreregMessageScreen : public UIBasePermenantScreen {
 public:
  void PerformBack() override;
};
void describe(engine::Type<UIPreregMessageScreen>& type);

}  // namespace KTV
