/*
 * Makes one press out of a left click or a submit: the described binding is called first, then
 * whoever listens to clicked().
 */
#include "engine/ui/Button.h"

namespace engine {

void describe(Type<Button>& type) {
  type.base<Selectable>();
  type.field("click", &Button::click_);
}
static Registered<Button> registered;

bool Button::canBeSelected() const { return (click_ || clicked_.size() > 0) && Selectable::canBeSelected(); }

void Button::press() {
  if (!isActive() || !isInteractable()) return;
  if (click_) click_();
  clicked_.raise();
}

void Button::onPointerClick(PointerEvent& event) {
  if (event.button == MouseButton::Left) press();
}

void Button::onSubmit() {
  if (!isActive() || !isInteractable()) return;
  doStateTransition(State::Pressed, false);
  start(showPress());
  press();
}

Routine Button::showPress() {
  co_await realSeconds(colors().fadeDuration);
  // The state is read only now, so what changed during the wait shows.
  doStateTransition(state(), false);
}

}  // namespace engine
