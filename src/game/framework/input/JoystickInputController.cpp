/*
 * Registers the gamepad and the simulation controller and prepares InputInformation for a gamepad,
 * leaving the reading of input to the base.
 */
#include "game/framework/input/JoystickInputController.h"

#include "engine/core/Type.h"
#include "game/framework/input/InputInformation.h"

namespace KTV {

void describe(engine::Type<JoystickInputController>& type) { type.base<InputControllerBase>(); }
void describe(engine::Type<SimulationInputController>& type) { type.base<InputControllerBase>(); }
static engine::Registered<JoystickInputController> registered;
static engine::Registered<SimulationInputController> registeredSimulation;

void JoystickInputController::Initialize() {
  information().SetAimTargetDistance(InputInformation::DEFAULT_AIM_TARGET_DISTANCE);
  information().SetHasFireDelayAssist(false);
  // Reads input at once, so the first values do not wait for a frame.
  onFrame();
}

}  // namespace KTV
