/*
 * Passes a weapon the contacts that a separate trigger has with objects on one chosen layer, and
 * makes that trigger known to the weapon only while this component is enabled.
 */
#include "game/enemies/weapons/WeaponExternalLayerDetectable.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/helpers/Utils.h"

namespace KTV {

void describe(engine::Type<WeaponExternalLayerDetectable>& type) {
  type.field("weaponController", &WeaponExternalLayerDetectable::weaponController_).fromParents().required();
  type.field("extCollider", &WeaponExternalLayerDetectable::extCollider_).fromOwnObject().required();
  type.field("targetLayer", &WeaponExternalLayerDetectable::targetLayer_).required();
}
static engine::Registered<WeaponExternalLayerDetectable> registered;

void WeaponExternalLayerDetectable::onEnable() { weaponController_->SetExternalCollider(extCollider_); }
void WeaponExternalLayerDetectable::onDisable() { weaponController_->SetExternalCollider(nullptr); }

void WeaponExternalLayerDetectable::onTriggerEnter(engine::Collider& other) {
  const int layer = other.object().layer();
  // The weapon may test the layer again, as SpikeBallWeaponController does with
  // externalGroundLayerId_, so both masks have to name the same layer.
  if (layer == Utils::ExtractSingleLayerId(targetLayer_)) weaponController_->OnExternalLayerCollision(layer, other);
}

}  // namespace KTV
