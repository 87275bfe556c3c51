#include "engine/ui/TouchPads.h"

#include "engine/core/Type.h"

namespace engine {

void describe(Type<Joystick>& type) {
  type.field("stick", &Joystick::name_);
  type.field("knob", &Joystick::knob_);
}
void describe(Type<ActionButton>& type) {
  type.base<Selectable>();
  type.field("button", &ActionButton::name_);
}
static Registered<Joystick> joystick;
static Registered<ActionButton> actionButton;

void Joystick::onCreate() {
  UiElement::onCreate();
  stick_.setName(name_);  // a template's own stick feeds nothing
  stick_.setRadius(rect().width() / 2);
}

Vec2 Joystick::offset(const PointerEvent& event) const {
  return rect().toLocal(event.world()) - rect().rect().centre();
}

void Joystick::onPointerDown(PointerEvent& event) { stick_.press(event.id, offset(event)); }
void Joystick::onPointerUp(PointerEvent& event) { stick_.release(event.id); }
void Joystick::onDrag(PointerEvent& event) { stick_.move(event.id, offset(event)); }

void Joystick::onLateFrame() {
  if (knob_ && knob_->anchoredPosition() != stick_.knob()) knob_->setAnchoredPosition(stick_.knob());
}

void Joystick::onDisable() {
  stick_.setPointerId(Pointer::NONE);
  UiElement::onDisable();
}

void ActionButton::onCreate() {
  Selectable::onCreate();
  button_.setName(name_);
}

void ActionButton::onPointerDown(PointerEvent& event) {
  Selectable::onPointerDown(event);
  if (isInteractable()) button_.press(event.id);
}

void ActionButton::onPointerUp(PointerEvent& event) {
  Selectable::onPointerUp(event);
  button_.release(event.id);
}

void ActionButton::onDisable() {
  button_.setPointerId(Pointer::NONE);
  Selectable::onDisable();
}

}  // namespace engine
