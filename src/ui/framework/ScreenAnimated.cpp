#include "ui/framework/ScreenAnimated.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"

namespace KTV {

void describe(engine::Type<ScreenAnimated>& type) {
  using T = ScreenAnimated;
  type.base<ScreenBase>();
  type.field("canvasGroupsToTween", &T::canvasGroupsToTween_);
  type.field("backgroundImageToFade", &T::backgroundImageToFade_);
  type.field("tweenAnimationInfo", &T::tweenAnimationInfo_).required();
}

void ScreenAnimated::onCreate() {
  for (engine::CanvasGroup* group : canvasGroupsToTween_) uiRectsToTween_.push_back(&group->rect());
  if (backgroundImageToFade_) backgroundImageDefaultAlpha_ = backgroundImageToFade_->alpha();
}

void ScreenAnimated::PlayEnterAnimation() {
  UpdateBackgroundImageToFadeRaycastTarget(false);
  const engine::Sequence sequence = engine::sequence();
  FadeCanvasGroups(sequence, true);
  FadeBackgroundImage(sequence, 0, backgroundImageDefaultAlpha_, tweenAnimationInfo_->ShowDurationPerItem());
  Play(sequence, [this] {
    UpdateBackgroundImageToFadeRaycastTarget(true);
    OnEnterAnimationCompleted();
  });
}

void ScreenAnimated::PlayExitAnimation() {
  UpdateBackgroundImageToFadeRaycastTarget(false);
  const engine::Sequence sequence = engine::sequence();
  FadeCanvasGroups(sequence, false);
  FadeBackgroundImage(sequence, backgroundImageDefaultAlpha_, 0, tweenAnimationInfo_->HideDurationPerItem());
  Play(sequence, [this] { OnExitAnimationCompleted(); });
}

void ScreenAnimated::Play(engine::Sequence sequence, Action onComplete) {
  animation_ = sequence;
  sequence.unscaled(TimeController::DevIgnoreUITimeScale).owner(*this).onComplete(std::move(onComplete));
  if (!IsAnimated) sequence.complete();
}

void ScreenAnimated::FadeCanvasGroups(engine::Sequence sequence, bool useShowSettings) {
  const float delay = useShowSettings ? tweenAnimationInfo_->ShowDelayBetweenItems()
                                      : tweenAnimationInfo_->HideDelayBetweenItems();
  for (size_t i = 0; i < canvasGroupsToTween_.size(); ++i) {
    const float at = static_cast<float>(i) * delay;
    sequence.insert(at, GetFadeTweener(*canvasGroupsToTween_[i], useShowSettings));
    sequence.insert(at, GetMoveTweener(*uiRectsToTween_[i], useShowSettings));
  }
}

void ScreenAnimated::FadeBackgroundImage(engine::Sequence sequence, float startAlpha, float targetAlpha,
                                         float duration) {
  if (!backgroundImageToFade_) return;
  sequence.insert(0, engine::tweenAlpha(*backgroundImageToFade_, targetAlpha, duration).from(startAlpha));
}

engine::Tween ScreenAnimated::GetFadeTweener(engine::CanvasGroup& group, bool useShowSettings) {
  return tweenAnimationInfo_->GetFadeTweener(group, useShowSettings);
}

engine::Tween ScreenAnimated::GetMoveTweener(engine::UiRect& rect, bool useShowSettings) {
  return tweenAnimationInfo_->GetMoveTweener(rect, useShowSettings);
}

void ScreenAnimated::UpdateBackgroundImageToFadeRaycastTarget(bool isTarget) {
  if (backgroundImageToFade_) backgroundImageToFade_->setTouchable(isTarget);
}

}  // namespace KTV
