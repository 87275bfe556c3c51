#include "game/framework/camera/SpriteScreenFitter.h"

#include "engine/core/Type.h"
#include "game/framework/camera/CameraStatistics.h"
#include "ui/framework/ScreenUtils.h"

namespace KTV {

static engine::Registered<SpriteScreenFitter> registered;

void SpriteScreenFitter::onLateFrame() {
  const float aspect = ScreenUtils::AspectRatio();
  const float size = cameraStatistics_->OrthoSize();
  if (aspect == currentAspectRatio_ && size == currentCameraOrthoSize_) return;
  currentAspectRatio_ = aspect;
  currentCameraOrthoSize_ = size;
  object().setScale({size * aspect * 0.5f, size, 1});
}

}  // namespace KTV
