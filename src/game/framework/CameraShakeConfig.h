#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace KTV {

// Shakes the camera on whose object it stands, on top of wherever that is.
class CameraShaker : public engine::Component {
 public:
  static CameraShaker* Instance() { return instance_.get(); }
  // Names a shake that was started; 0 without a camera.
  using ShakeId = int;
  ShakeId ShakeOnce(float magnitude, float roughness, float fadeInTime, float fadeOutTime);

  void onCreate() override;
  void onLateFrame() override;

 private:
  static inline base::Ref<CameraShaker> instance_;
};

// One kind of shake.
class CameraShakeConfig : public engine::Asset {
 public:
  CameraShaker::ShakeId Shake();

 private:
  friend void describe(engine::Type<CameraShakeConfig>& type);
  float magnitude_ = 5;
  float roughness_ = 5;
  float fadeInTime_ = 0.1f;
  float fadeOutTime_ = 0.1f;
};

}  // namespace KTV
