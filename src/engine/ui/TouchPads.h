#pragma once

#include "engine/input/TouchControls.h"
#include "engine/ui/Selectable.h"

namespace engine {

// A stick on the screen that feeds the actions bound to its name. Its rectangle is the area that takes a thumb; the
// stick itself comes to where the thumb lands, and back to its place when that is lifted:
// `Joystick: { stick: 'aim', base: '#Base', knob: '#Knob' }`. A thumb that lay there before the stick did counts, too.
class Joystick : public UiElement, public IPointerDownHandler, public IPointerUpHandler, public IDragHandler {
 public:
  TouchStick& stick() { return stick_; }
  const UiRect& base() const { return *base_; }

  void onPointerDown(PointerEvent& event) override;
  void onPointerUp(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onCreate() override;
  void onFrame() override;
  void onLateFrame() override;
  void onDisable() override;

 private:
  friend void describe(Type<Joystick>& type);
  Vec2 offset(const PointerEvent& event) const;
  void show();
  std::string name_;
  UiRect *base_ = nullptr, *knob_ = nullptr;
  float deadZone_ = 0.15f;  // of the radius: what a thumb moves that only rolls
  TouchStick stick_;
  Vec2 centre_;  // of the stick while a thumb lies on it, from the area's pivot
  Vec2 shift_;   // of the base from its place, on the screen now
};

// A button on the screen that feeds an action as long as a finger holds it: `ActionButton: { button: 'jump' }`.
class ActionButton : public Selectable {
 public:
  TouchButton& button() { return button_; }

  void onPointerDown(PointerEvent& event) override;
  void onPointerUp(PointerEvent& event) override;
  void onCreate() override;
  void onDisable() override;

 private:
  friend void describe(Type<ActionButton>& type);
  std::string name_;
  TouchButton button_;
};

}  // namespace engine
