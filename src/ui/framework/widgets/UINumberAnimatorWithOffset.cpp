#include "ui/framework/widgets/UINumberAnimatorWithOffset.h"

#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"

namespace KTV {

void describe(engine::Type<UINumberAnimatorWithOffset>& type) {
  type.base<NumberAnimator>();
  type.field("moveExternalTransforms", &UINumberAnimatorWithOffset::moveExternalTransforms_);
  type.field("offsetHigherDigits", &UINumberAnimatorWithOffset::offsetHigherDigits_);
}
static engine::Registered<UINumberAnimatorWithOffset> registered;

void UINumberAnimatorWithOffset::SetCurrentAmountAsFormattedText(const std::string& prefix,
                                                                 const std::string& postfix) {
  const int before = text_->characters();
  NumberAnimator::SetCurrentAmountAsFormattedText(prefix, postfix);
  Shift(before);
}

void UINumberAnimatorWithOffset::SetAmountAsFormattedText(int amount, const std::string& prefix,
                                                          const std::string& postfix) {
  const int before = text_->characters();
  NumberAnimator::SetAmountAsFormattedText(amount, prefix, postfix);
  Shift(before);
}

void UINumberAnimatorWithOffset::Shift(int lengthBefore) {
  const int more = std::max(text_->characters() - 1, 0) - std::max(lengthBefore - 1, 0);
  const float shift = offsetHigherDigits_ * static_cast<float>(more) * 0.9f;
  if (shift == 0) return;
  for (engine::UiRect* rect : moveExternalTransforms_) rect->setAnchoredX(rect->anchoredPosition().x + shift);
}

}  // namespace KTV
