/*
 * Holds the state of one pooled bar and the steps that a subclass can replace. UpdateHealth
 * decides when to show, hide or place the bar through the virtual methods, so a bar with a fixed
 * place can override hiding and placing with nothing and keep the rest. The bar is placed only
 * once it has both an enemy and a parent.
 */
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

// Floats above an enemy, shows what it has lost, and fades out when it is left in peace.
class EnemyHealthBar : public engine::Component, public ISpawnable {
 public:
  static constexpr float UPDATE_DURATION = 0.1f;
  static constexpr float FADE_DURATION = 0.1f;
  static constexpr float FADEOUT_DELAY = 2;

  void SetParentUiRect(engine::UiRect& parent);
  virtual void Initialize(EnemyAsset& enemyAsset, float maxHealth);
  virtual void UpdateHealth(float health);

  void OnSpawn() override;
  void OnDespawn() override;
  void onLateFrame() override;

 protected:
  friend void describe(engine::Type<EnemyHealthBar>& type);
  // Called at the end of the fade-in, or directly when the bar is already opaque.
  virtual void ScheduleHideHealthBar();
  virtual void RepositionHealthBar();
  virtual void ToggleHealthBar(bool isEnabled);

  engine::UiRect* uiRect_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::Object* graphics_ = nullptr;
  engine::Only<CameraStatistics> cameraStatistics_;
  engine::Image *bgrImage_ = nullptr, *fillImage_ = nullptr;

 private:
  float maxHealth_ = 1;
  engine::Tween fillTweener_, fadeTweener_;
  // The enemy can go before its bar does, so test the result of get() each time.
  engine::LifeRef<EnemyAsset> attachedEnemyAsset_;
  base::Ref<engine::UiRect> parentUiRect_;
};
void describe(engine::Type<EnemyHealthBar>& type);

}  // namespace KTV
