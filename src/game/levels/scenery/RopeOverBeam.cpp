/*
 * Redraws a two-point line each frame from a beam to a moving load, in coordinates relative to
 * this object.
 */
#include "game/levels/scenery/RopeOverBeam.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/render/Line.h"

namespace KTV {

void describe(engine::Type<RopeOverBeam>& type) {
  type.field("rope", &RopeOverBeam::rope_).fromChildren().required();
  type.field("load", &RopeOverBeam::load_).required();
  type.field("beamHeight", &RopeOverBeam::beamHeight_);
}
static engine::Registered<RopeOverBeam> registered;

void RopeOverBeam::onLateFrame() {
  const engine::Vec3 here = object().worldPosition();
  const engine::Vec3 end = load_->worldPosition() - here;
  const float beam = beamHeight_ - here.y;
  // With the beam at 5.4 and this object at 1, the rope starts at 4.4; a load higher than that is
  // capped there.
  rope_->setPoints({{0, beam}, {end.x, std::min(end.y, beam)}});
}

}  // namespace KTV
