#include "game/framework/camera/CameraStatistics.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiRect.h"
#include "game/framework/camera/CameraController.h"
#include "game/framework/camera/CameraProfile.h"
#include "ui/framework/ScreenUtils.h"

namespace KTV {

static engine::Registered<CameraStatistics> registered;

constexpr float USUAL_HALF_WIDTH = 9.5f;  // who comes from 11 away comes from outside, even if the player runs

engine::Camera* CameraStatistics::Camera() const {
  return cameraController_ ? cameraController_->MainCamera() : nullptr;
}

engine::Object* CameraStatistics::CameraTransform() const {
  return cameraController_ ? &cameraController_->object() : nullptr;
}

SpriteFlasher* CameraStatistics::HitSpriteFlasher() const {
  return cameraController_ ? cameraController_->HitSpriteFlasher() : nullptr;
}

engine::Vec2 CameraStatistics::Position() const {
  return cameraController_ ? cameraController_->object().worldPosition().xy() : Vec2{};
}

float CameraStatistics::OrthoSize() const { return cameraController_ ? Camera()->size() : 0; }

float CameraStatistics::HalfWidth() const { return OrthoSize() * ScreenUtils::AspectRatio(); }

float CameraStatistics::ExtraHalfWidth() const { return std::max(0.0f, HalfWidth() - USUAL_HALF_WIDTH); }

// The height is that of the camera itself, which shakes within its controller.
float CameraStatistics::TopBoundY() const {
  return cameraController_ ? Camera()->object().worldPosition().y + OrthoSize() : 0;
}

float CameraStatistics::BottomBoundY() const {
  return cameraController_ ? Camera()->object().worldPosition().y - OrthoSize() : 0;
}

float CameraStatistics::LeftBoundX() const { return Position().x - HalfWidth(); }

float CameraStatistics::RightBoundX() const { return Position().x + HalfWidth(); }

void CameraStatistics::Initialize(CameraController* cameraController) { cameraController_ = cameraController; }

void CameraStatistics::EnableGameplayRendering() {
  if (cameraController_) cameraController_->EnableGameplayRendering();
}

void CameraStatistics::DisableGameplayRendering() {
  if (cameraController_) cameraController_->DisableGameplayRendering();
}

engine::Vec2 CameraStatistics::GetMouseWorldPosition() const {
  const engine::Input* input = engine::Input::get();
  return cameraController_ && input ? Camera()->screenToWorld(input->mousePosition()) : Vec2{};
}

engine::Vec2 CameraStatistics::WorldToUIScreenPosition(Vec3 worldPosition, engine::UiRect& uiParentUiRect,
                                                       bool isOverlayPosition) const {
  if (!cameraController_) return {};
  const Vec2 pixel = Camera()->worldToScreen(worldPosition.xy());
  if (isOverlayPosition) return uiParentUiRect.toLocal(Camera()->screenToWorld(pixel));
  return engine::Ui::pixelToRect(uiParentUiRect, pixel);
}

void CameraStatistics::InitializeCamera(CameraProfile& cameraProfile, Vec3 explicitPosition) {
  InitializeCamera(cameraProfile, nullptr, explicitPosition);
}

void CameraStatistics::InitializeCamera(CameraProfile& cameraProfile, engine::Object* followTransform,
                                        Vec3 explicitPosition) {
  followTransform_ = followTransform;
  followPosition_ = explicitPosition;
  if (cameraController_) cameraController_->Initialize(cameraProfile);
}

void CameraStatistics::SetFollowTransform(engine::Object* followTransform) { followTransform_ = followTransform; }

void CameraStatistics::RemoveFollowTransform(Vec3 followPosition) {
  followTransform_ = {};
  followPosition_ = followPosition;
}

}  // namespace KTV
