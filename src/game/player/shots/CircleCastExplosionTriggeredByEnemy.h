#pragma once

#include <optional>

#include "game/player/shots/CircleCastExplosion.h"

namespace KTV {

// The blast of a barrel that an enemy carries: it bursts at the barrel's own places, if wanted one after another.
class CircleCastExplosionTriggeredByEnemy : public CircleCastExplosion {
 public:
  // Where the bursts and the flash appear. To be called in the pool's callback.
  void SetExplodePositions(std::vector<engine::Object*> explodeParticlePositions,
                           engine::Object* explosionLightPosition);
  void OnSpawn() override;
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<CircleCastExplosionTriggeredByEnemy>& type);
  void PlayExplosionSound() override {}  // comes with the bursts
  void ActivateExplosionPrefabs() override;

  float explosionsOffset_ = -1;
  std::optional<std::vector<base::Ref<engine::Object>>> explodeParticlePositions_;
  base::Ref<engine::Object> explosionLightPosition_;
};

}  // namespace KTV
