#pragma once

#include <optional>

#include "engine/core/Component.h"
#include "engine/physics/Physics.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/Types.h"

namespace KTV {

// Says which kind an enemy or an enemy's weapon is, and leads to its controller.
class EnemyAsset : public engine::Component, public IEnemyAttackInfo {
 public:
  KTV::EnemyAssetType EnemyAssetType() const { return assetType_; }
  EnemyController* AttachedEnemyController() const { return attachedEnemyController_; }  // may be none
  EnemyWeaponController* AttachedEnemyWeaponController() const { return attachedEnemyWeaponController_; }
  bool IsAlive() const;
  bool HasUsableColliders() const;
  int WillSpawnEnemyAfterDeath() const { return 0; }
  float AttackPositionX() const override;
  std::optional<engine::RayHit> GetRaycastHitOnRandomBodyPart() const;

 private:
  friend void describe(engine::Type<EnemyAsset>& type);
  KTV::EnemyAssetType assetType_ = KTV::EnemyAssetType::NONE;
  EnemyController* attachedEnemyController_ = nullptr;
  EnemyWeaponController* attachedEnemyWeaponController_ = nullptr;
};

}  // namespace KTV
