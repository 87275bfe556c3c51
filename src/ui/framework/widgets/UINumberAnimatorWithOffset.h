#pragma once

#include <vector>

#include "ui/framework/NumberAnimator.h"

namespace KTV {

// Moves its neighbours aside when it gets longer.
class UINumberAnimatorWithOffset : public NumberAnimator {
 protected:
  void SetCurrentAmountAsFormattedText(const std::string& prefix, const std::string& postfix) override;
  void SetAmountAsFormattedText(int amount, const std::string& prefix, const std::string& postfix) override;

 private:
  friend void describe(engine::Type<UINumberAnimatorWithOffset>& type);
  void Shift(int lengthBefore);
  std::vector<engine::UiRect*> moveExternalTransforms_;
  float offsetHigherDigits_ = -47;  // units for each character
};

}  // namespace KTV
