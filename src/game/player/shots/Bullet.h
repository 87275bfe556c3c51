#pragma once

#include "game/player/shots/BulletBase.h"

namespace KTV {

// A shot. What it hits throws up particles, and it says how fast, how many and how large.
class Bullet : public BulletBase {
 public:
  float ParticleVelocity() const { return particleVelocity_; }
  float ParticleEmissionMultiplier() const { return particleEmissionMultiplier_; }
  float ParticleScale() const { return particleScale_; }

 protected:
  friend void describe(engine::Type<Bullet>& type);

 private:
  float particleVelocity_ = 1, particleEmissionMultiplier_ = 1, particleScale_ = 1;
};
void describe(engine::Type<Bullet>& type);

}  // namespace KTV
