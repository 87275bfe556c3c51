/*
 * Shows a bundle's description and, for a timed product, fades between it and the time left.
 * Initalize resets both labels and then starts two routines: one rewrites the timer text, the
 * other swaps which label is visible. They share only the labels and the product.
 */
#include "ui/store/offers/UIStoreSpecialRewardDescPanel.h"

#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"
#include "ui/store/offers/OfferTime.h"
#include "ui/store/shop/StoreVisualData.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f, TURN_DURATION = 5;

void describe(engine::Type<UIStoreSpecialRewardDescPanel>& type) {
  using T = UIStoreSpecialRewardDescPanel;
  type.field("descText", &T::descText_).required();
  type.field("timer", &T::timer_).required();
  type.field("expiresInStr", &T::expiresInStr_);
}
static engine::Registered<UIStoreSpecialRewardDescPanel> registered;

void UIStoreSpecialRewardDescPanel::Initalize(std::shared_ptr<kvlib::MetaProduct> metaProduct,
                                              const std::string& descText) {
  storedMetaProduct_ = std::move(metaProduct);
  timer_->object().setActive(IsTimed());
  // The description starts visible and the timer hidden, which is the state TakeTurns assumes when
  // it begins.
  timer_->setAlpha(0);
  descText_->setAlpha(1);
  const bool usesOwn = descText.empty() && storedMetaProduct_;
  descText_->setText(usesOwn ? storeVisualData_->GetProductDescFromId(storedMetaProduct_->id) : descText);
  TimeController::ExecuteDelayedAction(this, [this] {
    // Both old routines are stopped first, so filling the panel again doesn't leave two pairs
    // working on the same labels.
    stop(countdown_);
    stop(turns_);
    if (!IsTimed() || !isActive()) return;
    countdown_ = start(CountDown());
    turns_ = start(TakeTurns());
  });
}

engine::Routine UIStoreSpecialRewardDescPanel::CountDown() {
  while (IsTimed() && storedMetaProduct_->getTimeLeft() > 0) {
    timer_->setText(expiresInStr_.get() + " " + OfferTime(storedMetaProduct_->getTimeLeft()));
    co_await engine::realSeconds(1);
  }
}

engine::Routine UIStoreSpecialRewardDescPanel::TakeTurns() {
  engine::Label *shown = descText_, *next = timer_;
  for (;;) {
    // The wait runs on during the fades. At 5 s the shown label fades out for 0.3 s, then the
    // other fades in for 0.3 s; the next turn starts at 10 s, so each later text stands fully
    // visible for about 4.4 s.
    co_await engine::realSeconds(TURN_DURATION);
    engine::sequence()
        .append(engine::tweenAlpha(*shown, 0, FADE_DURATION))
        .append(engine::tweenAlpha(*next, 1, FADE_DURATION))
        .owner(*this)
        .unscaled(TimeController::DevIgnoreUITimeScale);
    std::swap(shown, next);
  }
}

}  // namespace KTV
