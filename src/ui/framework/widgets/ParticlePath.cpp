/*
 * Turns a progress value into a point on a bent way between two points.
 */
#include "ui/framework/widgets/ParticlePath.h"

namespace KTV {

ParticlePath::ParticlePath(engine::Vec2 start, engine::Vec2 end) : start_(start), way_(end - start) {
  // A way of (0, 2) gives a side of (2, 0): turned by a right angle, same length.
  if (way_.length() > 0.00001f) side_ = {way_.y, -way_.x};
}

engine::Vec3 ParticlePath::At(float progress, const engine::Curve& along, const engine::Curve& aside,
                              bool reverted) const {
  const float offset = aside.at(progress) * (reverted ? -1.0f : 1.0f);
  return engine::Vec3(start_ + way_ * along.at(progress) + side_ * offset);
}

}  // namespace KTV
