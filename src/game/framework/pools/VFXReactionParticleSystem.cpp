#include "game/framework/pools/VFXReactionParticleSystem.h"

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/framework/pools/PoolableSingleCycleParticleSystem.h"

namespace KTV {

void describe(engine::Type<VFXReactionParticleSystem>& type) {
  using T = VFXReactionParticleSystem;
  type.field("poolableBurstParticleSystem", &T::poolableBurstParticleSystem_).fromChildren();
  type.field("poolableSingleCycleParticleSystem", &T::poolableSingleCycleParticleSystem_).fromChildren();
  type.field("poolableLoopedParticleSystem", &T::poolableLoopedParticleSystem_).fromChildren();
}

float VFXReactionParticleSystem::longestLife() const {
  float longest = 0;
  for (const engine::ParticleSystem* system : object().allInChildren<engine::ParticleSystem>()) {
    longest = std::max(longest, system->longestLife());
  }
  return longest;
}

}  // namespace KTV
