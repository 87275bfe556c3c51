#pragma once

#include "engine/core/Asset.h"
#include "game/framework/camera/CameraShaker.h"

namespace KTV {

// One kind of shake.
class CameraShakeConfig : public engine::Asset {
 public:
  CameraShaker::ShakeId Shake();  // 0 without a camera

 private:
  friend void describe(engine::Type<CameraShakeConfig>& type);
  float magnitude_ = 5;
  float roughness_ = 5;
  float fadeInTime_ = 0.1f;
  float fadeOutTime_ = 0.1f;
};

}  // namespace KTV
