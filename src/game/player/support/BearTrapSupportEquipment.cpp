/*
 * Ties the jaws of a trap to the life of a piece of support equipment. Spawning opens them and
 * turns the colliders on; the first hit turns the colliders off and snaps the jaws, which despawn
 * the object themselves once the delay is over. OnDespawn releases the jaws, whether they have
 * snapped or not.
 */
#include "game/player/support/BearTrapSupportEquipment.h"

#include <utility>

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/shots/TrapJaws.h"

namespace KTV {

void describe(engine::Type<BearTrapSupportEquipment>& type) {
  type.base<SupportEquipmentBase>();
  type.field("jaws", &BearTrapSupportEquipment::jaws_).fromOwnObject().required();
  type.field("activationHitParticleSystem", &BearTrapSupportEquipment::activationHitParticleSystem_).required();
}
static engine::Registered<BearTrapSupportEquipment> registered;

void BearTrapSupportEquipment::OnSpawn() {
  SupportEquipmentBase::OnSpawn();
  hasSnapped_ = false;
  jaws_->Open();
  ActivateSupportColliders(true);
}

void BearTrapSupportEquipment::OnDespawn() {
  jaws_->Release();
  SupportEquipmentBase::OnDespawn();
}

void BearTrapSupportEquipment::OnHit(engine::Vec3 hitPosition) {
  SupportEquipmentBase::OnHit(hitPosition);
  // Comes before the check in Snap, so a further hit would still show its effect.
  PoolManager::Spawn(*activationHitParticleSystem_, hitPosition);
  Snap();
}

void BearTrapSupportEquipment::Snap() {
  if (std::exchange(hasSnapped_, true)) return;
  ActivateSupportColliders(false);
  jaws_->Snap({{SNAP_FORCE_MIN_X, SNAP_FORCE_MIN_Y},
               {SNAP_FORCE_MAX_X, SNAP_FORCE_MAX_Y},
               SNAP_TORQUE_MIN,
               SNAP_TORQUE_MAX,
               SNAP_DESPAWN_DELAY});
}

}  // namespace KTV
