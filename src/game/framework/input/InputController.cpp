/*
 * Translates the engine's current input device into an InputType and keeps cursor, text endings
 * and listeners in step with it. onCreate reads the device once; after that onFrame compares it
 * with inputType_ and, on a difference, updates cursor and words before it raises
 * OnInputTypeChanged. A switch to touch or mouse runs the same onFrame at once from the device
 * event. The list of blockers is separate state: it decides whether HasBackInput may report the
 * cancel action.
 */
#include "game/framework/input/InputController.h"

#include <algorithm>
#include <utility>

#include "engine/core/Object.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "engine/input/Input.h"

namespace KTV {

static engine::Registered<InputController> registered;

constexpr float VIBRATION_LEVEL = 0.1f, VIBRATION_DURATION = 0.08f;

// Touch is also the answer when there is no engine Input, so a Mouse, Keyboard or Controller
// result means that one was there.
static InputType typeInUse() {
  if (!engine::Input::get()) return InputType::Touch;
  switch (engine::Input::get()->device()) {
    case engine::Device::Mouse:
      return InputType::Mouse;
    case engine::Device::Keyboard:
      return InputType::Keyboard;
    case engine::Device::Gamepad:
      return InputType::Controller;
    case engine::Device::Touch:
      break;
  }
  return InputType::Touch;
}

bool InputController::IsTouchOrMouse(KTV::InputType type) {
  return type == KTV::InputType::Touch || type == KTV::InputType::Mouse;
}
bool InputController::IsKeyboardOrController(KTV::InputType type) {
  return type == KTV::InputType::Keyboard || type == KTV::InputType::Controller;
}
bool InputController::IsMouseOrKeyboard(KTV::InputType type) {
  return type == KTV::InputType::Mouse || type == KTV::InputType::Keyboard;
}

void InputController::onCreate() {
  // A second instance destroys itself here, before it is kept across loads or listens to the
  // device.
  if (Instance() != this) return object().destroy();
  object().keepAcrossLoads();
  InitializeInput();
  if (engine::Input* input = engine::Input::get()) {
    input->deviceChanged().add(base::method<&InputController::onDeviceChanged>(this));
  }
}

void InputController::onDestroy() {
  engine::Texts::setEndings({});
  if (engine::Input* input = engine::Input::get()) {
    input->deviceChanged().remove(base::method<&InputController::onDeviceChanged>(this));
  }
}

// After a key, screens are deaf to pointers. The touch that changes this must reach its button already. A key in turn
// must not press what it has only just selected: it waits for the frame.
void InputController::onDeviceChanged(engine::Device, engine::Device) {
  // The regular onFrame afterwards finds no difference and returns, so listeners hear of the
  // change once.
  if (IsTouchOrMouse(typeInUse())) onFrame();
}

// Texts that speak of thumbs have others for whoever plays by something else.
void InputController::chooseWords() const {
  const engine::Input* input = engine::Input::get();
  std::vector<std::string> endings;
  const auto playsBy = [&](const char* device, bool alone) {
    if (alone) endings.push_back(std::string(device) + "_alone");
    endings.insert(endings.end(), {device, "_keys"});
  };
  // The most specific ending comes first: a keyboard without mouse aim gives _keyboard_alone,
  // _keyboard, _keys. Touch leaves the list empty.
  if (inputType_ == KTV::InputType::Controller) endings = {"_pad"};
  if (inputType_ == KTV::InputType::Keyboard) playsBy("_keyboard", !input->mouseAims());
  if (inputType_ == KTV::InputType::Mouse) playsBy("_mouse", !input->hasUsed(engine::Device::Keyboard));
  engine::Texts::setEndings(std::move(endings));
}

// Sets the type without raising the event; who needs the first value asks InputType().
void InputController::InitializeInput() {
  inputType_ = typeInUse();
  chooseWords();
  UpdateCursorVisibility();
}

void InputController::UpdateCursorVisibility() {
  if (engine::Input::get()) engine::Input::get()->setCursorVisible(IsMouseOrKeyboard(inputType_));
}

void InputController::onFrame() {
  const KTV::InputType previous = std::exchange(inputType_, typeInUse());
  if (previous == inputType_) return;
  UpdateCursorVisibility();
  chooseWords();
  OnInputTypeChanged.raise(previous, inputType_);
}

bool InputController::HasBackInput() const {
  return IsBackInputEnabled() && engine::Input::get() && engine::Input::get()->wentDown(UI_CANCEL_ACTION_NAME);
}

bool InputController::IsBackInputEnabled() const {
  return std::none_of(backInputBlockers_.begin(), backInputBlockers_.end(),
                      [](base::Handle blocker) { return blocker.alive(); });
}

void InputController::AddBackInputBlocker(const base::Referable& blocker) {
  // Dead handles are dropped here, so that the list does not grow with blockers that were never
  // removed.
  std::erase_if(backInputBlockers_, [](base::Handle each) { return !each.alive(); });
  backInputBlockers_.push_back(blocker.handle());
}

void InputController::RemoveBackInputBlocker(const base::Referable& blocker) {
  // Erases the first match only, so added twice and removed once leaves one entry; an unknown
  // blocker changes nothing.
  const auto found = std::find(backInputBlockers_.begin(), backInputBlockers_.end(), blocker.handle());
  if (found != backInputBlockers_.end()) backInputBlockers_.erase(found);
}

bool InputController::TryVibrateController() {
  if (inputType_ != KTV::InputType::Controller || !engine::Input::get()->canVibrate()) return false;
  engine::Input::get()->vibrate(VIBRATION_LEVEL, VIBRATION_LEVEL, VIBRATION_DURATION);
  return true;
}

}  // namespace KTV
