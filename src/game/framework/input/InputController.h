#pragma once

#include "base/Event.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/input/Input.h"
#include "game/framework/Types.h"

namespace KTV {

enum class InputType { Touch = 0, Mouse = 1, Keyboard = 2, Controller = 3 };

// Knows what the player plays with, and owns the way back: whoever must not be left by it blocks it. One lives for the
// whole process.
class InputController : public engine::Component {
 public:
  static constexpr const char* UI_CANCEL_ACTION_NAME = "UICancel";
  static inline base::Event<KTV::InputType, KTV::InputType> OnInputTypeChanged;  // previous, new

  static engine::Only<InputController> Instance() { return {}; }

  KTV::InputType InputType() const { return inputType_; }
  static bool IsTouchOrMouse(KTV::InputType type);
  static bool IsKeyboardOrController(KTV::InputType type);
  static bool IsMouseOrKeyboard(KTV::InputType type);

  bool HasBackInput() const;
  bool IsBackInputEnabled() const;
  // As often as it was added it has to be removed. One that is destroyed blocks no more.
  void AddBackInputBlocker(const base::Referable& blocker);
  void RemoveBackInputBlocker(const base::Referable& blocker);

  bool TryVibrateController();
  void InitializeInput();
  void UpdateCursorVisibility();

  void onCreate() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  void onDeviceChanged(engine::Device previous, engine::Device current);
  void chooseWords() const;
  KTV::InputType inputType_ = KTV::InputType::Touch;
  std::vector<base::Handle> backInputBlockers_;
};

}  // namespace KTV
