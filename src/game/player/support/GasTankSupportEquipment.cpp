/*
 * Replaces a tank that was hit with an area effect on the ground. The colliders stay off from
 * creation until OnFallComplete turns them on. The first hit starts a coroutine that waits a
 * frame, despawns the tank and then releases the effect; later hits find hasExploded_ set and
 * start nothing.
 */
#include "game/player/support/GasTankSupportEquipment.h"

#include <utility>

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/shots/AreaEffectBase.h"

namespace KTV {

void describe(engine::Type<GasTankSupportEquipment>& type) {
  type.base<SupportEquipmentBase>();
  type.field("areaEffectPrefab", &GasTankSupportEquipment::areaEffectPrefab_).required();
  type.part(&GasTankSupportEquipment::followParticleSystems_);
}
static engine::Registered<GasTankSupportEquipment> registered;

const BulletBase* GasTankSupportEquipment::DamageTemplate() const { return areaEffectPrefab_; }

void GasTankSupportEquipment::OnSpawn() {
  SupportEquipmentBase::OnSpawn();
  hasExploded_ = false;
  followParticleSystems_.Start(object());
}

void GasTankSupportEquipment::OnDespawn() {
  SupportEquipmentBase::OnDespawn();
  // OnSpawn here doesn't touch the colliders, so without this a reused tank could be hit while it
  // falls.
  ActivateSupportColliders(false);
  followParticleSystems_.Stop(object());
  stop(explodeCoroutine_);
}

void GasTankSupportEquipment::OnHit(engine::Vec3 hitPosition) {
  SupportEquipmentBase::OnHit(hitPosition);
  if (!std::exchange(hasExploded_, true)) explodeCoroutine_ = start(ExplodeCoroutine());
}

engine::Routine GasTankSupportEquipment::ExplodeCoroutine() {
  co_await engine::nextFrame();
  const engine::Vec3 position = object().worldPosition();
  PoolManager::Despawn(object());
  // The height is dropped: a tank at (3, 1.5, 0) has its effect at (3, 0, 0).
  areaEffectPrefab_->Release({position.x, 0, position.z}, ShotTime());
}

}  // namespace KTV
