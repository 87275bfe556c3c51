/*
 * Spawns one piece of equipment under a parent and keeps hold of it until either of the two goes.
 * ReleaseSpawnedObject, handed over as the callback, forgets the equipment, stops the swinging and
 * tells the owning spawner, if there is one. If the helper goes first, OnDespawn sends the
 * equipment back to its pool.
 */
#include "game/player/support/SupportEquipmentSpawnHelper.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/scenery/SwingingOscillator.h"
#include "game/levels/spawners/DynamicSupportEquipmentSpawner.h"
#include "game/player/support/SupportEquipmentBase.h"

namespace KTV {

void describe(engine::Type<SupportEquipmentSpawnHelper>& type) {
  using T = SupportEquipmentSpawnHelper;
  type.field("swinging", &T::swinging_).fromChildren();
  type.field("supportEquipmentPrefab", &T::supportEquipmentPrefab_).required();
  type.field("supportEquipmentParent", &T::supportEquipmentParent_).required();
}
static engine::Registered<SupportEquipmentSpawnHelper> registered;

void SupportEquipmentSpawnHelper::OnSpawn() {
  SupportEquipmentBase& support = PoolManager::Spawn(*supportEquipmentPrefab_, supportEquipmentParent_);
  spawnedObject_ = &support;
  support.Initialize(0, 0, base::method<&SupportEquipmentSpawnHelper::ReleaseSpawnedObject>(this));
}

void SupportEquipmentSpawnHelper::ReleaseSpawnedObject() {
  spawnedObject_ = {};
  if (swinging_) swinging_->CancelSwinging();
  if (ownerDynamicSupportEquipmentSpawner_) ownerDynamicSupportEquipmentSpawner_->OnSupportEquipmentReleased();
}

void SupportEquipmentSpawnHelper::OnDespawn() {
  // Empty once the equipment has been released, so it isn't despawned a second time.
  if (spawnedObject_) PoolManager::Despawn(spawnedObject_->object());
  spawnedObject_ = {};
}

}  // namespace KTV
