#include "ui/level/UIGameplayScreen.h"

namespace KTV {

void describe(engine::Type<UIGameplayScreen>& type) { type.base<UIBasePermenantScreen>(); }
static engine::Registered<UIGameplayScreen> registered;

}  // namespace KTV
