#include "ui/store/offers/UIPreregMessageScreen.h"

namespace KTV {

void describe(engine::Type<UIPreregMessageScreen>& type) {
  type.base<UIBasePermenantScreen>();
  type.method("PerformBack", &UIPreregMessageScreen::PerformBack);
}
static engine::Registered<UIPreregMessageScreen> registered;

void UIPreregMessageScreen::PerformBack() { CloseSelf(); }

}  // namespace KTV
