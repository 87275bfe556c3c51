#include "game/enemies/EnemyAsset.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/weapons/EnemyWeaponController.h"

namespace KTV {

void describe(engine::Type<EnemyAsset>& type) {
  type.field("assetType", &EnemyAsset::assetType_).required();
  type.field("attachedEnemyController", &EnemyAsset::attachedEnemyController_).fromOwnObject();
  type.field("attachedEnemyWeaponController", &EnemyAsset::attachedEnemyWeaponController_).fromOwnObject();
}
static engine::Registered<EnemyAsset> registered;

bool EnemyAsset::IsAlive() const {
  if (attachedEnemyController_) return attachedEnemyController_->IsAlive();
  return attachedEnemyWeaponController_ && attachedEnemyWeaponController_->IsAlive();
}

bool EnemyAsset::HasUsableColliders() const {
  return !attachedEnemyController_ || attachedEnemyController_->HasUsableColliders();
}

float EnemyAsset::AttackPositionX() const { return object().worldPosition().x; }

std::optional<engine::RayHit> EnemyAsset::GetRaycastHitOnRandomBodyPart() const {
  return attachedEnemyController_ ? attachedEnemyController_->GetRaycastHitOnRandomBodyPart() : std::nullopt;
}

}  // namespace KTV
