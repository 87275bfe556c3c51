#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"
#include "game/framework/pools/ISpawnable.h"

namespace engine {
class CanvasGroup;
class Image;
class UiRect;
}  // namespace engine

namespace KTV {

// Marks something in the level that the player shall shoot at. Pooled: it goes back once it has faded.
class UICrosshair : public engine::Component, public ISpawnable {
 public:
  using Action = std::function<void()>;

  void Show(engine::Object& followObject, engine::Vec3 followOffset);
  void Hide(Action action);
  void FadeCrosshair(bool show, Action action);
  void ReleaseFadeTweener() { fadeTween_.kill(); }
  void ReleaseRotationTweener();

  engine::Object* FollowObject() const { return followObject_.get(); }  // may be none
  engine::Vec3 FollowOffset() const { return followOffset_; }
  void SetParentUiRect(engine::UiRect* parent) { parentUiRect_ = parent; }  // its place is computed in there

  void OnSpawn() override {}
  void OnDespawn() override;
  void onEnable() override;
  void onLateFrame() override;
  void onDisable() override { ReleaseRotationTweener(); }

 private:
  friend void describe(engine::Type<UICrosshair>& type);
  void place();
  engine::Image *circleImage_ = nullptr, *plusImage_ = nullptr;
  engine::Only<CameraStatistics> cameraStatistics_;
  engine::UiRect* panelUiRect_ = nullptr;
  engine::CanvasGroup* panelCanvasGroup_ = nullptr;
  engine::UiRect* parentUiRect_ = nullptr;
  engine::LifeRef<engine::Object> followObject_;
  engine::Vec3 followOffset_;
  engine::Tween fadeTween_, circleRotateTween_, plusRotateTween_;
};

}  // namespace KTV
