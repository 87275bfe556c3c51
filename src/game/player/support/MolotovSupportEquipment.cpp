/*
 * Turns a bottle into an area effect on the first hit. Explode does it all within the call: it
 * shows the burst, releases the area effect and then hands the bottle back to its pool. The
 * effects that follow the bottle start in Initialize and not in OnSpawn, and stop in OnDespawn.
 */
#include "game/player/support/MolotovSupportEquipment.h"

#include <utility>

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/player/shots/AreaEffectBase.h"

namespace KTV {

void describe(engine::Type<MolotovSupportEquipment>& type) {
  type.base<SupportEquipmentBase>();
  type.field("areaEffectPrefab", &MolotovSupportEquipment::areaEffectPrefab_).required();
  type.field("explodeParticleSystemPrefab", &MolotovSupportEquipment::explodeParticleSystemPrefab_);
  type.part(&MolotovSupportEquipment::followParticleSystems_);
}
static engine::Registered<MolotovSupportEquipment> registered;

const BulletBase* MolotovSupportEquipment::DamageTemplate() const { return areaEffectPrefab_; }

// Its holder calls this once it hangs in its place.
void MolotovSupportEquipment::Initialize(double shotTime, float forceMultiplier,
                                         base::Delegate<void()> onDespawnCallback) {
  SupportEquipmentBase::Initialize(shotTime, forceMultiplier, std::move(onDespawnCallback));
  followParticleSystems_.Start(object());
}

void MolotovSupportEquipment::OnSpawn() {
  SupportEquipmentBase::OnSpawn();
  // A bottle that comes back from the pool still has the flag set from its last break.
  hasExploded_ = false;
}

void MolotovSupportEquipment::OnDespawn() {
  SupportEquipmentBase::OnDespawn();
  followParticleSystems_.Stop(object());
}

void MolotovSupportEquipment::OnHit(engine::Vec3 hitPosition) {
  SupportEquipmentBase::OnHit(hitPosition);
  Explode();
}

void MolotovSupportEquipment::Explode() {
  // The flag is set before anything is released, so a call that gets back here during the rest of
  // the method ends at once.
  if (std::exchange(hasExploded_, true)) return;
  const engine::Vec3 position = object().worldPosition();
  // Unlike the area effect, this prefab isn't marked as required, so it may be null.
  if (explodeParticleSystemPrefab_) PoolManager::Spawn(*explodeParticleSystemPrefab_, position);
  areaEffectPrefab_->Release(position, ShotTime());
  // Comes last, so that the position and ShotTime are read while the bottle is still spawned.
  PoolManager::Despawn(object());
}

}  // namespace KTV
