#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// Covers the start of the game: a spinner, then a bar, or an error with a button to try again. Belongs to no screen
// manager and ends with Hide().
class UIPreloaderScreen : public engine::Component {
 public:
  enum class PreloadState { None = 0, Infinite = 1, Progress = 2, Error = 3 };
  static engine::Only<UIPreloaderScreen> Instance() { return {}; }  // none once it has gone

  void Show();
  void OnNewProgress(int progress);                               // percent
  void OnErrorMessage(const std::string& message, Action retry);  // none: trying again is no use
  void OnRetryButtonPressed();
  void Hide(Action onComplete);
  PreloadState State() const { return state_; }

  void onCreate() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<UIPreloaderScreen>& type);
  void OnAspectChanged(float aspect);
  void PlayShowInfinite(bool delay);
  void PlayShowProgressBar();
  void PlayShowError();
  void PrepareForState(PreloadState newState);
  void PlayHideInfinite();
  void PlayHideProgress();
  void PlayHideError();
  void StopAllAnimations();

  engine::CanvasGroup* infinite_ = nullptr;
  engine::CanvasGroup* progressBar_ = nullptr;
  engine::CanvasGroup* errorGroup_ = nullptr;
  engine::CanvasGroup* mainCanvasGroup_ = nullptr;
  engine::Canvas* uiCanvasScaler_ = nullptr;
  engine::Image* progressBarFill_ = nullptr;
  engine::Label* errorText_ = nullptr;
  engine::Object* retryButton_ = nullptr;
  PreloadState state_ = PreloadState::None;
  Action retry_;
  engine::Tween tweenInfiniteShow_, tweenInfiniteHide_, tweenProgressBarShow_, tweenProgressBarHide_, tweenErrorShow_,
      tweenErrorHide_;
};

}  // namespace KTV
