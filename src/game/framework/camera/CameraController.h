#pragma once

#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace engine {
class Camera;
}

namespace KTV {

// The one camera that looks at the levels. Follows along x after everything else has moved, and scrolls the backdrop.
// One lives for the whole process; others reach it through CameraStatistics.
class CameraController : public engine::Component {
 public:
  static engine::Only<CameraController> Instance() { return {}; }

  engine::Camera* MainCamera() const { return mainCamera_; }
  SpriteFlasher* HitSpriteFlasher() const { return hitSpriteFlasher_; }
  void Initialize(CameraProfile& profile);
  void EnableGameplayRendering();
  void DisableGameplayRendering();
  void OnAspectChanged(float aspect);
  void UpdateCameraPosition();

  void onCreate() override;
  void onLateFrame() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<CameraController>& type);
  engine::Camera* mainCamera_ = nullptr;
  SpriteFlasher* hitSpriteFlasher_ = nullptr;
  engine::Only<CameraStatistics> cameraStatistics_;
  engine::Only<WPMove> worldMotionProcess_;
  engine::LayerMask disabledGameplayLayer_;
  CameraProfile* cameraProfile_ = nullptr;
  uint32_t initialCullingMask_ = 0;
};

}  // namespace KTV
