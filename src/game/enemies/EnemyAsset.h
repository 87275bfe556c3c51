#pragma once

#include <optional>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/physics/Physics.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/Types.h"

namespace KTV {

class EnemyHealthBar;
class PlayerAnimationTrackIdRegister;

// Says which kind an enemy or an enemy's weapon is, and leads to its controller. Whoever speaks of enemies without
// caring which of the two they are speaks of their assets.
class EnemyAsset : public engine::Component, public IEnemyAttackInfo {
 public:
  static constexpr float ENABLE_HEALTH_BAR_THRESHOLD = 0.5f;  // no bar for less health

  KTV::EnemyAssetType EnemyAssetType() const { return assetType_; }
  void SetEnemyAssetType(KTV::EnemyAssetType type) { assetType_ = type; }                // of a template, by the loader
  const engine::LocalText& DisplayName() const { return displayName_; }                  // only great ones have one
  EnemyController* AttachedEnemyController() const { return attachedEnemyController_; }  // may be none
  EnemyWeaponController* AttachedEnemyWeaponController() const { return attachedEnemyWeaponController_; }
  bool IsAlive() const;
  bool HasUsableColliders() const;
  int WillSpawnEnemyAfterDeath() const;
  float AttackPositionX() const override;
  EnemyAsset* Master() const;  // whose minion or weapon it is; may be none
  std::optional<engine::RayHit> GetRaycastHitOnRandomBodyPart() const;

  int OnHitPlayerTrackId();  // of the player's figure, on which it flinches from this enemy; taken when first asked for
  void ReleaseOnHitTrackId();

  EnemyHealthBar* HealthBar() const;  // may be none
  void InitializeHealthBar(EnemyHealthBar& healthBar, float maxHealth);
  void ReleaseHealthBar();
  void OnHealthBarDespawn();  // told by the bar
  engine::Vec3 GetHealthBarWorldPosition() const;
  void Release();  // all that it holds of the player's and the screen's

 private:
  friend void describe(engine::Type<EnemyAsset>& type);
  KTV::EnemyAssetType assetType_{};
  EnemyController* attachedEnemyController_ = nullptr;
  EnemyWeaponController* attachedEnemyWeaponController_ = nullptr;
  engine::Only<PlayerAnimationTrackIdRegister> playerAnimationTrackIdRegister_;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  engine::LocalText displayName_;
  std::string healthBarBoneName_;  // without one the bar follows the object
  engine::Vec3 healthBarOffset_;

  engine::LifeRef<EnemyHealthBar> healthBar_;
  engine::Bone healthBarBone_;
  int onHitPlayerTrackId_ = -1;
};

}  // namespace KTV
