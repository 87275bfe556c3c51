#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace KTV {

class PoolableBurstParticleSystem;
class PoolableLoopedParticleSystem;
class PoolableSingleCycleParticleSystem;

// Base of the pooled particle effects: says which kind a template is.
class VFXReactionParticleSystem : public engine::Component {
 public:
  KTV::PoolableBurstParticleSystem* PoolableBurstParticleSystem() const { return poolableBurstParticleSystem_; }
  KTV::PoolableSingleCycleParticleSystem* PoolableSingleCycleParticleSystem() const {
    return poolableSingleCycleParticleSystem_;
  }
  KTV::PoolableLoopedParticleSystem* PoolableLoopedParticleSystem() const { return poolableLoopedParticleSystem_; }

 protected:
  friend void describe(engine::Type<VFXReactionParticleSystem>& type);
  float longestLife() const;  // of a particle of this object and those below it

 private:
  KTV::PoolableBurstParticleSystem* poolableBurstParticleSystem_ = nullptr;
  KTV::PoolableSingleCycleParticleSystem* poolableSingleCycleParticleSystem_ = nullptr;
  KTV::PoolableLoopedParticleSystem* poolableLoopedParticleSystem_ = nullptr;
};
void describe(engine::Type<VFXReactionParticleSystem>& type);

}  // namespace KTV
