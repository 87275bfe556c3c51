/*
 * Strikes what its layer mask finds within the radius, activates the explosion prefabs and then
 * calls OnAreaEffectApplied, which despawns it at once unless a subclass puts that off.
 */
#include "game/player/shots/CircleCastExplosion.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/shots/TempBuffers.h"

namespace KTV {

void describe(engine::Type<CircleCastExplosion>& type) {
  type.base<ExplosionBase>();
  type.field("explosionRadius", &CircleCastExplosion::explosionRadius_);
}
static engine::Registered<CircleCastExplosion> registered;

void CircleCastExplosion::ApplyAreaEffect() {
  {
    // The inner block ends the life of this buffer before the prefabs are activated.
    TempColliders found;
    strike(found.inCircle(object().worldPosition().xy(), explosionRadius_, collisionLayerMask_));
  }
  ActivateExplosionPrefabs();
  OnAreaEffectApplied();
}

void CircleCastExplosion::OnAreaEffectApplied() { PoolManager::Despawn(object()); }

}  // namespace KTV
