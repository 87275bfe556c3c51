#pragma once

#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "engine/core/Math.h"

namespace engine {
class Line;
}

namespace KTV {

// The beam of a sight: from a muzzle to the first thing in its way.
class LaserSight : public engine::Component {
 public:
  void UpdateLaserSight(engine::Vec3 position, engine::Quat rotation);
  void SetStrength(float strength);  // 0: not seen

  void onFrame() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<LaserSight>& type);
  float beamLength() const;
  float scrollSpeed_ = -2.5f;  // of the beam's picture, a second
  float maxDistance_ = 20;
  engine::LayerMask collisionLayerMask_;
  engine::Line* lineRenderer_ = nullptr;
};

}  // namespace KTV
