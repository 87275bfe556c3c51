#pragma once

#include <functional>

#include "engine/core/Asset.h"

namespace KTV {

// Holds back what a tutorial doesn't want yet, and tells when the player tries it.
class TutorialTouchInputBlocker : public engine::Asset {
 public:
  enum class InputTypeBlocked { INPUT_AIM = 0, INPUT_TAP_FIRE = 1, INPUT_BOTH = 2 };

  bool IsBlockingAimInput() const { return isBlockingAimInput_; }
  void SetIsBlockingAimInput(bool blocking) { isBlockingAimInput_ = blocking; }
  bool IsBlockingAutoAimInput() const { return isBlockingAutoAimInput_; }
  void SetIsBlockingAutoAimInput(bool blocking) { isBlockingAutoAimInput_ = blocking; }
  void Initialize(std::function<void(InputTypeBlocked)> onBlockedInputUsed);
  void OnBlockedInputUsed(InputTypeBlocked input);

 private:
  bool isBlockingAimInput_ = false, isBlockingAutoAimInput_ = false;
  std::function<void(InputTypeBlocked)> onBlockedInputUsed_;
};

}  // namespace KTV
