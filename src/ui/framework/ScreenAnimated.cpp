/*
 * Lets a screen appear and vanish part by part. onCreate gathers what moves: the canvas groups as
 * parts, the rects that may slide, backdrops that only fade, and the shade behind them. Entering
 * and leaving build a sequence from these lists with the times of the animation asset, and Play
 * runs it and reports the end. The lists are filled once, so parts added later are not animated.
 */
#include "ui/framework/ScreenAnimated.h"

#include <algorithm>

#include "engine/core/Assets.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "game/framework/TimeController.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"

namespace KTV {

void describe(engine::Type<ScreenAnimated>& type) {
  using T = ScreenAnimated;
  type.base<ScreenBase>();
  type.field("canvasGroupsToTween", &T::canvasGroupsToTween_);
  type.field("backgroundImageToFade", &T::backgroundImageToFade_);
  type.field("tweenAnimationInfo", &T::tweenAnimationInfo_);
}

// A button's face is a group, too, but no part of its own.
static void findParts(const engine::Object& below, std::vector<engine::CanvasGroup*>& parts) {
  for (const auto& child : below.children()) {
    // Skips the button together with everything below it.
    if (child->get<engine::Selectable>()) continue;
    if (auto* group = child->get<engine::CanvasGroup>()) {
      // The search ends at a group, so groups nested in it fade with it and are no parts
      // themselves.
      parts.push_back(group);
    } else {
      findParts(*child, parts);
    }
  }
}

static bool isBelow(const engine::Object& object, const engine::Object& above) {
  // Starts with the object itself, which therefore counts as below itself.
  const engine::Object* each = &object;
  while (each && each != &above) each = each->parent();
  return each;
}

static bool standsInTheMiddle(const engine::UiRect& rect) {
  // Both sets of the rect's values must be at zero, because UpdateOrientation puts a sliding part
  // back to exactly that position.
  return rect.values(false).position == engine::Vec2{} && rect.values(true).position == engine::Vec2{};
}

void ScreenAnimated::onCreate() {
  // An asset set in content wins over the common one; with neither, creation fails here and not at
  // the first animation.
  if (!tweenAnimationInfo_) {
    tweenAnimationInfo_ = dynamic_cast<KTV::ScreenTweenAnimationInfo*>(engine::Assets::find("screens/Animation"));
  }
  if (!tweenAnimationInfo_) throw std::runtime_error("no asset says how it opens");
  // Groups named in content replace the search altogether.
  if (canvasGroupsToTween_.empty()) findParts(object(), canvasGroupsToTween_);
  for (engine::CanvasGroup* group : canvasGroupsToTween_) {
    // Parts that do not slide get a null, which keeps both lists the same length and lets
    // FadeCanvasGroups use one index for both.
    uiRectsToTween_.push_back(standsInTheMiddle(group->rect()) ? &group->rect() : nullptr);
  }
  if (!backgroundImageToFade_) {
    if (const engine::Object* shade = object().find("Shade")) backgroundImageToFade_ = shade->get<engine::Image>();
  }
  // Direct children that draw something but neither hold a part nor have a group would stay fully
  // visible during the fade. They get a group of their own here, after the search for parts, so
  // that they are not taken for parts.
  for (const auto& child : object().children()) {
    const bool isOfPart = std::ranges::any_of(
        canvasGroupsToTween_, [&](const engine::CanvasGroup* part) { return isBelow(part->object(), *child); });
    if (isOfPart || child->get<engine::CanvasGroup>() || !child->getInChildren<engine::Graphic>()) continue;
    backdrops_.push_back(&child->add<engine::CanvasGroup>());
  }
  // Taken before any animation changes it; entering fades up to this value and leaving starts from
  // it.
  if (backgroundImageToFade_) backgroundImageDefaultAlpha_ = backgroundImageToFade_->alpha();
}

// What was turned away while it moved comes back to its place.
void ScreenAnimated::UpdateOrientation(ScreenOrientation orientation) {
  ScreenBase::UpdateOrientation(orientation);
  // A reset now would interfere with the move tweens that are still running.
  if (IsAnimating) return;
  for (engine::UiRect* rect : uiRectsToTween_) {
    if (rect) rect->setAnchoredPosition({});
  }
}

void ScreenAnimated::PlayEnterAnimation() {
  // The shade takes no touches while the screen is entering and gets them back when the sequence
  // ends.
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
  // Not turned on again at the end of leaving; the next entering does that.
  UpdateBackgroundImageToFadeRaycastTarget(false);
  const engine::Sequence sequence = engine::sequence();
  FadeCanvasGroups(sequence, false);
  FadeBackgroundImage(sequence, backgroundImageDefaultAlpha_, 0, tweenAnimationInfo_->HideDurationPerItem());
  Play(sequence, [this] { OnExitAnimationCompleted(); });
}

void ScreenAnimated::Play(engine::Sequence sequence, Action onComplete) {
  animation_ = sequence;
  sequence.unscaled(TimeController::DevIgnoreUITimeScale).owner(*this).onComplete(std::move(onComplete));
  // The callback is already attached at this point, so a screen without animation takes the same
  // way to its end, only at once.
  if (!IsAnimated) sequence.complete();
}

void ScreenAnimated::FadeCanvasGroups(engine::Sequence sequence, bool useShowSettings) {
  const float delay =
      useShowSettings ? tweenAnimationInfo_->ShowDelayBetweenItems() : tweenAnimationInfo_->HideDelayBetweenItems();
  const float duration =
      useShowSettings ? tweenAnimationInfo_->ShowDurationPerItem() : tweenAnimationInfo_->HideDurationPerItem();
  // Backdrops start together at 0 without the delay between parts, going from 0 to 1 when shown
  // and from 1 to 0 when hidden.
  for (engine::CanvasGroup* group : backdrops_) {
    const float from = useShowSettings ? 0 : 1;
    sequence.insert(0, engine::tweenAlpha(*group, 1 - from, duration).from(from));
  }
  for (size_t i = 0; i < canvasGroupsToTween_.size(); ++i) {
    // Parts follow one another in list order: with a delay of 0.1 the third one starts at 0.2.
    // Fade and slide of the same part start together.
    const float at = static_cast<float>(i) * delay;
    sequence.insert(at, GetFadeTweener(*canvasGroupsToTween_[i], useShowSettings));
    if (uiRectsToTween_[i]) sequence.insert(at, GetMoveTweener(*uiRectsToTween_[i], useShowSettings));
  }
}

void ScreenAnimated::FadeBackgroundImage(engine::Sequence sequence, float startAlpha, float targetAlpha,
                                         float duration) {
  if (!backgroundImageToFade_) return;
  // The start value is given explicitly, so the fade does not depend on the alpha an interrupted
  // animation left behind.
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
