#pragma once

#include "game/player/shots/ExplosionBase.h"

namespace KTV {

// A blast that reaches everything that its own collider covers.
class ColliderExplosion : public ExplosionBase {
 public:
  float MaxRange() const override { return DEFAULT_MAX_RANGE; }

 private:
  friend void describe(engine::Type<ColliderExplosion>& type);
  void ApplyAreaEffect() override;
};

}  // namespace KTV
