#include "game/player/weapons/MeleeWeapon.h"

#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/player/PlayerStats.h"
#include "game/player/hits/MeleeHitDetector.h"

namespace KTV {

void describe(engine::Type<MeleeWeapon>& type) {
  type.base<WeaponBase>();
  type.field("attackSpeedOverride", &MeleeWeapon::attackSpeedOverride_);
  type.field("idleSound", &MeleeWeapon::idleSound_);
  type.field("attackStartEventSound", &MeleeWeapon::attackStartEventSound_);
  type.field("stopAttackLinkedSound", &MeleeWeapon::stopAttackLinkedSound_);
  type.field("meleeHitDetectorPrefab", &MeleeWeapon::meleeHitDetectorPrefab_).required();
  type.field("attackParticleSystemPrefab", &MeleeWeapon::attackParticleSystemPrefab_).required();
  type.field("onAttackStart", &MeleeWeapon::onAttackStart_);
  type.field("onAttackEnd", &MeleeWeapon::onAttackEnd_);
}
static engine::Registered<MeleeWeapon> registered;

float MeleeWeapon::AttackSpeedUncached() const {
  return attackSpeedOverride_ > 0 ? attackSpeedOverride_ : WeaponBase::AttackSpeedUncached();
}

void MeleeWeapon::CreatePools() {
  PoolManager::ExpandPoolToSize(meleeHitDetectorPrefab_->object(), 1);
  PoolManager::ExpandPoolToSize(attackParticleSystemPrefab_->object(), 1);
}

void MeleeWeapon::Unequip() {
  WeaponBase::Unequip();
  if (attackCoroutine_) PlayerStats::Instance()->StopCoroutine(attackCoroutine_);
  despawnAttackObjects();
  stop(idleSound_, false);
}

// --- its clip ---

void MeleeWeapon::ReloadClip() {
  WeaponBase::ReloadClip();
  tempAmmoCounter_ = 1;
}

void MeleeWeapon::ReloadAnimated() {
  WeaponBase::ReloadAnimated();
  despawnAttackObjects();
}

void MeleeWeapon::OnReloadCompleted(engine::TrackEntry& entry) {
  if (isReloading_ && isEquipped_) UpdateWeapon();  // who has let go meanwhile doesn't go on
  WeaponBase::OnReloadCompleted(entry);
}

// --- the attack ---

void MeleeWeapon::StartAttacking() {
  if (!isEquipped_ || isAttacking_) return;
  isAttacking_ = true;
  if (!attackCoroutine_) attackCoroutine_ = PlayerStats::Instance()->StartCoroutine(attack());
}

engine::Routine MeleeWeapon::attack() {
  do {
    co_await engine::nextFrame();
    UpdateAimDirection(false, false, 0);
    if (!isReloading_) updateAttack();
  } while (isAttacking_ || isReloading_);
  if (!isEquipped_) co_return;
  RestoreRestPose();
  lower();
}

void MeleeWeapon::updateAttack() {
  if (HasPendingReload()) return ReloadAnimated();
  const PlayerStats& player = *PlayerStats::Instance();
  if (!player.InputInformation().HasFireInput()) {
    PlayablesHelper::KTV_SetAnimationIfNotPlaying(hero(), track(), aimAnimationKey_, true);
    if (hasSpawnedAttackObjects_) lower();
  } else if (!hasSpawnedAttackObjects_) {
    SpawnAttackObjects(PlayablesHelper::KTV_SetAnimationIfNotPlaying(hero(), track(), attackAnimationKey_, true));
    DespawnIdleParticleSystem();
  }
  if (attackParticleSystem_) {
    engine::Object& effect = attackParticleSystem_->object();
    effect.setWorldPosition(player.GetForwardAttackPosition(0));
    effect.setWorldRotation(player.GetAttackRotation());
    effect.setScale(player.GetAttackLocalScale());
  }
  if (!meleeHitDetector_) return;
  meleeHitDetector_->UpdateTransform(player.GetBackAttackPosition(0), player.GetAttackRotation(),
                                     player.GetAttackLocalScale());
  tempAmmoCounter_ -= TimeController::DeltaTime();
  if (tempAmmoCounter_ > 0) return;
  tempAmmoCounter_ += 1;
  useRound();
  if (HasEmptyClip()) ReloadAnimated();
}

void MeleeWeapon::lower() {
  despawnAttackObjects();
  SpawnIdleParticleSystem();
  play(idleSound_);
}

void MeleeWeapon::SpawnAttackObjects(engine::TrackEntry& attackEntry) {
  if (std::exchange(hasSpawnedAttackObjects_, true)) return;
  const PlayerStats& player = *PlayerStats::Instance();
  const engine::Quat rotation = player.GetAttackRotation();
  const engine::Vec3 scale = player.GetAttackLocalScale();
  meleeHitDetector_ = &PoolManager::Spawn(*meleeHitDetectorPrefab_, player.GetBackAttackPosition(0), rotation);
  meleeHitDetector_->UpdateTransform(player.GetBackAttackPosition(0), rotation, scale);
  attackEntry.event.add(base::method<&MeleeWeapon::AttackAnimationEvent>(this));
  attackEntry_ = &attackEntry;
  attackParticleSystem_ =
      &PoolManager::Spawn(*attackParticleSystemPrefab_, player.GetForwardAttackPosition(0), rotation);
  attackParticleSystem_->object().setScale(scale);
  play(attackSound_);
  stop(idleSound_, false);
}

void MeleeWeapon::AttackAnimationEvent(engine::TrackEntry&, const std::string& event) {
  if (!meleeHitDetector_) return;
  if (event == onAttackStart_) {
    meleeHitDetector_->StartAttacking();
    play(attackStartEventSound_);
  } else if (event == onAttackEnd_) {
    meleeHitDetector_->StopAttacking();
  }
}

void MeleeWeapon::despawnAttackObjects() {
  if (!std::exchange(hasSpawnedAttackObjects_, false)) return;
  if (attackEntry_) attackEntry_->event.remove(base::method<&MeleeWeapon::AttackAnimationEvent>(this));
  if (meleeHitDetector_) meleeHitDetector_->StopAndDespawn();
  meleeHitDetector_ = nullptr;
  if (attackParticleSystem_) attackParticleSystem_->StopAndDespawn(false);
  attackParticleSystem_ = nullptr;
  stop(attackSound_, true);
  stop(stopAttackLinkedSound_, false);
}

}  // namespace KTV
