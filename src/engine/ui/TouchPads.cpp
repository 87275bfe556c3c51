/*
 * Passes pointers on to a TouchStick and a TouchButton, by the id of the pointer. The joystick
 * notes where a thumb lands as its centre and feeds drags as offsets from there; show() moves the
 * base and knob to match late in the frame. Disabling either control takes its pointer away.
 */
#include "engine/ui/TouchPads.h"

#include "engine/core/Type.h"
#include "engine/ui/EventSystem.h"

namespace engine {

void describe(Type<Joystick>& type) {
  type.field("stick", &Joystick::name_);
  type.field("base", &Joystick::base_).required();
  type.field("knob", &Joystick::knob_);
  type.field("deadZone", &Joystick::deadZone_);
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
  stick_.setRadius(base_->width() / 2);
  stick_.setDeadZone(deadZone_);
}

Vec2 Joystick::offset(const PointerEvent& event) const { return rect().toLocal(event.world()) - centre_; }

void Joystick::onPointerDown(PointerEvent& event) {
  if (!stick_.press(event.id, {})) return;
  // Set after an accepted press, so that a second finger can't move the centre.
  centre_ = rect().toLocal(event.world());
}
void Joystick::onPointerUp(PointerEvent& event) { stick_.release(event.id); }
void Joystick::onDrag(PointerEvent& event) { stick_.move(event.id, offset(event)); }

void Joystick::onFrame() {
  if (!stick_.hasPointer()) EventSystem::get().takeRestingFinger(object());
}

void Joystick::onLateFrame() { show(); }

void Joystick::show() {
  // The base's resting place: where it is now without the shift it has. With the base at 30 and a
  // shift of 30 that is 0, and lifting the thumb moves it back by 30.
  const Vec2 place = rect().toLocal(base_->worldCentre()) - shift_;
  const Vec2 shift = stick_.hasPointer() ? centre_ - place : Vec2{};
  if (distance(shift, shift_) > 0.01f) {
    base_->setAnchoredPosition(base_->anchoredPosition() + shift - shift_);
    shift_ = shift;
  }
  if (knob_ && knob_->anchoredPosition() != stick_.knob()) knob_->setAnchoredPosition(stick_.knob());
}

void Joystick::onDisable() {
  // Comes before show(), which then puts the base back.
  stick_.setPointerId(Pointer::NONE);
  show();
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
  // Released even if the button stopped being interactable while held; otherwise it would stay
  // pressed.
  button_.release(event.id);
}

void ActionButton::onDisable() {
  button_.setPointerId(Pointer::NONE);
  Selectable::onDisable();
}

}  // namespace engine
