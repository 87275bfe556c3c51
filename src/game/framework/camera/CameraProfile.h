#pragma once

#include <unordered_map>

#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "game/framework/Types.h"

namespace KTV {

// How much a level's camera shows and how it follows.
class CameraProfile : public engine::Asset {
 public:
  static constexpr float UI_REFERENCE_ASPECT_RATIO = 16.0f / 9.0f;

  engine::Vec3 FollowOffset() const { return followOffset_; }
  void Initialize(CameraController& cameraController);
  // Where the camera stands at first; from then on it keeps its own height.
  engine::Vec3 GetStartPosition(const engine::Object* followTransform, engine::Vec3 followPosition) const;
  void UpdatePosition(CameraController& cameraController, const engine::Object* followTransform,
                      engine::Vec3 followPosition);
  float GetOrthoSizeForAspect(float aspect) const;
  void PersistCameraVelocity(CameraController& cameraController, engine::Vec3 velocity);

 private:
  friend void describe(engine::Type<CameraProfile>& type);
  float referenceOrthoSize_ = 7.2f;
  float referenceAspectRatio_ = 35.0f / 18.0f;
  float maxCameraOrthoSize_ = 9.6f;
  engine::Vec3 followOffset_;
  float smoothTime_ = 0.2f;
  std::unordered_map<CameraController*, engine::Vec3> velocityByCameraController_;
};

}  // namespace KTV
