#include "ui/store/offers/UIPreregMessageScreen.h"

namespace KTV {

void describe(engine::Type<UIPreregMessageScreen>& type) { type.base<UIBasePermenantScreen>(); }
static engine::Registered<UIPreregMessageScreen> registered;

void UIPreregMessageScreen::PerformBack() { CloseSelf(); }

}  // namespace KTV
