#pragma once

#include "game/player/shots/SlidingExplosive.h"

namespace KTV {

// Rolls along the ground and goes off where it touches something or comes to rest.
class RollingBomb : public SlidingExplosive {
 public:
  float Lifetime() const override { return slideDuration_; }
  void OnSpawn() override;
  void OnDespawn() override;
  void onTriggerEnter(engine::Collider&) override { Explode(); }

 private:
  friend void describe(engine::Type<RollingBomb>& type);
  void OnSlideComplete() override { Explode(); }

  float rollDegreesTotal_ = 3600;
  engine::Object* rollTransfrom_ = nullptr;
  engine::Tween rollTweener_;
};

}  // namespace KTV
