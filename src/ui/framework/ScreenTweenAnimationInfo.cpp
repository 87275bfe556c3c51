/*
 * Builds the tweens that bring one part of a screen in or take it out, from values set in content.
 * A caller asks for a fade and a move per part, and useShowSettings picks the show or the hide
 * half of the settings for both. The delays between items aren't applied here; whoever lines up
 * the parts has to add them.
 */
#include "ui/framework/ScreenTweenAnimationInfo.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<ScreenTweenAnimationInfo>& type) {
  using T = ScreenTweenAnimationInfo;
  type.field("showCurve", &T::showCurve_);
  type.field("hideCurve", &T::hideCurve_);
  type.field("showMovementDistance", &T::showMovementDistance_);
  type.field("hideMovementDistance", &T::hideMovementDistance_);
  type.field("hiddenAlpha", &T::hiddenAlpha_);
  type.field("showMovementDistanceX", &T::showMovementDistanceX_);
  type.field("hideMovementDistanceX", &T::hideMovementDistanceX_);
  type.field("showDurationPerItem", &T::showDurationPerItem_);
  type.field("hideDurationPerItem", &T::hideDurationPerItem_);
  type.field("showDelayBetweenItems", &T::showDelayBetweenItems_);
  type.field("hideDelayBetweenItems", &T::hideDelayBetweenItems_);
}
static engine::Registered<ScreenTweenAnimationInfo> registered;

// Showing runs from hiddenAlpha_ to 1 and hiding from 1 to hiddenAlpha_. The start is fixed, so a
// part caught halfway doesn't continue from its present alpha.
engine::Tween ScreenTweenAnimationInfo::GetFadeTweener(engine::CanvasGroup& group, bool useShowSettings) const {
  return engine::tweenAlpha(group, useShowSettings ? 1 : hiddenAlpha_,
                            useShowSettings ? showDurationPerItem_ : hideDurationPerItem_)
      .from(useShowSettings ? hiddenAlpha_ : 1.0f)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

engine::Tween ScreenTweenAnimationInfo::GetMoveTweener(engine::UiRect& rect, bool useShowSettings) const {
  // The offset from the resting place, which is anchored position zero: with a show distance of
  // -50 the part starts at (0, -50) and ends at (0, 0). Hiding goes from zero to its own offset.
  const engine::Vec2 away = useShowSettings ? engine::Vec2{showMovementDistanceX_, showMovementDistance_}
                                            : engine::Vec2{hideMovementDistanceX_, hideMovementDistance_};
  if (away.x == 0 && away.y == 0) return {};
  const engine::Curve& curve = useShowSettings ? showCurve_ : hideCurve_;
  engine::Tween tween = engine::tween(rect, &engine::UiRect::anchoredPosition, &engine::UiRect::setAnchoredPosition,
                                      useShowSettings ? engine::Vec2{} : away,
                                      useShowSettings ? showDurationPerItem_ : hideDurationPerItem_)
                            .from(useShowSettings ? away : engine::Vec2{})
                            .unscaled(TimeController::DevIgnoreUITimeScale);
  // Without a curve in content the tween keeps its default easing.
  return curve.empty() ? tween : tween.ease(curve);
}

}  // namespace KTV
