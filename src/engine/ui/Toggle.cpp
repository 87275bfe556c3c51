/*
 * Flips a flag on a left click or a submit, both by way of onSubmit(), and shows one of two
 * objects to match; a change through setOn() calls the binding first and the listeners after it.
 */
#include "engine/ui/Toggle.h"

namespace engine {

void describe(Type<Toggle>& type) {
  type.base<Selectable>();
  type.field("on", &Toggle::on_);
  type.field("onObject", &Toggle::onObject_);
  type.field("offObject", &Toggle::offObject_);
  type.field("change", &Toggle::change_);
}
static Registered<Toggle> registered;

void Toggle::setOn(bool on) {
  if (on_ == on) return;
  showOn(on);
  if (change_) change_();
  changed_.raise(on);
}

void Toggle::showOn(bool on) {
  on_ = on;
  if (onObject_) onObject_->setActive(on_);
  if (offObject_) offObject_->setActive(!on_);
}

void Toggle::onCreate() {
  Selectable::onCreate();
  // Brings both objects in line with the flag that content gave.
  showOn(on_);
}

void Toggle::onPointerClick(PointerEvent& event) {
  if (event.button == MouseButton::Left) onSubmit();
}

void Toggle::onSubmit() {
  if (isActive() && isInteractable()) setOn(!on_);
}

}  // namespace engine
