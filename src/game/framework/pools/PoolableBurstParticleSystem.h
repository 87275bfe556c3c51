#pragma once

#include "engine/core/Math.h"
#include "game/framework/pools/ISpawnable.h"
#include "game/framework/pools/VFXReactionParticleSystem.h"

namespace KTV {

// One burst; goes back to its pool when the last particle has died. Plays a frame after it was spawned, so that the
// spawner can still place and change it.
class PoolableBurstParticleSystem : public VFXReactionParticleSystem, public ISpawnable {
 public:
  struct BurstSettings {
    int16_t MinCount = 0, MaxCount = 0;
  };

  float Lifetime() const { return lifetime_; }
  void Play();
  void UpdateBurstEmission(float multiplier);  // of the counts that content gives
  void UpdateVelocity(engine::Vec2 velocity);
  void UpdateCircleEmissionArcDegrees(float arcDegrees);

  void OnSpawn() override;
  void OnDespawn() override {}
  void onConfigure() override;

 private:
  friend void describe(engine::Type<PoolableBurstParticleSystem>& type);
  float simulateTime_ = -1;
  float lifetime_ = 0;
  std::vector<engine::ParticleSystem*> particleSystemsInHierarchy_;
  std::vector<BurstSettings> particleSystemsBurstSettings_;
};

}  // namespace KTV
