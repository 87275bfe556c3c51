#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"

namespace KTV {

// Shakes the camera on whose object it stands, on top of wherever that is.
class CameraShaker : public engine::Component {
 public:
  static engine::Only<CameraShaker> Instance() { return {}; }

  // At a magnitude of 5 the camera leaves its place by up to a fortieth of the view's height; the roughness is how
  // quickly it goes to and fro.
  using ShakeId = int;
  ShakeId ShakeOnce(float magnitude, float roughness, float fadeInTime, float fadeOutTime);
  bool IsShaking(ShakeId shake) const;

  void onCreate() override;
  void onLateFrame() override;

 private:
  struct Shake {
    ShakeId id;
    float magnitude, roughness, fadeInTime, fadeOutTime;
    float begin;  // somewhere in the movement, so that no two are alike
    float time = 0;
  };
  static engine::Vec2 offset(const Shake& shake);

  std::vector<Shake> shakes_;
  ShakeId lastId_ = 0;
  engine::Vec3 home_;
};

}  // namespace KTV
