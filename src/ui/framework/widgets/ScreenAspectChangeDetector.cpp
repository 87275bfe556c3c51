/*
 * Compares the screen's aspect ratio and orientation with those of the last frame and raises a
 * static event for each that differs. onCreate takes the first values, so the shape at the start
 * raises nothing.
 */
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<ScreenAspectChangeDetector> registered;

void ScreenAspectChangeDetector::onCreate() {
  // A second detector would raise each change twice on the shared events, so it destroys itself.
  if (engine::Only<ScreenAspectChangeDetector>() != this) return object().destroy();
  object().keepAcrossLoads();
  lastFrameAspectRatio_ = ScreenUtils::AspectRatio();
  lastFrameScreenOrientation_ = ScreenUtils::ScreenOrientation();
}

void ScreenAspectChangeDetector::onFrame() {
  const float aspect = ScreenUtils::AspectRatio();
  const ScreenOrientation orientation = ScreenUtils::ScreenOrientation();
  if (aspect != lastFrameAspectRatio_) OnAspectChanged.raise(aspect);
  if (orientation != lastFrameScreenOrientation_) OnOrientationChanged.raise(orientation);
  lastFrameAspectRatio_ = aspect;
  lastFrameScreenOrientation_ = orientation;
}

}  // namespace KTV
