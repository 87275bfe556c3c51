/*
 * Two controllers that take their reading of input from InputControllerBase and differ only in
 * what Initialize does.
 */
#pragma once

#include "game/framework/input/InputControllerBase.h"

namespace KTV {

// Play by gamepad.
class JoystickInputController : public InputControllerBase {
 public:
  void Initialize() override;

 private:
  friend void describe(engine::Type<JoystickInputController>& type);
};

// Play by nobody.
class SimulationInputController : public InputControllerBase {
 public:
  void Initialize() override {}

 private:
  friend void describe(engine::Type<SimulationInputController>& type);
};

}  // namespace KTV
