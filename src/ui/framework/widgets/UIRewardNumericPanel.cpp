#include "ui/framework/widgets/UIRewardNumericPanel.h"

#include "engine/core/Type.h"
#include "ui/framework/NumberAnimator.h"
#include "ui/framework/widgets/UIDotColorImagesContainer.h"

namespace KTV {

void describe(engine::Type<UIRewardNumericPanel>& type) {
  using T = UIRewardNumericPanel;
  type.field("dotImagesContainer", &T::dotImagesContainer_).fromOwnObject().required();
  type.field("numberAnimator", &T::numberAnimator_).fromChildren().required();
}
static engine::Registered<UIRewardNumericPanel> registered;

void UIRewardNumericPanel::UpdateNumericValueInstant(int value) { numberAnimator_->SetNumberInstant(value); }

void UIRewardNumericPanel::UpdateNumericValueAnimated(int value, float duration, Action completeCB) {
  numberAnimator_->SetNumberAnimated(value, {}, {}, duration);
  IsInAnimationState = true;
  dotImagesContainer_->Animate(
      [this, completeCB = std::move(completeCB)] {
        IsInAnimationState = false;
        if (completeCB) completeCB();
      },
      false);
}

}  // namespace KTV
