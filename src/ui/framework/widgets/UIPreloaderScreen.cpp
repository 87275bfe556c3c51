#include "ui/framework/widgets/UIPreloaderScreen.h"

#include "engine/core/App.h"
#include "engine/core/Type.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"

namespace KTV {

namespace {

constexpr float SHOW_DURATION = 1, SHOW_DELAY = 0.1f, HIDE_DURATION = 0.2f, PROGRESS_DURATION = 0.5f;

engine::Tween show(engine::CanvasGroup& group) {
  group.object().setActive(true);
  return engine::tweenAlpha(group, 1, SHOW_DURATION);
}

}  // namespace

void describe(engine::Type<UIPreloaderScreen>& type) {
  using T = UIPreloaderScreen;
  type.field("infinite", &T::infinite_).required();
  type.field("progressBar", &T::progressBar_).required();
  type.field("errorGroup", &T::errorGroup_).required();
  type.field("mainCanvasGroup", &T::mainCanvasGroup_).fromOwnObject().required();
  type.field("uiCanvasScaler", &T::uiCanvasScaler_).fromOwnObject().required();
  type.field("progressBarFill", &T::progressBarFill_).required();
  type.field("errorText", &T::errorText_).required();
  type.field("retryButton", &T::retryButton_).required();
  type.method("OnRetryButtonPressed", &T::OnRetryButtonPressed);
}
static engine::Registered<UIPreloaderScreen> registered;

void UIPreloaderScreen::onCreate() {
  object().keepAcrossLoads();
  progressBarFill_->setFillAmount(0);
  errorText_->setText("");
  for (engine::CanvasGroup* group : {infinite_, progressBar_, errorGroup_}) {
    group->setAlpha(0);
    group->object().setActive(false);
  }
  OnAspectChanged(ScreenUtils::AspectRatio());
  ScreenAspectChangeDetector::OnAspectChanged.add(base::method<&UIPreloaderScreen::OnAspectChanged>(this));
}

void UIPreloaderScreen::OnAspectChanged(float aspect) { uiCanvasScaler_->setMatch(aspect > ScreenUtils::WIDE ? 1 : 0); }

void UIPreloaderScreen::onFrame() {
  uiCanvasScaler_->setMatch(ScreenUtils::AspectRatio() < 1 ? 0 : 1);
  if (engine::Input::get() && engine::Input::get()->backKeyWentDown()) engine::App::get().quit();
}

void UIPreloaderScreen::onDestroy() {
  ScreenAspectChangeDetector::OnAspectChanged.remove(base::method<&UIPreloaderScreen::OnAspectChanged>(this));
  StopAllAnimations();
}

void UIPreloaderScreen::Show() { PlayShowInfinite(true); }

void UIPreloaderScreen::OnNewProgress(int progress) {
  if (progress <= 0) return;
  if (state_ != PreloadState::Progress) {
    PrepareForState(PreloadState::Progress);
    PlayShowProgressBar();
  }
  engine::tween(*progressBarFill_, &engine::Image::fillAmount, &engine::Image::setFillAmount,
                static_cast<float>(progress) / 100, PROGRESS_DURATION);
}

void UIPreloaderScreen::OnErrorMessage(const std::string& message, Action retry) {
  retry_ = std::move(retry);
  retryButton_->setActive(retry_ != nullptr);
  if (state_ != PreloadState::Error) {
    PrepareForState(PreloadState::Error);
    PlayShowError();
  }
  errorText_->setText(message);
}

void UIPreloaderScreen::OnRetryButtonPressed() {
  if (state_ != PreloadState::Error) return;
  if (progressBar_->object().isActive()) {
    PrepareForState(PreloadState::Progress);
    PlayShowProgressBar();
  } else {
    PrepareForState(PreloadState::Infinite);
    PlayShowInfinite(false);
  }
  if (const Action retry = std::exchange(retry_, {})) retry();
}

void UIPreloaderScreen::Hide(Action onComplete) {
  engine::tweenAlpha(*mainCanvasGroup_, 0, SHOW_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, onComplete = std::move(onComplete)] {
        base::guarded("after the preloader", [&] {
          if (onComplete) onComplete();
        });
        object().destroy();
      });
}

// --- the three groups; one that was shown once stays active, if unseen ---

void UIPreloaderScreen::PlayShowInfinite(bool delay) {
  state_ = PreloadState::Infinite;
  tweenInfiniteShow_ = show(*infinite_).delay(delay ? SHOW_DELAY : 0);
}

void UIPreloaderScreen::PlayShowProgressBar() {
  state_ = PreloadState::Progress;
  tweenProgressBarShow_ = show(*progressBar_).ease(engine::Ease::OutCubic);
}

void UIPreloaderScreen::PlayShowError() {
  state_ = PreloadState::Error;
  tweenErrorShow_ = show(*errorGroup_).ease(engine::Ease::OutCubic);
}

void UIPreloaderScreen::PrepareForState(PreloadState newState) {
  StopAllAnimations();
  if (newState != PreloadState::Infinite) PlayHideInfinite();
  if (newState != PreloadState::Progress) PlayHideProgress();
  if (newState != PreloadState::Error) PlayHideError();
}

void UIPreloaderScreen::PlayHideInfinite() { tweenInfiniteHide_ = engine::tweenAlpha(*infinite_, 0, HIDE_DURATION); }
void UIPreloaderScreen::PlayHideProgress() {
  tweenProgressBarHide_ = engine::tweenAlpha(*progressBar_, 0, HIDE_DURATION);
}
void UIPreloaderScreen::PlayHideError() { tweenErrorHide_ = engine::tweenAlpha(*errorGroup_, 0, HIDE_DURATION); }

void UIPreloaderScreen::StopAllAnimations() {
  for (const engine::Tween tween : {tweenInfiniteShow_, tweenInfiniteHide_, tweenProgressBarShow_,
                                    tweenProgressBarHide_, tweenErrorShow_, tweenErrorHide_}) {
    tween.kill();
  }
}

}  // namespace KTV
