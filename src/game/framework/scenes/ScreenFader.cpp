/*
 * Drives two full-screen images by their alpha: the black of a fade and the dusk used in the hub.
 * A fade-in starts at once, while a fade-out is stored in fadeOut_ and started by a delayed
 * action. EndFadeOut finishes it, whether the tween has run out or a new transition cuts it short.
 */
#include "game/framework/scenes/ScreenFader.h"

#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"

namespace KTV {

constexpr float DUSK_DURATION = 0.3f;

void describe(engine::Type<ScreenFader>& type) {
  type.field("defaultSortingOrder", &ScreenFader::defaultSortingOrder_);
  type.field("aboveUISortingOrder", &ScreenFader::aboveUISortingOrder_);
  type.field("canvas", &ScreenFader::canvas_).fromOwnObject().required();
  type.field("fadeImage", &ScreenFader::fadeImage_).required();
  type.field("duskImage", &ScreenFader::duskImage_).required();
}
static engine::Registered<ScreenFader> registered;

void ScreenFader::UpdateSortingOrder(bool isAboveUI) {
  canvas_->setOrder(isAboveUI ? aboveUISortingOrder_ : defaultSortingOrder_);
}

void ScreenFader::SetInHub(bool isInHub) {
  // The old tween goes first, or two would pull the same alpha in different directions.
  duskTween_.kill();
  duskTween_ =
      engine::tweenAlpha(*duskImage_, isInHub ? 1 : 0, DUSK_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
}

void ScreenFader::CreateFadeInTweener(float delay, float duration, Action onStartCallback, Action onCompleteCallback) {
  CreateFadeTweener(1, delay, duration, std::move(onStartCallback), std::move(onCompleteCallback));
}

void ScreenFader::CreateFadeOutTweener(float delay, float duration, Action onStartCallback, Action onCompleteCallback) {
  fadeOut_ = {delay, duration, std::move(onStartCallback), std::move(onCompleteCallback)};
  TimeController::ExecuteDelayedAction(this, base::method<&ScreenFader::startFadeOut>(this));
}

void ScreenFader::startFadeOut() {
  // Does nothing if EndFadeOut has withdrawn the request meanwhile. Completion goes through
  // EndFadeOut too, so the caller is answered once either way.
  if (fadeOut_) CreateFadeTweener(0, fadeOut_->delay, fadeOut_->duration, fadeOut_->onStart, [this] { EndFadeOut(); });
}

void ScreenFader::EndFadeOut() {
  if (!fadeOut_) return;
  tween_.kill();
  // The callback is taken out and the request cleared before the call, because it may despawn this
  // fader or ask for another fade.
  const Action onComplete = std::move(fadeOut_->onComplete);
  fadeOut_.reset();
  if (onComplete) onComplete();
}

void ScreenFader::CreateFadeTweener(float targetAlpha, float delay, float duration, Action onStartCallback,
                                    Action onCompleteCallback) {
  // Fading to clear takes the dusk away as well, which would otherwise stay after a closed map.
  if (targetAlpha == 0) SetInHub(false);
  tween_ = engine::tweenAlpha(*fadeImage_, targetAlpha, duration)
               .delay(delay)
               .unscaled(TimeController::DevIgnoreUITimeScale)
               .onStart(std::move(onStartCallback))
               .onComplete(std::move(onCompleteCallback));
}

}  // namespace KTV
