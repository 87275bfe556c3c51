#include "ui/level/UIGameplayScreen.h"

#include "engine/ui/TouchPads.h"

namespace KTV {

void describe(engine::Type<UIGameplayScreen>& type) {
  type.base<UIBasePermenantScreen>();
  type.field("aimTouchJoystick", &UIGameplayScreen::aimTouchJoystick_);
}
static engine::Registered<UIGameplayScreen> registered;

}  // namespace KTV
