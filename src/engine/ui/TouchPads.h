#pragma once

#include "engine/input/TouchControls.h"
#include "engine/ui/Selectable.h"

namespace engine {

// A stick on the screen that feeds the actions bound to its name: `Joystick: { stick: 'aim', knob: '#Knob' }`.
class Joystick : public UiElement, public IPointerDownHandler, public IPointerUpHandler, public IDragHandler {
 public:
  TouchStick& stick() { return stick_; }

  void onPointerDown(PointerEvent& event) override;
  void onPointerUp(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onCreate() override;
  void onLateFrame() override;
  void onDisable() override;

 private:
  friend void describe(Type<Joystick>& type);
  Vec2 offset(const PointerEvent& event) const;
  std::string name_;
  UiRect* knob_ = nullptr;
  TouchStick stick_;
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
