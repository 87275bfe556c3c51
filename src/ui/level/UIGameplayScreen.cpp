#include "ui/level/UIGameplayScreen.h"

#include "engine/core/Object.h"
#include "engine/ui/TouchPads.h"
#include "game/framework/InputController.h"

namespace KTV {

void describe(engine::Type<UIGameplayScreen>& type) {
  type.base<UIBasePermenantScreen>();
  type.field("touchController", &UIGameplayScreen::touchController_).required();
  type.field("aimTouchJoystick", &UIGameplayScreen::aimTouchJoystick_);
}
static engine::Registered<UIGameplayScreen> registered;

void UIGameplayScreen::OnInputTypeChanged(InputType previous, InputType current) {
  UIBasePermenantScreen::OnInputTypeChanged(previous, current);
  RebuildUI();
}

void UIGameplayScreen::RebuildUI() {
  const InputController* input = InputController::Instance();
  touchController_->setActive(!input || input->InputType() == InputType::Touch);
}

}  // namespace KTV
