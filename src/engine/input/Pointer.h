#pragma once

#include <cstdint>

#include "engine/core/Math.h"

namespace engine {

enum class MouseButton : uint8_t { Left, Right, Middle };

// One finger on the screen, or the mouse.
struct Pointer {
  static constexpr int32_t MOUSE = -1;
  static constexpr int32_t NONE = INT32_MIN;  // no finger

  int32_t id = NONE;                       // of the finger for as long as it stays down, from 0; MOUSE
  Vec2 position;                           // pixels from the lower left corner of the window
  Vec2 delta;                              // since its last event
  MouseButton button = MouseButton::Left;  // of the press or release; fingers count as the left one

  bool isMouse() const { return id == MOUSE; }
};

// Whoever decides what a pointer hits: the interface. Called while the frame's device events are read.
class PointerListener {
 public:
  virtual ~PointerListener() = default;
  // Says whether something took the press. One that nothing took also reaches the actions bound to mouse buttons.
  virtual bool onPointerDown(const Pointer& pointer) = 0;
  virtual void onPointerMove(const Pointer& pointer) = 0;  // also the mouse without a button
  virtual void onPointerUp(const Pointer& pointer) = 0;
  virtual void onPointerCancel(const Pointer& pointer) = 0;  // lifted by the system or a lost window: no click
  virtual void onPointerScroll(const Pointer& pointer, Vec2 amount) = 0;  // notches of the wheel; y up
};

}  // namespace engine
