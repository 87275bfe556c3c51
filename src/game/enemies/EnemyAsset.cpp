/*
 * Answers questions about an enemy or an enemy's weapon by passing them on to the controller on
 * the same object; where both could answer, the enemy's goes first. It also keeps two things for a
 * while: a track id of the player's figure, taken at the first request, and a health bar,
 * despawned through the pool. Release() gives up both.
 */
#include "game/enemies/EnemyAsset.h"

#include <utility>

#include "engine/core/Type.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/SpawnedFriendliesInfo.h"
#include "ui/level/EnemyHealthBar.h"

namespace KTV {

void describe(engine::Type<EnemyAsset>& type) {
  using T = EnemyAsset;
  type.field("assetType", &T::assetType_);
  type.field("attachedEnemyController", &T::attachedEnemyController_).fromOwnObject();
  type.field("attachedEnemyWeaponController", &T::attachedEnemyWeaponController_).fromOwnObject();
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromChildren();
  type.field("displayName", &T::displayName_);
  type.field("healthBarBoneName", &T::healthBarBoneName_);
  type.field("healthBarOffset", &T::healthBarOffset_);
}
static engine::Registered<EnemyAsset> registered;

bool EnemyAsset::IsAlive() const {
  if (attachedEnemyController_) return attachedEnemyController_->IsAlive();
  return attachedEnemyWeaponController_ && attachedEnemyWeaponController_->IsAlive();
}

bool EnemyAsset::HasUsableColliders() const {
  if (attachedEnemyController_) return attachedEnemyController_->HasUsableColliders();
  return attachedEnemyWeaponController_ && attachedEnemyWeaponController_->HasUsableColliders();
}

int EnemyAsset::WillSpawnEnemyAfterDeath() const {
  return attachedEnemyController_ ? attachedEnemyController_->WillSpawnEnemyAfterDeath() : 0;
}

float EnemyAsset::AttackPositionX() const { return object().worldPosition().x; }

// Goes up one step only: for the minion of a minion this is the minion in between, not the topmost
// master.
EnemyAsset* EnemyAsset::Master() const {
  const EnemyController* master = attachedEnemyController_ ? attachedEnemyController_->Master() : nullptr;
  if (!master && attachedEnemyWeaponController_) master = attachedEnemyWeaponController_->Creator();
  return master ? master->EnemyAsset() : nullptr;
}

std::optional<engine::RayHit> EnemyAsset::GetRaycastHitOnRandomBodyPart() const {
  if (attachedEnemyController_) return attachedEnemyController_->GetRaycastHitOnRandomBodyPart();
  if (attachedEnemyWeaponController_) return attachedEnemyWeaponController_->GetRaycastHitOnRandomBodyPart();
  return {};
}

// A negative id means that none is held. Later calls return the same one until
// ReleaseOnHitTrackId() sets it back to -1; the next call then obtains one anew.
int EnemyAsset::OnHitPlayerTrackId() {
  if (onHitPlayerTrackId_ < 0) onHitPlayerTrackId_ = playerAnimationTrackIdRegister_->ObtainOnHitTrackId();
  return onHitPlayerTrackId_;
}

void EnemyAsset::ReleaseOnHitTrackId() {
  playerAnimationTrackIdRegister_->ReleaseOnHitTrackId(std::exchange(onHitPlayerTrackId_, -1));
}

EnemyHealthBar* EnemyAsset::HealthBar() const { return healthBar_.get(); }

void EnemyAsset::InitializeHealthBar(EnemyHealthBar& healthBar, float maxHealth) {
  if (!healthBarBone_ && !healthBarBoneName_.empty()) healthBarBone_ = skeletonAnimation_->bone(healthBarBoneName_);
  // The former bar has to go before the new one is stored, or this asset could no longer despawn
  // it.
  ReleaseHealthBar();
  healthBar_ = &healthBar;
  healthBar.Initialize(*this, maxHealth);
}

// Only forgets the bar, which is already on its way out and needs no second despawn.
void EnemyAsset::OnHealthBarDespawn() { healthBar_ = {}; }

engine::Vec3 EnemyAsset::GetHealthBarWorldPosition() const {
  const engine::Vec3 anchor = healthBarBone_ ? engine::Vec3(healthBarBone_.worldPosition()) : object().worldPosition();
  return anchor + healthBarOffset_;
}

void EnemyAsset::ReleaseHealthBar() {
  EnemyHealthBar* healthBar = healthBar_.get();
  // Cleared before the despawn, so that HealthBar() returns none by the time the bar is told to
  // go.
  healthBar_ = {};
  if (healthBar) PoolManager::Despawn(healthBar->object());
}

void EnemyAsset::Release() {
  ReleaseHealthBar();
  ReleaseOnHitTrackId();
}

}  // namespace KTV
