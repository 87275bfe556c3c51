/*
 * Maps the InputType to one of three controllers and keeps just that one's object active, so that
 * a single one of them writes the shared InputInformation. onStart picks the first by hand, then
 * the events take over. A controller is initialized when play starts or when it takes over during
 * play. Losing the game clears the input.
 */
#include "game/framework/input/InputSwitcher.h"

#include <stdexcept>

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/framework/input/DesktopInputController.h"
#include "game/framework/input/JoystickInputController.h"
#include "game/framework/input/TouchInputController.h"
#include "game/player/PlayerStats.h"

namespace KTV {

// Later code uses all three without null checks, hence required.
void describe(engine::Type<InputSwitcher>& type) {
  type.field("touchInputController", &InputSwitcher::touchInputController_).fromChildren().required();
  type.field("desktopInputController", &InputSwitcher::desktopInputController_).fromChildren().required();
  type.field("joystickInputController", &InputSwitcher::joystickInputController_).fromChildren().required();
}
static engine::Registered<InputSwitcher> registered;

void InputSwitcher::onCreate() { object().keepAcrossLoads(); }

void InputSwitcher::onStart() {
  const InputController* input = InputController::Instance();
  // The event speaks only of changes, so the type already in use is applied by hand, before
  // OnGameStarted could need an active controller.
  OnInputTypeChanged(InputType::Touch, input ? input->InputType() : InputType::Touch);
  InputController::OnInputTypeChanged.add(base::method<&InputSwitcher::OnInputTypeChanged>(this));
  EventsController::OnGameStarted.add(base::method<&InputSwitcher::OnGameStarted>(this));
  EventsController::OnGameOverLost.add(base::method<&InputSwitcher::OnGameOverLost>(this));
}

// The events outlive this object; a listener left in them would point at a destroyed one.
void InputSwitcher::onDestroy() {
  InputController::OnInputTypeChanged.remove(base::method<&InputSwitcher::OnInputTypeChanged>(this));
  EventsController::OnGameStarted.remove(base::method<&InputSwitcher::OnGameStarted>(this));
  EventsController::OnGameOverLost.remove(base::method<&InputSwitcher::OnGameOverLost>(this));
}

InputControllerBase& InputSwitcher::controllerFor(InputType type) const {
  switch (type) {
    case InputType::Touch:
      return *touchInputController_;
    // Mouse and keyboard share a controller, so going from one to the other ends at the early
    // return in OnInputTypeChanged.
    case InputType::Mouse:
    case InputType::Keyboard:
      return *desktopInputController_;
    case InputType::Controller:
      return *joystickInputController_;
  }
  throw std::invalid_argument("Unknown InputType:" + std::to_string(static_cast<int>(type)));
}

void InputSwitcher::OnInputTypeChanged(InputType, InputType next) {
  InputControllerBase& controller = controllerFor(next);
  if (&controller == activeInputController_) return;
  touchInputController_->object().setActive(false);
  desktopInputController_->object().setActive(false);
  joystickInputController_->object().setActive(false);
  activeInputController_ = &controller;
  controller.object().setActive(true);
  // Before play this waits for OnGameStarted.
  if (gameController_->GameState() == GameState::Gameplay) controller.Initialize();
}

void InputSwitcher::OnGameStarted() { activeInputController_->Initialize(); }
// Outside Gameplay the controllers write nothing, so the last input would otherwise remain.
void InputSwitcher::OnGameOverLost(bool) { PlayerStats::Instance()->InputInformation().ClearAllInput(); }

}  // namespace KTV
