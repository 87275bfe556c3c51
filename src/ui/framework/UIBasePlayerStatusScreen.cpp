/*
 * Runs the shared set-up first, then keeps the UI instance as UIInstancePlayerStatus; the cast
 * gives null for another kind.
 */
#include "ui/framework/UIBasePlayerStatusScreen.h"

namespace KTV {

void describe(engine::Type<UIBasePlayerStatusScreen>& type) { type.base<ScreenAnimated>(); }

void UIBasePlayerStatusScreen::Initialize(UIInstanceBase* uiInstance) {
  ScreenAnimated::Initialize(uiInstance);
  uiInstance_ = dynamic_cast<UIInstancePlayerStatus*>(uiInstance);
}

}  // namespace KTV
