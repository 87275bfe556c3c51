#include "game/framework/camera/CameraShakeConfig.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<CameraShakeConfig>& type) {
  using T = CameraShakeConfig;
  type.field("magnitude", &T::magnitude_);
  type.field("roughness", &T::roughness_);
  type.field("fadeInTime", &T::fadeInTime_);
  type.field("fadeOutTime", &T::fadeOutTime_);
}
static engine::Registered<CameraShakeConfig> registered;

CameraShaker::ShakeId CameraShakeConfig::Shake() {
  CameraShaker* shaker = CameraShaker::Instance();
  return shaker ? shaker->ShakeOnce(magnitude_, roughness_, fadeInTime_, fadeOutTime_) : 0;
}

}  // namespace KTV
