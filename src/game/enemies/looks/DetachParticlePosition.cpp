/*
 * Binds the particle system and the sound of a breaking point to their content names and registers
 * the component; neither is required.
 */
#include "game/enemies/looks/DetachParticlePosition.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"

namespace KTV {

void describe(engine::Type<DetachParticlePosition>& type) {
  type.field("detachParticleSystem", &DetachParticlePosition::detachParticleSystem_);
  type.field("detachSound", &DetachParticlePosition::detachSound_);
}
static engine::Registered<DetachParticlePosition> registered;

}  // namespace KTV
