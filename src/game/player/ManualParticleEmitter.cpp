#include "game/player/ManualParticleEmitter.h"

#include "engine/core/Template.h"
#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<ManualParticleEmitter>& type) {
  type.field("particleSystemPrefab", &ManualParticleEmitter::particleSystemPrefab_).required();
}
static engine::Registered<ManualParticleEmitter> registered;

void ManualParticleEmitter::Initialize() {
  if (instancePS_) return;
  instancePS_ = &engine::instantiate(*particleSystemPrefab_);
  instancePS_->object().keepAcrossLoads();
  emitParams_ = {};
}

void ManualParticleEmitter::Emit(int count, engine::Vec2 position) {
  emitParams_.position = position;
  instancePS_->emit(count, emitParams_);
}

void ManualParticleEmitter::Emit(int count, engine::Vec2 position, engine::Vec2 velocity, engine::Color color) {
  emitParams_.velocity = velocity;
  emitParams_.color = color;
  Emit(count, position);
}

}  // namespace KTV
