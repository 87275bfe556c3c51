/*
 * Shows an amount whose picture depends on its size, on top of the flight that UICurrencyFlight
 * provides. Show sets picture and number and, if animated, fades the whole group in.
 */
#include "ui/level/results/rewards/UINewPurchaseSuccessContainer.h"

#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/TimeController.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f;

void describe(engine::Type<UINewPurchaseSuccessContainer>& type) { type.base<UICurrencyFlight>(); }
static engine::Registered<UINewPurchaseSuccessContainer> registered;

void UINewPurchaseSuccessContainer::Show(int count, RewardType type, bool animated, Action completeCB) {
  ShowAmount(particleCountData_->GetSpriteFromVal(count, type), engine::format("{0:N0}", count));
  if (!animated) return;
  // Without the animation the group keeps the alpha it has; only this path starts it from 0.
  canvasGroup_->setAlpha(0);
  engine::tweenAlpha(*canvasGroup_, 1, FADE_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([completeCB = std::move(completeCB)] {
        if (completeCB) completeCB();
      });
}

}  // namespace KTV
