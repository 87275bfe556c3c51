/*
 * Handles what support equipment has in common: its place in the list of those still waiting, its
 * sound and its colliders. OnSpawn registers the object; OnHit or OnDespawn, whichever comes
 * first, takes it off the list. Enabling and disabling enter it in interactablesInfo_ and take it
 * out again, apart from that list.
 */
#include "game/player/support/SupportEquipmentBase.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/AudioController.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/DamageSourceVFXReactions.h"
#include "game/player/support/SpawnedSupportsInfo.h"

namespace KTV {

void describe(engine::Type<SupportEquipmentBase>& type) {
  using T = SupportEquipmentBase;
  type.base<BulletBase>();
  type.field("damageVFXReactions", &T::damageVFXReactions_).fromChildren();
  type.field("supportColliders", &T::supportColliders_).required();
  type.field("inSoundName", &T::inSoundName_);
}

void SupportEquipmentBase::ActivateSupportColliders(bool active) {
  for (engine::Collider* collider : supportColliders_) collider->setEnabled(active);
}

void SupportEquipmentBase::onEnable() { enter(*interactablesInfo_); }
void SupportEquipmentBase::onDisable() { leave(*interactablesInfo_); }

void SupportEquipmentBase::OnSpawn() {
  BulletBase::OnSpawn();
  if (audioController_) audioController_->PlaySoundGroupAndForget(inSoundName_, &object(), true);
  spawnedSupportsInfo_->RegisterSupport(*this);
}

void SupportEquipmentBase::OnDespawn() {
  BulletBase::OnDespawn();
  disposeEffects();
  spawnedSupportsInfo_->DeregisterSupport(*this);
  if (audioController_) audioController_->StopSoundGroup(inSoundName_, &object(), true);
}

void SupportEquipmentBase::OnHit(engine::Vec3) {
  // Done at the hit and not left to the despawn, since a trap or a log stays for seconds after it
  // was set off.
  spawnedSupportsInfo_->DeregisterSupport(*this);
  spawnedSupportsInfo_->NoteUse(*this);
}

}  // namespace KTV
