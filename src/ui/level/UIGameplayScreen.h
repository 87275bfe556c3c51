#pragma once

#include "ui/framework/UIBasePermenantScreen.h"

namespace engine {
class Joystick;
}

namespace KTV {

// The HUD of a level.
class UIGameplayScreen : public UIBasePermenantScreen {
 public:
  void RebuildUI() {}
  void PerformBack() override {}
  engine::Joystick* AimTouchJoystick() const { return aimTouchJoystick_; }  // may be none

 private:
  friend void describe(engine::Type<UIGameplayScreen>& type);
  engine::Joystick* aimTouchJoystick_ = nullptr;
};
void describe(engine::Type<UIGameplayScreen>& type);

}  // namespace KTV
