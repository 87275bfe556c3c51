/*
 * Adds scrolling by code to a ScrollRect, with the user's drag going first: it kills a running
 * tween, and a scroll asked for during a left-button drag is dropped without its callback.
 */
#include "ui/framework/widgets/ScrollView.h"

#include "engine/ui/LayoutGroup.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<ScrollView>& type) {
  type.base<engine::ScrollRect>();
  type.field("contentLayoutGroup", &ScrollView::contentLayoutGroup_).fromChildren();
}
static engine::Registered<ScrollView> registered;

void ScrollView::ScrollToNormalizedPosition(float normalizedPosition, float scrollSpeed, engine::Ease ease,
                                            Action completeCB) {
  ReleaseScrollTween();
  if (!isActive() || isDragging_) return;
  // Speed left over from a swipe would otherwise go on moving the list against the tween.
  stopMoving();
  if (scrollSpeed <= 0) return setHorizontalNormalizedPosition(normalizedPosition);
  // Speed based, so scrollSpeed is a rate and not a duration: from 0.2 to 0.8 at 1.5 takes 0.4
  // seconds.
  scrollTweener_ = engine::tween<float>(
                       *this, [this] { return horizontalNormalizedPosition(); },
                       [this](float x) { setHorizontalNormalizedPosition(x); }, normalizedPosition, scrollSpeed)
                       .speedBased()
                       .ease(ease)
                       .unscaled(TimeController::DevIgnoreUITimeScale)
                       .onComplete(std::move(completeCB));
}

void ScrollView::ReleaseScrollTween() { scrollTweener_.kill(); }

void ScrollView::onDragBegin(engine::PointerEvent& event) {
  ScrollRect::onDragBegin(event);
  ReleaseScrollTween();
  isDragging_ = isActive() && event.button == engine::MouseButton::Left;
}

void ScrollView::onDragEnd(engine::PointerEvent& event) {
  ScrollRect::onDragEnd(event);
  if (event.button == engine::MouseButton::Left) isDragging_ = false;
}

void ScrollView::onDisable() {
  ReleaseScrollTween();
  // If no drag end reached a disabled list, a flag left set would block later scrolls by code.
  isDragging_ = false;
  ScrollRect::onDisable();
}

}  // namespace KTV
