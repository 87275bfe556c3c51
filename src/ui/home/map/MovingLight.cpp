/*
 * Turns its object endlessly between two angles.
 */
#include "ui/home/map/MovingLight.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<MovingLight>& type) {
  type.field("movePosition", &MovingLight::movePosition_);
  type.field("duration", &MovingLight::duration_);
}
static engine::Registered<MovingLight> registered;

void MovingLight::onStart() {
  // Starts at one end, so that the tween covers the whole way: with z = 10 from -10 to 10 degrees.
  object().setAngle(-movePosition_.z);
  swing_ = engine::tweenAngle(object(), movePosition_.z, duration_).ease(engine::Ease::InOutQuad).endless();
}

}  // namespace KTV
