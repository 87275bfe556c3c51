#pragma once

#include "ui/framework/UIBasePermenantScreen.h"

namespace engine {
class Joystick;
}

namespace KTV {

// The HUD of a level.
class UIGameplayScreen : public UIBasePermenantScreen {
 public:
  // The controls on the glass are for fingers only.
  void RebuildUI();
  void PerformBack() override {}
  void OnInputTypeChanged(InputType previous, InputType current) override;
  engine::Joystick* AimTouchJoystick() const { return aimTouchJoystick_; }  // may be none

 private:
  friend void describe(engine::Type<UIGameplayScreen>& type);
  engine::Object* touchController_ = nullptr;
  engine::Joystick* aimTouchJoystick_ = nullptr;
};
void describe(engine::Type<UIGameplayScreen>& type);

}  // namespace KTV
