#pragma once

#include <string>

#include "engine/input/Pointer.h"

namespace engine {

// The state of an on-screen stick: the control on the screen tells it of its finger and draws its knob; actions bound
// to its name read the value. Distances are in whatever unit the control uses.
class TouchStick {
 public:
  // Its name in content/input.json5, as in 'aim'. An empty one feeds no action.
  explicit TouchStick(std::string name = {});
  ~TouchStick();
  TouchStick(const TouchStick&) = delete;
  TouchStick& operator=(const TouchStick&) = delete;
  void setName(std::string name) { name_ = std::move(name); }
  const std::string& name() const { return name_; }

  // Takes the finger if it has none yet. The press itself may push already: `offset` is measured from the centre.
  bool press(int32_t pointer, Vec2 offset);
  void move(int32_t pointer, Vec2 offset);
  void release(int32_t pointer);

  bool hasPointer() const { return pointerId_ != Pointer::NONE; }
  int32_t pointerId() const { return pointerId_; }
  void setPointerId(int32_t id);  // Pointer::NONE lets go of the finger: the stick returns to the middle at once

  Vec2 value() const;  // length 0 to 1; 0 within the dead zone
  Vec2 knob() const;   // where the knob stands, from the centre, never beyond the radius
  float radius() const { return radius_; }
  void setRadius(float radius) { radius_ = radius; }
  void setDeadZone(float share) { deadZone_ = share; }  // of the radius

 private:
  std::string name_;
  float radius_ = 150, deadZone_ = 0;
  int32_t pointerId_ = Pointer::NONE;
  Vec2 offset_;
};

// The state of an on-screen button that feeds an action.
class TouchButton {
 public:
  explicit TouchButton(std::string name = {});
  ~TouchButton();
  TouchButton(const TouchButton&) = delete;
  TouchButton& operator=(const TouchButton&) = delete;
  void setName(std::string name) { name_ = std::move(name); }
  const std::string& name() const { return name_; }

  bool press(int32_t pointer);  // false while another finger holds it
  void release(int32_t pointer);
  bool isHeld() const { return pointerId_ != Pointer::NONE; }
  int32_t pointerId() const { return pointerId_; }
  void setPointerId(int32_t id);

 private:
  friend class Input;
  std::string name_;
  int32_t pointerId_ = Pointer::NONE;
  bool pressed_ = false;  // since the actions were last read
};

}  // namespace engine
