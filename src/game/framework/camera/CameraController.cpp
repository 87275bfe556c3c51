#include "game/framework/camera/CameraController.h"

#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "game/framework/camera/CameraProfile.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/camera/WorldProcess.h"
#include "game/framework/effects/SpriteFlasher.h"
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"

namespace KTV {

void describe(engine::Type<CameraController>& type) {
  using T = CameraController;
  type.field("mainCamera", &T::mainCamera_).fromChildren().required();
  type.field("hitSpriteFlasher", &T::hitSpriteFlasher_).fromChildren();
  type.field("disabledGameplayLayer", &T::disabledGameplayLayer_);
  type.order(-900);  // whoever stands still on the screen, or asks what is on it, comes later
}
static engine::Registered<CameraController> registered;

void CameraController::onCreate() {
  if (Instance() != this) return object().destroy();
  object().keepAcrossLoads();
  initialCullingMask_ = mainCamera_->layers();
  cameraStatistics_->Initialize(this);
  ScreenAspectChangeDetector::OnAspectChanged.add(base::method<&CameraController::OnAspectChanged>(this));
}

void CameraController::onDestroy() {
  ScreenAspectChangeDetector::OnAspectChanged.remove(base::method<&CameraController::OnAspectChanged>(this));
  if (worldMotionProcess_) worldMotionProcess_->Release();
}

// The scenery is laid out around the origin, so the layers begin there whatever the camera looks at first.
void CameraController::Initialize(CameraProfile& profile) {
  cameraProfile_ = &profile;
  profile.Initialize(*this);
  OnAspectChanged(ScreenUtils::AspectRatio());
  object().setWorldPosition({});
  if (worldMotionProcess_) worldMotionProcess_->Initialize(*cameraStatistics_);
  object().setWorldPosition(
      profile.GetStartPosition(cameraStatistics_->FollowTransform(), cameraStatistics_->FollowPosition()));
  if (worldMotionProcess_) worldMotionProcess_->OnUpdate(*cameraStatistics_);
}

void CameraController::EnableGameplayRendering() { mainCamera_->setLayers(initialCullingMask_); }

void CameraController::DisableGameplayRendering() { mainCamera_->setLayers(disabledGameplayLayer_); }

void CameraController::OnAspectChanged(float aspect) {
  if (cameraProfile_) mainCamera_->setSize(cameraProfile_->GetOrthoSizeForAspect(aspect));
}

void CameraController::UpdateCameraPosition() {
  if (cameraProfile_) {
    cameraProfile_->UpdatePosition(*this, cameraStatistics_->FollowTransform(), cameraStatistics_->FollowPosition());
  }
  if (worldMotionProcess_) worldMotionProcess_->OnUpdate(*cameraStatistics_);
}

void CameraController::onLateFrame() { UpdateCameraPosition(); }

}  // namespace KTV
