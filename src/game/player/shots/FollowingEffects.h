#pragma once

#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "game/framework/Types.h"

namespace KTV {

class PoolableLoopedParticleSystem;

// Looped effects that accompany something and fade on their own once it has gone: the smoke of a fuse, dust under a
// sliding trap.
class FollowingEffects {
 public:
  void Start(engine::Object& own);  // which they follow unless content names a part of it
  void Stop(engine::Object& own);

 private:
  friend void describe(engine::Type<FollowingEffects>& type);
  std::vector<PoolableLoopedParticleSystem*> followParticleSystemPrefabs_;
  engine::Object* particlesFollowTransform_ = nullptr;
  std::vector<engine::LifeRef<PoolableLoopedParticleSystem>> followParticleSystems_;
};
void describe(engine::Type<FollowingEffects>& type);

}  // namespace KTV
