#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

// Scales its object so that a sprite of 4 x 2 units below it covers the camera's view.
class SpriteScreenFitter : public engine::Component {
 public:
  void onLateFrame() override;

 private:
  engine::Only<CameraStatistics> cameraStatistics_;
  float currentAspectRatio_ = 0;
  float currentCameraOrthoSize_ = 0;
};

}  // namespace KTV
