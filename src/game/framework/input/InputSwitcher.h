/*
 * Declares a component that listens to input type, game start and game over and hands play to the
 * fitting child controller.
 */
#pragma once

#include "engine/core/Only.h"
#include "game/framework/input/InputController.h"

namespace KTV {

// Pointers are all this header needs; the source includes the full types to convert them to
// InputControllerBase.
class DesktopInputController;
class InputControllerBase;
class JoystickInputController;
class TouchInputController;

// Keeps the one of its three input controllers active that fits what the player plays with.
class InputSwitcher : public engine::Component {
 public:
  void onCreate() override;
  void onStart() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<InputSwitcher>& type);
  InputControllerBase& controllerFor(InputType type) const;
  void OnInputTypeChanged(InputType previous, InputType next);
  void OnGameStarted();
  void OnGameOverLost(bool isTutorial);
  TouchInputController* touchInputController_ = nullptr;
  DesktopInputController* desktopInputController_ = nullptr;
  JoystickInputController* joystickInputController_ = nullptr;
  engine::Only<GameController> gameController_;
  // Null until onStart; then one of the three above, not owned.
  InputControllerBase* activeInputController_ = nullptr;
};

}  // namespace KTV
