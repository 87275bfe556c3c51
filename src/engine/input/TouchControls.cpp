#include "engine/input/TouchControls.h"

#include <algorithm>

#include "engine/input/TouchSources.h"

namespace engine {

namespace {

template <class T>
void drop(std::vector<T*>& all, T* gone) {
  all.erase(std::find(all.begin(), all.end(), gone));
}

}  // namespace

TouchSources& TouchSources::get() {
  static TouchSources sources;
  return sources;
}

TouchStick::TouchStick(std::string name) : name_(std::move(name)) { TouchSources::get().sticks.push_back(this); }
TouchStick::~TouchStick() { drop(TouchSources::get().sticks, this); }

bool TouchStick::press(int32_t pointer, Vec2 offset) {
  if (hasPointer()) return false;
  pointerId_ = pointer;
  offset_ = offset;
  return true;
}

void TouchStick::move(int32_t pointer, Vec2 offset) {
  if (hasPointer() && pointer == pointerId_) offset_ = offset;
}

void TouchStick::release(int32_t pointer) {
  if (hasPointer() && pointer == pointerId_) setPointerId(Pointer::NONE);
}

void TouchStick::setPointerId(int32_t id) {
  pointerId_ = id;
  if (id == Pointer::NONE) offset_ = {};
}

Vec2 TouchStick::knob() const {
  const float length = offset_.length();
  return length > radius_ ? offset_ * (radius_ / length) : offset_;
}

Vec2 TouchStick::value() const {
  if (radius_ <= 0) return {};
  const Vec2 pushed = knob() / radius_;
  return pushed.length() > deadZone_ ? pushed : Vec2{};
}

TouchButton::TouchButton(std::string name) : name_(std::move(name)) { TouchSources::get().buttons.push_back(this); }
TouchButton::~TouchButton() { drop(TouchSources::get().buttons, this); }

bool TouchButton::press(int32_t pointer) {
  if (isHeld()) return false;
  pointerId_ = pointer;
  pressed_ = true;
  return true;
}

void TouchButton::release(int32_t pointer) {
  if (isHeld() && pointer == pointerId_) pointerId_ = Pointer::NONE;
}

void TouchButton::setPointerId(int32_t id) { pointerId_ = id; }

}  // namespace engine
