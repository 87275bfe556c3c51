/*
 * Fits the map camera to the screen's shape: onCreate subscribes to aspect changes and applies the
 * current aspect once, and OnAspectChanged turns an aspect into a size and an x position through
 * MapView.
 */
#include "ui/home/map/MapCamera.h"

#include "engine/render/Camera.h"
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"

namespace KTV {

void describe(engine::Type<MapView>& type) {
  type.field("referenceOrthographicSize", &MapView::referenceOrthographicSize);
}

float MapView::orthographicSize(float aspect) const {
  // With the default 7.2 the usual width is 25.6, so at 4:3 the half height grows to 9.6.
  return isWide(aspect) ? referenceOrthographicSize : minScreenWidth() / aspect * 0.5f;
}

float MapView::shift(float aspect) const {
  // Negative on wide screens: at 2:1 it is (6.4 - 7.2) * 2 = -1.6.
  return isWide(aspect) ? (minScreenWidth() / aspect * 0.5f - referenceOrthographicSize) * 2 : 0;
}

void describe(engine::Type<MapCamera>& type) {
  type.field("camera", &MapCamera::camera_).fromOwnObject().required();
  type.part(&MapCamera::view_);
}
static engine::Registered<MapCamera> registered;

void MapCamera::onCreate() {
  ScreenAspectChangeDetector::OnAspectChanged.add(base::method<&MapCamera::OnAspectChanged>(this));
  OnAspectChanged(ScreenUtils::AspectRatio());
}

void MapCamera::onDestroy() {
  ScreenAspectChangeDetector::OnAspectChanged.remove(base::method<&MapCamera::OnAspectChanged>(this));
}

void MapCamera::OnAspectChanged(float aspect) {
  camera_->setSize(view_.orthographicSize(aspect));
  engine::Vec3 place = object().position();
  place.x = view_.shift(aspect);
  object().setPosition(place);
}

void MapCamera::SetCameraEnabled(bool enabled) { camera_->setEnabled(enabled); }

}  // namespace KTV
