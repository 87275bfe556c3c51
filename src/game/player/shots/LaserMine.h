#pragma once

#include "game/player/shots/SlidingExplosive.h"

namespace KTV {

// Waits with its laser on for the first enemy that touches it.
class LaserMine : public SlidingExplosive {
 public:
  void OnDespawn() override;
  void onTriggerEnter(engine::Collider&) override { Explode(); }

 private:
  friend void describe(engine::Type<LaserMine>& type);
  void OnSlideComplete() override;
  engine::Object* laserObject_ = nullptr;
};

}  // namespace KTV
