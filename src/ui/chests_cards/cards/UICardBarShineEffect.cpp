/*
 * Repeats a light sweep and a small pulse over a progress bar for as long as the given card can be
 * upgraded. ToggleShineEffect stores the card, resets whatever was running and starts the shine
 * coroutine, which waits a random time, sweeps, and then asks the card again. Disabling stops the
 * loop, and it takes another ToggleShineEffect call to start it anew.
 */
#include "ui/chests_cards/cards/UICardBarShineEffect.h"

#include "GCore/core/ICard.h"
#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"

namespace KTV {

constexpr float SHINE_DURATION = 1.5f, PULSE_SCALE = 1.05f, PULSE_DURATION = 0.3f;

void describe(engine::Type<UICardBarShineEffect>& type) {
  type.field("shineImage", &UICardBarShineEffect::shineImage_).required();
  type.field("cardProgressBarRT", &UICardBarShineEffect::cardProgressBarRT_).required();
}
static engine::Registered<UICardBarShineEffect> registered;

// The resting x is read once from the layout, and a sweep ends at its negation: a light resting at
// -200 travels to 200.
void UICardBarShineEffect::onCreate() { start_ = shineImage_->anchoredPosition().x; }

void UICardBarShineEffect::ToggleShineEffect(kvlib::ICard* card) {
  cardInfo_ = card;
  onDisable();
  if (!card || !card->canUpgrade()) return;
  isFirst_ = true;
  shineRoutine_ = start(shine());
}

void UICardBarShineEffect::onDisable() {
  stop(shineRoutine_);
  // The sweep has to be killed before the light is put back, or it would go on moving it.
  passing_.kill();
  shineImage_->setAnchoredX(start_);
}

engine::Routine UICardBarShineEffect::shine() {
  while (cardInfo_ && cardInfo_->canUpgrade()) {
    const float wait = isFirst_ ? base::sharedRandom().range(0.5f, 1.5f) : base::sharedRandom().range(2.5f, 4.0f);
    co_await engine::seconds(wait);
    isFirst_ = false;
    passing_ = engine::tween<float>(
                   *shineImage_, [this] { return shineImage_->anchoredPosition().x; },
                   [this](float x) { shineImage_->setAnchoredX(x); }, -start_, SHINE_DURATION)
                   .ease(engine::Ease::OutCirc)
                   .unscaled(TimeController::DevIgnoreUITimeScale)
                   .onComplete([this] { shineImage_->setAnchoredX(start_); });
    engine::Object& bar = cardProgressBarRT_->object();
    engine::sequence()
        .append(engine::tweenScale(bar, PULSE_SCALE, PULSE_DURATION).ease(engine::Ease::OutCirc))
        .append(engine::tweenScale(bar, 1, PULSE_DURATION).ease(engine::Ease::OutCirc))
        .unscaled(TimeController::DevIgnoreUITimeScale);
  }
}

}  // namespace KTV
