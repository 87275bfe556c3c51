/*
 * Turns a button's changes of state into press and release calls on its MapObject, and tests
 * touches against a polygon.
 */
#include "ui/home/map/MapHighlightState.h"

#include "engine/core/Type.h"
#include "ui/home/map/MapObject.h"

namespace KTV {

void describe(engine::Type<MapHighlightState>& type) {
  type.base<engine::Button>();
  type.field("mapObject", &MapHighlightState::mapObject_).fromParents().required();
}
static engine::Registered<MapHighlightState> registered;

void MapHighlightState::doStateTransition(State state, bool instant) {
  Button::doStateTransition(state, instant);
  const bool isPressed = state == State::Pressed;
  // isPressed_ is brought up to date even without a mapObject_. Changes between two unpressed
  // states end here, so a press gives one call down and one call out.
  if (isPressed == std::exchange(isPressed_, isPressed) || !mapObject_) return;
  if (isPressed) {
    mapObject_->OnPointerDown();
  } else {
    mapObject_->OnPointerExit();
  }
}

void describe(engine::Type<MapTouchArea>& type) {
  type.base<engine::Graphic>();
  type.field("points", &MapTouchArea::points_).required();
}
static engine::Registered<MapTouchArea> areaRegistered;

bool MapTouchArea::contains(engine::Vec2 world) const {
  const engine::Vec2 at = rect().toLocal(world);
  bool isInside = false;
  for (size_t i = 0, before = points_.size() - 1; i < points_.size(); before = i++) {
    const engine::Vec2 a = points_[i], b = points_[before];
    // Counts the edges crossed by a ray to the right: an odd number means inside. The first test
    // also drops level edges, so the division is never by zero.
    if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + (b.x - a.x) * (at.y - a.y) / (b.y - a.y)) isInside = !isInside;
  }
  return isInside;
}

}  // namespace KTV
