/*
 * Keeps the map sheet fitted to the screen, scrolled to a target, and able to zoom in on a point.
 * FitWidth runs on creation and in each late frame, and acts only when the aspect has changed.
 * ZoomToPoint saves scale and position, and ZoomOut returns to them. zoomed_ is true from the
 * start of the one until the end of the other, and in that time a new aspect updates the saved
 * position instead of moving the sheet.
 */
#include "ui/home/map/MapCanvas.h"

#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Ui.h"
#include "game/framework/TimeController.h"
#include "ui/framework/ScreenUtils.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/UIMapScreen.h"
#include "ui/level/tutorial/TutorialCanvasGroupHighlighter.h"

namespace KTV {

void describe(engine::Type<MapCanvas>& type) {
  using T = MapCanvas;
  type.field("scrollView", &T::scrollView_).fromChildren().required();
  type.field("viewPortRT", &T::viewPortRT_).required();
  type.field("contentPanel", &T::contentPanel_).required();
  type.field("holyPivotRT", &T::holyPivotRT_).required();
  type.field("mapScale", &T::mapScale_);
  type.field("referenceObjectWidth", &T::referenceObjectWidth_);
  type.field("mainCanvas", &T::mainCanvas_).fromOwnObject().required();
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("map", &T::map_).fromOwnObject().required();
}
static engine::Registered<MapCanvas> registered;

void MapCanvas::onCreate() { FitWidth(); }

void MapCanvas::onLateFrame() {
  FitWidth();
  const auto isUsable = [](const ScreenBase* screen) { return screen->IsOpen() && screen->IsInteractable(); };
  canvasGroup_->setInteractable(isUsable(map_->MapScreen()) || isUsable(map_->MapDetailsScreen()));
}

// Wide screens see more of the map, narrow ones all of its usual width. An upright one is as wide as every screen of
// the game there, or its islands would be tiny.
void MapCanvas::FitWidth() {
  const float aspect = ScreenUtils::AspectRatio();
  // currentAspectRatio_ starts at 0, so the first call gets through.
  if (aspect == currentAspectRatio_) return;
  currentAspectRatio_ = aspect;
  const engine::Vec2 wide{referenceObjectWidth_, referenceObjectWidth_ / REFERENCE_ASPECT_RATIO};
  // With the default width this is 3840 by 2160, or 2160 by 3840 when upright.
  mainCanvas_->setReference(engine::Ui::isPortrait() ? engine::Vec2{wide.y, wide.x} : wide);
  positionBefore_ = PlaceOfSheet();  // it was turned, perhaps while it was near
  if (!zoomed_) contentPanel_->setAnchoredPosition(positionBefore_);
}

engine::Vec2 MapCanvas::PlaceOfSheet() const {
  // A sheet narrower than the window hides nothing and isn't shifted. Otherwise the target's left
  // edge sets the share: sheet 6000, window 3840, pivot 0 and left edge 3000 give 2160 * 0.5, so x
  // is -1080. Without a target the share is 0.
  const float width = contentPanel_->width(), hidden = std::max(width - viewPortRT_->width(), 0.0f);
  const float left = target_ ? (target_->anchoredPosition().x - target_->width() / 2) / width : 0;
  return {contentPanel_->pivot().x * width - hidden * left, 0};
}

void MapCanvas::SetScreenInteractable(bool interactable) const {
  UIMapScreen* screen = map_->MapScreen();
  if (screen->IsOpen()) screen->UpdateInteractableState(interactable, interactable);
}

void MapCanvas::SetHighlightDisabled(bool disabled) const {
  TutorialCanvasGroupHighlighter* highlighter = highlighterInfo_->TutorialCanvasGroupHighlighter();
  if (highlighter) highlighter->SetIsHighlightDisabled(disabled);
}

engine::Tween MapCanvas::ZoomToPoint(engine::Vec3 point, float duration, Action completeCB) {
  // completeCB is dropped here; it runs only when a zoom has been started and finished.
  if (zoomed_) return {};
  SetHighlightDisabled(true);
  SetScreenInteractable(false);
  zoomed_ = true;
  scrollView_->setEnabled(false);
  // Saved before the tweens change them, since ZoomOut aims at these values.
  scaleBefore_ = contentPanel_->object().scale();
  positionBefore_ = contentPanel_->anchoredPosition();

  // The content grows around its own origin, which therefore moves away from the point.
  const engine::Vec2 pivot = viewPortRT_->toLocal(holyPivotRT_->object().worldPosition().xy());
  const engine::Vec2 from = viewPortRT_->toLocal(point.xy());
  const engine::Vec2 origin = viewPortRT_->toLocal(contentPanel_->object().worldPosition().xy());
  // Along one axis, with the sheet's position 0, pivot 0, origin 100 and point 300: 0 + 0 - 200 *
  // 2.6 - 100 = -620. The origin lands on -520 and the point, now 520 from it, on 0.
  const engine::Vec2 end = positionBefore_ + pivot + (origin - from) * mapScale_ - origin;

  const engine::Sequence sequence = engine::sequence();
  sequence.insert(0, engine::tween(*contentPanel_, &engine::UiRect::anchoredPosition,
                                   &engine::UiRect::setAnchoredPosition, end, duration));
  sequence.insert(0, engine::tweenScale(contentPanel_->object(), scaleBefore_ * mapScale_, duration));
  sequence.ease(engine::Ease::OutQuart).owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
  sequence.onComplete([this, completeCB = std::move(completeCB)] {
    SetHighlightDisabled(false);
    SetScreenInteractable(true);
    if (completeCB) completeCB();
  });
  return sequence;
}

engine::Tween MapCanvas::ZoomOut(Action completeCB, float duration, bool isInstant) {
  if (!zoomed_) return {};
  SetScreenInteractable(false);
  if (isInstant) duration = 0;
  const engine::Sequence sequence = engine::sequence();
  sequence.insert(0, engine::tween(*contentPanel_, &engine::UiRect::anchoredPosition,
                                   &engine::UiRect::setAnchoredPosition, positionBefore_, duration));
  sequence.insert(0, engine::tweenScale(contentPanel_->object(), scaleBefore_, duration));
  sequence.ease(engine::Ease::OutQuart).owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
  sequence.onComplete([this, completeCB = std::move(completeCB)] {
    // Cleared only now, so that FitWidth doesn't move the sheet while the tween does.
    zoomed_ = false;
    contentPanel_->setAnchoredPosition(positionBefore_);  // which is another one if it was turned on its way
    scrollView_->setEnabled(true);
    SetScreenInteractable(true);
    if (completeCB) completeCB();
  });
  return sequence;
}

void MapCanvas::ScrollToObject(const engine::UiRect& target) {
  // The address is kept for later turns of the device, so the target must outlive its use here.
  target_ = &target;
  scrollView_->stopMoving();
  contentPanel_->setAnchoredPosition(PlaceOfSheet());
}

engine::Rect MapCanvas::TransformBoundsToView(const engine::UiRect* source, const engine::UiRect& target) {
  if (!source) return {};
  engine::Vec2 corners[4];
  source->worldCorners(corners);
  // Both start from a real corner; starting from 0 would stretch the result to the target's
  // origin.
  engine::Vec2 low = target.toLocal(corners[0]), high = low;
  for (const engine::Vec2 corner : corners) {
    const engine::Vec2 at = target.toLocal(corner);
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

float MapCanvas::NormalizeScrollDistance(const engine::ScrollRect& view, engine::Axis axis, float distance) {
  const engine::UiRect& window = view.viewport();
  const engine::Vec2 hidden = TransformBoundsToView(view.content(), window).size() - window.size();
  // Content 1500 wide in a window of 1000 makes a distance of 250 into 0.5. The axis must have
  // something hidden, as that is the divisor.
  return distance / (axis == engine::Axis::Horizontal ? hidden.x : hidden.y);
}

}  // namespace KTV
