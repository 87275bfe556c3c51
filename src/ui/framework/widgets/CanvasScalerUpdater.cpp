/*
 * Two components that fit a canvas to the screen, each driven by an event of
 * ScreenAspectChangeDetector. One swaps the reference resolution and the match value when the
 * orientation changes, the other sets only the match value from the aspect ratio. Both also call
 * their handler once by hand at the start, since the event tells only of later changes.
 */
#include "ui/framework/widgets/CanvasScalerUpdater.h"

#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"

namespace KTV {

void describe(engine::Type<CanvasScalerUpdater>& type) {
  using T = CanvasScalerUpdater;
  type.field("portraitReferenceResolution", &T::portraitReferenceResolution_);
  type.field("portraitMatchWidthOrHeight", &T::portraitMatchWidthOrHeight_);
  type.field("landscapeReferenceResolution", &T::landscapeReferenceResolution_);
  type.field("landscapeMatchWidthOrHeight", &T::landscapeMatchWidthOrHeight_);
  type.field("canvasScaler", &T::canvasScaler_).fromOwnObject().required();
}
static engine::Registered<CanvasScalerUpdater> updaterRegistered;

void CanvasScalerUpdater::onEnable() {
  ScreenAspectChangeDetector::OnOrientationChanged.add(base::method<&CanvasScalerUpdater::OnOrientationChanged>(this));
  OnOrientationChanged(ScreenUtils::ScreenOrientation());
}

// Pairs with onEnable. A turn of the screen while disabled is missed, but onEnable reads the
// orientation again.
void CanvasScalerUpdater::onDisable() {
  ScreenAspectChangeDetector::OnOrientationChanged.remove(
      base::method<&CanvasScalerUpdater::OnOrientationChanged>(this));
}

void CanvasScalerUpdater::OnOrientationChanged(ScreenOrientation screenOrientation) {
  // Whatever is not landscape gets the portrait values.
  const bool isLandscape = screenOrientation == ScreenOrientation::Landscape;
  canvasScaler_->setReference(isLandscape ? landscapeReferenceResolution_ : portraitReferenceResolution_);
  canvasScaler_->setMatch(isLandscape ? landscapeMatchWidthOrHeight_ : portraitMatchWidthOrHeight_);
}

void describe(engine::Type<UICanvasScalerController>& type) {
  type.field("uiCanvasScaler", &UICanvasScalerController::uiCanvasScaler_).fromOwnObject().required();
}
static engine::Registered<UICanvasScalerController> controllerRegistered;

void UICanvasScalerController::onCreate() {
  ScreenAspectChangeDetector::OnAspectChanged.add(base::method<&UICanvasScalerController::OnAspectChanged>(this));
  OnAspectChanged(ScreenUtils::AspectRatio());
}

void UICanvasScalerController::OnAspectChanged(float aspect) {
  // A match of 1 follows the height and 0 the width, with nothing in between. An aspect of exactly
  // WIDE still counts as not wide.
  uiCanvasScaler_->setMatch(aspect > ScreenUtils::WIDE ? 1 : 0);
}

}  // namespace KTV
