#pragma once

#include <vector>

#include "engine/tween/Tween.h"
#include "ui/framework/ScreenBase.h"

namespace KTV {

// A screen whose parts fade and slide in one after the other, over a background that fades.
//
// Unless content names them, the parts are the uppermost canvas groups below it, in their order, and the background is
// the child 'Shade'. What stands in the middle of its parent slides, like a window; anything else only fades. Whatever
// belongs to no part comes and goes with the background.
class ScreenAnimated : public ScreenBase {
 public:
  KTV::ScreenTweenAnimationInfo* ScreenTweenAnimationInfo() const { return tweenAnimationInfo_; }

  void PlayEnterAnimation() override;
  void PlayExitAnimation() override;
  void CompleteAnimation() override { animation_.complete(); }
  void onCreate() override;

 protected:
  friend void describe(engine::Type<ScreenAnimated>& type);
  virtual engine::Tween GetFadeTweener(engine::CanvasGroup& group, bool useShowSettings);
  virtual engine::Tween GetMoveTweener(engine::UiRect& rect, bool useShowSettings);
  virtual void FadeCanvasGroups(engine::Sequence sequence, bool useShowSettings);
  virtual void FadeBackgroundImage(engine::Sequence sequence, float startAlpha, float targetAlpha, float duration);
  virtual void UpdateBackgroundImageToFadeRaycastTarget(bool isTarget);

  void UpdateOrientation(ScreenOrientation orientation) override;

  std::vector<engine::CanvasGroup*> canvasGroupsToTween_;
  engine::Image* backgroundImageToFade_ = nullptr;
  KTV::ScreenTweenAnimationInfo* tweenAnimationInfo_ = nullptr;

 private:
  void Play(engine::Sequence sequence, Action onComplete);

  std::vector<engine::CanvasGroup*> backdrops_;
  std::vector<engine::UiRect*> uiRectsToTween_;  // none for a part that only fades
  float backgroundImageDefaultAlpha_ = 1;
  engine::Sequence animation_;
};
void describe(engine::Type<ScreenAnimated>& type);

}  // namespace KTV
