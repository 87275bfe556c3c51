#pragma once

#include "game/player/shots/ExplosionBase.h"

namespace KTV {

// A blast that reaches everything within a circle.
class CircleCastExplosion : public ExplosionBase {
 public:
  float MaxRange() const override { return explosionRadius_; }

 protected:
  friend void describe(engine::Type<CircleCastExplosion>& type);
  void ApplyAreaEffect() override;
  virtual void OnAreaEffectApplied();

 private:
  float explosionRadius_ = 1.5f;
};
void describe(engine::Type<CircleCastExplosion>& type);

}  // namespace KTV
