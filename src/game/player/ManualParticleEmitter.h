#pragma once

#include "engine/core/Asset.h"
#include "engine/particles/ParticleSystem.h"

namespace KTV {

// One particle system for the whole game, from which anybody gets single particles: ejected shells, dust under feet.
class ManualParticleEmitter : public engine::Asset {
 public:
  void Initialize();  // once is enough
  // What a call doesn't say is as in the last one.
  void Emit(int count, engine::Vec2 position);
  void Emit(int count, engine::Vec2 position, engine::Vec2 velocity, engine::Color color);

 private:
  friend void describe(engine::Type<ManualParticleEmitter>& type);
  engine::ParticleSystem* particleSystemPrefab_ = nullptr;
  base::Ref<engine::ParticleSystem> instancePS_;
  engine::ParticleSystem::Emission emitParams_;
};

}  // namespace KTV
