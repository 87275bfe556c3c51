/*
 * Keeps a pooled crosshair over an object of the level and turns its two images against each other
 * while it is enabled. Show stores the object and its offset, places the mark at once and fades it
 * in; onLateFrame then places it anew as long as the reference holds. The parent rect has to be
 * set before Show, and again after a despawn, since place dereferences it.
 */
#include "ui/level/UICrosshair.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiRect.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<UICrosshair>& type) {
  using T = UICrosshair;
  type.field("circleImage", &T::circleImage_).required();
  type.field("plusImage", &T::plusImage_).required();
  type.field("panelUiRect", &T::panelUiRect_).fromOwnObject().required();
  type.field("panelCanvasGroup", &T::panelCanvasGroup_).fromOwnObject().required();
}
static engine::Registered<UICrosshair> registered;

namespace {

constexpr float FADE_TIME = 0.2f;
constexpr float TURN_TIME = 2;

}  // namespace

void UICrosshair::onEnable() {
  const auto turn = [](engine::Image& image, float degrees) {
    // Starting at 0 and ending on a full turn, 360 or -360, hides the jump when the loop restarts.
    image.object().setAngle(0);
    return engine::tweenTurn(image.object(), degrees, TURN_TIME).endless(engine::Loop::Restart);
  };
  circleRotateTween_ = turn(*circleImage_, 360);
  plusRotateTween_ = turn(*plusImage_, -360);
}

void UICrosshair::ReleaseRotationTweener() {
  circleRotateTween_.kill();
  plusRotateTween_.kill();
}

void UICrosshair::OnDespawn() {
  ReleaseFadeTweener();
  followObject_ = {};
  followOffset_ = {};
  parentUiRect_ = nullptr;
}

void UICrosshair::onLateFrame() {
  if (followObject_) place();
}

void UICrosshair::place() {
  panelUiRect_->setAnchoredPosition(cameraStatistics_->WorldToUIScreenPosition(
      followObject_->worldPosition() + followOffset_, *parentUiRect_, false));
}

void UICrosshair::Show(engine::Object& followObject, engine::Vec3 followOffset) {
  followObject_ = &followObject;
  followOffset_ = followOffset;
  place();
  FadeCrosshair(true, {});
}

void UICrosshair::Hide(Action action) { FadeCrosshair(false, std::move(action)); }

void UICrosshair::FadeCrosshair(bool show, Action action) {
  // An interrupted fade keeps its present alpha: hiding at 0.4 goes from 0.4 to 0, not from 1.
  if (!fadeTween_) panelCanvasGroup_->setAlpha(show ? 0 : 1);
  fadeTween_.kill();
  fadeTween_ = engine::tweenAlpha(*panelCanvasGroup_, show ? 1 : 0, FADE_TIME);
  fadeTween_.onComplete([this, show, action = std::move(action)] {
    if (action) action();
    if (!show) PoolManager::Despawn(object());
  });
}

}  // namespace KTV
