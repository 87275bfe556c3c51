/*
 * Finds what the blast's own collider overlaps, strikes it through ExplosionBase, shows the
 * effects and despawns itself, all in one call.
 */
#include "game/player/shots/ColliderExplosion.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/shots/TempBuffers.h"

namespace KTV {

void describe(engine::Type<ColliderExplosion>& type) { type.base<ExplosionBase>(); }
static engine::Registered<ColliderExplosion> registered;

void ColliderExplosion::ApplyAreaEffect() {
  {
    TempColliders found;
    strike(found.under(*explosionCollider_, collisionLayerMask_));
  }
  // Comes before the despawn because it reads the object's position.
  ActivateExplosionPrefabs();
  PoolManager::Despawn(object());
}

}  // namespace KTV
