#include "game/levels/tutorial/TutorialTouchInputBlocker.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<TutorialTouchInputBlocker> registered;

void TutorialTouchInputBlocker::Initialize(std::function<void(InputTypeBlocked)> onBlockedInputUsed) {
  onBlockedInputUsed_ = std::move(onBlockedInputUsed);
}

void TutorialTouchInputBlocker::OnBlockedInputUsed(InputTypeBlocked input) {
  if (isBlockingAimInput_ && isBlockingAutoAimInput_) input = InputTypeBlocked::INPUT_BOTH;
  if (onBlockedInputUsed_) onBlockedInputUsed_(input);
}

}  // namespace KTV
