#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "game/framework/Types.h"

namespace engine {
class Camera;
class UiRect;
}  // namespace engine

namespace KTV {

// The way to the level's camera: what it sees, what it follows, and where things stand on the screen. Without a camera
// its places read as 0.
class CameraStatistics : public engine::Asset {
 public:
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;

  engine::Camera* Camera() const;
  engine::Object* CameraTransform() const;
  SpriteFlasher* HitSpriteFlasher() const;
  Vec2 Position() const;
  float OrthoSize() const;  // half the height of the view
  float HalfWidth() const;
  // How much farther to each side it sees than the distances in content are made for: on screens wider than 18:9.
  float ExtraHalfWidth() const;
  float TopBoundY() const;
  float BottomBoundY() const;
  float LeftBoundX() const;
  float RightBoundX() const;
  engine::Object* FollowTransform() const { return followTransform_.get(); }
  Vec3 FollowPosition() const { return followPosition_; }

  void Initialize(CameraController* cameraController);
  void EnableGameplayRendering();
  void DisableGameplayRendering();
  Vec2 GetMouseWorldPosition() const;
  Vec2 WorldToUIScreenPosition(Vec3 worldPosition, engine::UiRect& uiParentUiRect, bool isOverlayPosition) const;

  void InitializeCamera(CameraProfile& cameraProfile, Vec3 explicitPosition);
  void InitializeCamera(CameraProfile& cameraProfile, engine::Object* followTransform, Vec3 explicitPosition = {});
  void SetFollowTransform(engine::Object* followTransform);
  void RemoveFollowTransform(Vec3 followPosition);

 private:
  base::Ref<CameraController> cameraController_;
  base::Ref<engine::Object> followTransform_;
  Vec3 followPosition_;
};

}  // namespace KTV
