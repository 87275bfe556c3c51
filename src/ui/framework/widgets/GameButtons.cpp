/*
 * Three kinds of button built on TweenButton, which differ in what they add to it: nothing, a
 * background that grows when highlighted, or other click sounds.
 */
#include "ui/framework/widgets/GameButtons.h"

#include "engine/render/Sprite.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<UICardTweenButton>& type) { type.base<TweenButton>(); }
static engine::Registered<UICardTweenButton> cardRegistered;

void describe(engine::Type<UIMapTweenButton>& type) {
  type.base<TweenButton>();
  type.field("background", &UIMapTweenButton::background_).fromChildren().required();
}
static engine::Registered<UIMapTweenButton> mapRegistered;

// The base class still does its own transition; this adds only the scale of the background.
void UIMapTweenButton::doStateTransition(State state, bool instant) {
  TweenButton::doStateTransition(state, instant);
  const float scale = state == State::Highlighted ? 1.01f : 1;
  if (instant) {
    background_->object().setScale(scale);
  } else {
    // Uses the fade time of the button's colours, so that size and colour finish together.
    engine::tweenScale(background_->object(), scale, colors().fadeDuration)
        .unscaled(TimeController::DevIgnoreUITimeScale);
  }
}

void describe(engine::Type<UIBackTweenButton>& type) {
  using T = UIBackTweenButton;
  type.base<TweenButton>();
  type.field("backButtonSound", &T::backButtonSound_);
  type.field("tabButtonSound", &T::tabButtonSound_);
  type.field("isBackButton", &T::isBackButton_);
  type.field("isTabClick", &T::isTabClick_);
}
static engine::Registered<UIBackTweenButton> backRegistered;

void UIBackTweenButton::PlayClickSound() {
  // With neither flag set it sounds like a plain button. The flags do not exclude each other: with
  // both set, both sounds are played.
  if (!isBackButton_ && !isTabClick_) return TweenButton::PlayClickSound();
  if (!audioControllerBase_) return;
  if (isBackButton_) audioControllerBase_->PlayUISound(backButtonSound_);
  if (isTabClick_) audioControllerBase_->PlayUISound(tabButtonSound_);
}

}  // namespace KTV
