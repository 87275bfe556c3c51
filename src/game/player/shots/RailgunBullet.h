#pragma once

#include "engine/tween/Tween.h"
#include "game/player/shots/Bullet.h"
#include "game/player/shots/ShotPath.h"

namespace engine {
class Line;
}

namespace KTV {

// A shot that is there at once, over its whole range, and leaves a line that fades.
class RailgunBullet : public Bullet {
 public:
  float MaxRange() const override { return range_; }
  float Lifetime() const override { return fadeDuration_; }
  DamageType GetDamageType() const override { return DamageType::Electric; }

  void onCreate() override;
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  friend void describe(engine::Type<RailgunBullet>& type);
  virtual void Shoot();

 private:
  void showFade(float t);

  float range_ = 20;
  float fadeDuration_ = 0.5f;
  float lineRendererFadedWidthMultiplier_ = 1.5f;
  int penetrationCount_ = 100;
  engine::Line* railLineRenderer_ = nullptr;
  engine::Color startColor_, endColor_;
  float lineRendererWidth_ = 1;
  engine::Tween fadeLineRendererTweener_;
  ShotPath path_;
};

}  // namespace KTV
