#pragma once

#include "game/player/shots/Bullet.h"
#include "game/player/shots/ShotPath.h"

namespace KTV {

// A shot that flies: in each frame it strikes what lies on the stretch that it covers.
class ProjectileBullet : public Bullet {
 public:
  float MaxRange() const override { return maxSpeed_ * lifetime_; }
  float AverageSpeed() const override { return (minSpeed_ + maxSpeed_) / 2; }
  float Lifetime() const override { return lifetime_; }

  void OnSpawn() override;
  void OnDespawn() override;
  void onFrame() override { Move(); }

 protected:
  friend void describe(engine::Type<ProjectileBullet>& type);
  virtual void Move();
  virtual engine::Routine HideGfxForDurationCoroutine(float speed);

 private:
  float minSpeed_ = 40, maxSpeed_ = 40;
  float lifetime_ = 0.5f;
  int penetrationCount_ = 0;
  float speed_ = 0;
  ShotPath path_;
  engine::RoutineHandle hideGfxForDurationCoroutine_;
};

}  // namespace KTV
