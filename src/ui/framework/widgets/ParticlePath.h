#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Math.h"

namespace KTV {

// The way of a flying reward: along the line from start to end by one curve, aside from it, to the right, by the other,
// in parts of the line's length.
class ParticlePath {
 public:
  ParticlePath() = default;
  ParticlePath(engine::Vec2 start, engine::Vec2 end);
  engine::Vec3 At(float progress, const engine::Curve& along, const engine::Curve& aside, bool reverted = false) const;

 private:
  engine::Vec2 start_, way_, side_;
};

}  // namespace KTV
