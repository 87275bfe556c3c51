#include "ui/level/WordsForInput.h"

#include "game/framework/input/InputController.h"

namespace KTV {

std::string wordsForInput(const engine::LocalText& forTouch, const engine::LocalText& forKeys) {
  const InputController* input = InputController::Instance();
  const bool isTouch = !input || input->InputType() == InputType::Touch;
  return (isTouch || forKeys.empty() ? forTouch : forKeys).get();
}

}  // namespace KTV
