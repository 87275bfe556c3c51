/*
 * Runs the shared set-up first, then keeps the same UI instance as UIInstancePermanent; another
 * kind casts to null.
 */
#include "ui/framework/UIBasePermenantScreen.h"

namespace KTV {

void describe(engine::Type<UIBasePermenantScreen>& type) { type.base<ScreenAnimated>(); }

void UIBasePermenantScreen::Initialize(UIInstanceBase* uiInstance) {
  ScreenAnimated::Initialize(uiInstance);
  uiInstance_ = dynamic_cast<UIInstancePermanent*>(uiInstance);
}

}  // namespace KTV
