/*
 * Switches a button between its play image and a preloader while an ad is awaited. With or without
 * the cross-fade it ends in the same settled state, and until then the button does not react.
 */
#include "ui/framework/widgets/UIAdsButton.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/TimeController.h"
#include "ui/framework/TweenButton.h"

namespace KTV {

void describe(engine::Type<UIAdsButton>& type) {
  type.field("tweenButton", &UIAdsButton::tweenButton_).fromOwnObject().required();
  type.field("preloader", &UIAdsButton::preloader_).required();
  type.field("playImage", &UIAdsButton::playImage_).required();
}
static engine::Registered<UIAdsButton> registered;

void UIAdsButton::Initialize() {
  preloader_->setAlpha(1);
  playImage_->setAlpha(1);
  OnWaitingForAd(false, false);
}

void UIAdsButton::OnWaitingForAd(bool isWaiting, bool animate) {
  // An older fade left running would call its own settle at the end and bring the former state
  // back.
  Release();
  tweenButton_->setInteractable(false);
  const auto settle = [this, isWaiting] {
    preloader_->object().setActive(isWaiting);
    playImage_->object().setActive(!isWaiting);
    tweenButton_->setInteractable(!isWaiting);
  };
  if (!animate) return settle();
  // Both have to be active to be seen fading; settle switches one of them off afterwards.
  preloader_->object().setActive(true);
  playImage_->object().setActive(true);
  // When waiting starts, from is 0: the preloader goes from 0 to 1 and the play image from 1 to 0.
  // When it ends, the other way round.
  const float from = isWaiting ? 0 : 1;
  tween_ = engine::sequence()
               .insert(0, engine::tweenAlpha(*preloader_, 1 - from, FADE_TIME).from(from))
               .insert(0, engine::tweenAlpha(*playImage_, from, FADE_TIME).from(1 - from))
               .owner(*this)
               .unscaled(TimeController::DevIgnoreUITimeScale)
               .onComplete(settle);
}

void UIAdsButton::Release() { tween_.kill(); }

}  // namespace KTV
