#include "game/framework/camera/CameraProfile.h"

#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "game/framework/camera/CameraController.h"

namespace KTV {

void describe(engine::Type<CameraProfile>& type) {
  using T = CameraProfile;
  type.field("referenceOrthoSize", &T::referenceOrthoSize_);
  type.field("referenceAspectRatio", &T::referenceAspectRatio_);
  type.field("maxCameraOrthoSize", &T::maxCameraOrthoSize_);
  type.field("followOffset", &T::followOffset_);
  type.field("smoothTime", &T::smoothTime_);
}
static engine::Registered<CameraProfile> registered;

void CameraProfile::Initialize(CameraController& cameraController) { PersistCameraVelocity(cameraController, {}); }

engine::Vec3 CameraProfile::GetStartPosition(const engine::Object* followTransform, engine::Vec3 followPosition) const {
  if (!followTransform) return followPosition + followOffset_;
  return {followTransform->worldPosition().x + followOffset_.x, followOffset_.y, followOffset_.z};
}

void CameraProfile::UpdatePosition(CameraController& cameraController, const engine::Object* followTransform,
                                   engine::Vec3 followPosition) {
  const float x = followTransform ? followTransform->worldPosition().x : followPosition.x;
  const engine::Vec3 target{x + followOffset_.x, followOffset_.y, followOffset_.z};
  engine::Object& camera = cameraController.object();
  const engine::Vec3 from = camera.worldPosition();
  const engine::Vec3 velocity = velocityByCameraController_[&cameraController];
  engine::Vec2 flat = velocity.xy();
  float deep = velocity.z;
  const float delta = engine::Time::delta();
  const engine::Vec2 place = engine::smoothDamp(from.xy(), target.xy(), flat, smoothTime_, delta);
  camera.setWorldPosition({place, engine::smoothDamp(from.z, target.z, deep, smoothTime_, delta)});
  PersistCameraVelocity(cameraController, {flat, deep});
}

float CameraProfile::GetOrthoSizeForAspect(float aspect) const {
  if (aspect > referenceAspectRatio_) return referenceOrthoSize_;
  return std::min(referenceAspectRatio_ * referenceOrthoSize_ / aspect, maxCameraOrthoSize_);
}

void CameraProfile::PersistCameraVelocity(CameraController& cameraController, engine::Vec3 velocity) {
  velocityByCameraController_[&cameraController] = velocity;
}

}  // namespace KTV
