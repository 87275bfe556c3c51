/*
 * Puts its object in the middle of the map camera's view, once on creation and again after each
 * change of the screen's aspect. Only a pivot with isCenterPivot_ set and a map among its parents
 * moves.
 */
#include "ui/home/map/MapPivot.h"

#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "game/framework/TimeController.h"
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"
#include "ui/home/map/Map.h"

namespace KTV {

void describe(engine::Type<MapPivot>& type) {
  type.field("mapCamera", &MapPivot::mapCamera_).required();
  type.field("map", &MapPivot::map_).fromParents();
  type.field("isCenterPivot", &MapPivot::isCenterPivot_);
}
static engine::Registered<MapPivot> registered;

void MapPivot::onCreate() {
  ScreenAspectChangeDetector::OnAspectChanged.add(base::method<&MapPivot::OnAspectChanged>(this));
  OnAspectChanged(ScreenUtils::AspectRatio());
}

void MapPivot::onDestroy() {
  // Must name the same method as the add, or the event would keep calling a destroyed pivot.
  ScreenAspectChangeDetector::OnAspectChanged.remove(base::method<&MapPivot::OnAspectChanged>(this));
}

// The camera knows the new shape a frame later.
void MapPivot::OnAspectChanged(float) {
  if (map_ && isCenterPivot_) TimeController::ExecuteDelayedAction(this, base::method<&MapPivot::Centre>(this));
}

// Only x and y follow the camera; the depth stays its own.
void MapPivot::Centre() { object().setWorldPosition({mapCamera_->view().centre(), object().worldPosition().z}); }

}  // namespace KTV
