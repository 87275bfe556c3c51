#pragma once

#include <optional>

#include "engine/core/Routine.h"
#include "game/player/shots/CircleCastExplosion.h"

namespace KTV {

// The blast of a barrel that an enemy carries: it bursts at the barrel's own places, if wanted one after another.
class CircleCastExplosionTriggeredByEnemy : public CircleCastExplosion {
 public:
  // Where the bursts and the flash appear; to be given in the pool's callback. They count for one blast.
  void SetExplodePositions(const std::vector<engine::Object*>& explodeParticlePositions,
                           engine::Object* explosionLightPosition);
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<CircleCastExplosionTriggeredByEnemy>& type);
  using Places = std::vector<base::Ref<engine::Object>>;
  void PlayExplosionSound() override {}  // comes with the bursts
  void ActivateExplosionPrefabs() override;
  static engine::Routine burstInTurn(const CircleCastExplosionTriggeredByEnemy& explosion, Places places,
                                     engine::Vec3 lightPosition, float offset);

  float explosionsOffset_ = -1;
  std::optional<Places> explodeParticlePositions_;  // none: at the explosion itself
  base::Ref<engine::Object> explosionLightPosition_;
};

}  // namespace KTV
