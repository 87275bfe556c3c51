/*
 * Starts up like the base manager, but with the loading text hidden first. StartUp isn't a
 * coroutine itself, so the text goes as soon as it is called, before the returned routine is run.
 */
#include "ui/framework/UIScreenManagerMainPermanent.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<UIScreenManagerMainPermanent>& type) {
  using T = UIScreenManagerMainPermanent;
  type.base<ScreenManagerBase>();
  type.field("loadingText", &T::loadingText_).required();
}
static engine::Registered<UIScreenManagerMainPermanent> registered;

engine::Routine UIScreenManagerMainPermanent::StartUp() {
  loadingText_->setActive(false);
  return ScreenManagerBase::StartUp();
}

}  // namespace KTV
