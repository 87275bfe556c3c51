#include "game/player/weapons/RangedWeapon.h"

#include <algorithm>
#include <cmath>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/physics/Physics.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"
#include "game/framework/effects/FadingLight.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/helpers/Utils.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableSingleCycleParticleSystem.h"
#include "game/levels/GameplayStats.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/ManualParticleEmitter.h"
#include "game/player/PlayerStats.h"
#include "game/player/shots/BulletBase.h"
#include "game/player/weapons/LaserSight.h"
#include "game/player/weapons/MuzzleFlashAnimation.h"

namespace KTV {

void describe(engine::Type<RangedWeapon>& type) {
  type.base<WeaponBase>();
  type.field("bulletsPerShot", &RangedWeapon::bulletsPerShot_);
  type.field("spreadHalfAngle", &RangedWeapon::spreadHalfAngle_);
  type.field("attackPositionsCount", &RangedWeapon::attackPositionsCount_);
  type.field("aimAssistFireDelay", &RangedWeapon::aimAssistFireDelay_);
  type.field("useAllAimAssists", &RangedWeapon::useAllAimAssists_);
  type.field("allAimAssistsLayerMask", &RangedWeapon::allAimAssistsLayerMask_);
  type.field("loopAttackAnimation", &RangedWeapon::loopAttackAnimation_);
  type.field("bulletPrefab", &RangedWeapon::bulletPrefab_).required();
  type.field("muzzleFlashAnimationPrefab", &RangedWeapon::muzzleFlashAnimationPrefab_);
  type.field("laserSightPrefab", &RangedWeapon::laserSightPrefab_).required();
  type.field("manualShellEjector", &RangedWeapon::manualShellEjector_);
  type.field("onShellEjectEvent", &RangedWeapon::onShellEjectEvent_);
  type.field("useOnFireBulletEvent", &RangedWeapon::useOnFireBulletEvent_);
  type.field("onFireBulletEvent", &RangedWeapon::onFireBulletEvent_);
  type.field("chargeUpParticleSystemPrefab", &RangedWeapon::chargeUpParticleSystemPrefab_);
  type.field("chargeUpSound", &RangedWeapon::chargeUpSound_);
}
static engine::Registered<RangedWeapon> registered;

// --- its card ---

float RangedWeapon::AttackTravelSpeed() const { return bulletPrefab_->AverageSpeed(); }

float RangedWeapon::GetDamagePerSecond(CardUpgradePropertyValueType valueType, int specificLevel) {
  return WeaponBase::GetDamagePerSecond(valueType, specificLevel) * static_cast<float>(bulletsPerShot_);
}

// --- in the hero's hands ---

void RangedWeapon::Initialize(int weaponIndex) {
  WeaponBase::Initialize(weaponIndex);
  laserSights_.assign(static_cast<size_t>(attackPositionsCount_), {});
  PoolManager::ExpandPoolToSize(laserSightPrefab_->object(), attackPositionsCount_);
  if (manualShellEjector_) manualShellEjector_->Initialize();

  // The animation of the hero who plays it takes as long as the one by which the weapon is timed.
  const engine::Skeleton* skeleton =
      playerSkinControllerInfo_->PlayerSkinController()->GetSkeletonAnimation(playerSkin_);
  const engine::Animation* attack = skeleton ? skeleton->rig().animation(attackAnimationKey_) : nullptr;
  attackAnimationTimeScale_ = attack ? attack->length() * animationDurationMultiplier_ /
                                           static_cast<float>(animationShotsCount_) / attackSpeedCached_
                                     : 1;
}

void RangedWeapon::CreatePools() {
  const float inFlight = std::ceil(bulletPrefab_->Lifetime() / attackSpeedCached_);
  PoolManager::ExpandPoolToSize(bulletPrefab_->object(), bulletsPerShot_ * static_cast<int>(inFlight));
}

void RangedWeapon::Equip() {
  WeaponBase::Equip();
  lastShotTime_ = TimeController::GameTime() - static_cast<double>(attackSpeedCached_);
  if (!manualShellEjector_ && !useOnFireBulletEvent_) return;
  stopHearing();
  heardSkeleton_ = &hero();
  heardSkeleton_->tracks().event.add(base::method<&RangedWeapon::OnSkeletonEvent>(this));
}

void RangedWeapon::Unequip() {
  WeaponBase::Unequip();
  if (attackCoroutine_) PlayerStats::Instance()->StopCoroutine(attackCoroutine_);
  despawnLaserSights();
  stopHearing();
}

void RangedWeapon::stopHearing() {
  if (heardSkeleton_) heardSkeleton_->tracks().event.remove(base::method<&RangedWeapon::OnSkeletonEvent>(this));
  heardSkeleton_ = nullptr;
}

void RangedWeapon::OnSkeletonEvent(engine::TrackEntry&, const std::string& event) {
  if (manualShellEjector_ && event == onShellEjectEvent_) ejectShell();
  if (useOnFireBulletEvent_ && event == onFireBulletEvent_) FireBullet(false);
}

void RangedWeapon::ReloadAnimated() {
  WeaponBase::ReloadAnimated();
  despawnLaserSights();
}

// --- the attack ---

void RangedWeapon::StartAttacking() {
  if (!isEquipped_ || isAttacking_) return;
  hasFiredFirstShot_ = false;
  currentAimAssistOffset_ = targetAimAssistOffset_ = 0;
  isAttacking_ = true;
  startAttackTime_ = TimeController::GameTime();
  if (!attackCoroutine_) attackCoroutine_ = PlayerStats::Instance()->StartCoroutine(attack());
}

bool RangedWeapon::IsShotCooldownReady() const {
  return TimeController::GameTime() >= lastShotTime_ + static_cast<double>(attackSpeedCached_);
}

bool RangedWeapon::usesFireDelayAssist() const {
  return useAllAimAssists_ && PlayerStats::Instance()->InputInformation().HasFireDelayAssist();
}

// Outlives the player's wish: a reload is finished, and who only tapped still gets his shot.
engine::Routine RangedWeapon::attack() {
  const auto isOver = [this] {
    return !isAttacking_ && IsShotCooldownReady() && !isReloading_ && !HasEmptyClip() &&
           (!usesFireDelayAssist() || hasFiredFirstShot_);
  };
  while (!isOver()) {
    if (isAttacking_) updateAim();
    updateShooting();
    co_await engine::nextFrame();
  }
  if (isEquipped_) {
    RestoreRestPose();
    SpawnIdleParticleSystem();
  }
  despawnLaserSights();
}

void RangedWeapon::updateAim() {
  const InputInformation& input = PlayerStats::Instance()->InputInformation();
  if (!isReloading_ && !HasEmptyClip()) {
    if (input.HasAutoAimInput()) {
      despawnLaserSights();
    } else {
      spawnLaserSights();
    }
    if (!input.HasFireInput()) SpawnIdleParticleSystem();
  }

  const engine::TrackEntry* playing = hero().tracks().current(track());
  bool refresh = !playing || playing->name() == idleAnimationKey_;
  if (refresh) PlayablesHelper::KTV_SetAnimation(hero(), track(), aimAnimationKey_, true);
  float offset = 0;
  if (useAllAimAssists_ && input.AimAssistAngle() > 0) {
    if (!assistAim(input.AimAssistAngle(), refresh)) return;
    offset = currentAimAssistOffset_;
  }
  UpdateAimDirection(refresh, false, offset);
}

// Looks for an enemy a little above and below the aim and turns towards him. False: the aim stays where it is.
bool RangedWeapon::assistAim(float assistAngle, bool& refresh) {
  if (TimeController::GameTime() < lastShotTime_ + static_cast<double>(aimAssistFireDelay_)) return false;
  PlayerStats& player = *PlayerStats::Instance();
  const float current = currentAimAssistOffset_;
  UpdateAimDirection(std::exchange(refresh, false), false, current);
  const float aimAngle = player.PlayerAimAngle, holderAngle = player.WeaponHolderAngle;

  const float nearSide = current >= 0 ? assistAngle : -assistAngle;
  targetAimAssistOffset_ = 0;
  for (const float offset : {0.0f, current, nearSide, -nearSide}) {
    UpdateAimDirection(false, false, offset);
    if (!IsAimingAtEnemy()) continue;
    targetAimAssistOffset_ = offset;
    break;
  }
  if (current == targetAimAssistOffset_) {
    player.UpdateAimDirection(WeaponAngleData, false, false, current, aimAngle, holderAngle);
    return false;
  }
  const float step = AIM_ASSIST_ANGLE_SPEED * TimeController::DeltaTime();
  const float way = targetAimAssistOffset_ - current;
  currentAimAssistOffset_ = std::abs(way) <= step ? targetAimAssistOffset_ : current + std::copysign(step, way);
  return true;
}

bool RangedWeapon::IsAimingAtEnemy() const {
  const PlayerStats& player = *PlayerStats::Instance();
  const std::span<engine::RayHit> hits = Utils::GetRaycastTempBuffer(TempBufferSize::Large);
  const int count = engine::Physics::castRay(player.GetBackAttackPosition(0).xy(), player.GetAttackDirection().xy(),
                                             bulletPrefab_->MaxRange(), allAimAssistsLayerMask_, hits);
  const bool isAiming = std::any_of(hits.begin(), hits.begin() + count, [this](const engine::RayHit& hit) {
    const IByPlayerShootable* target = interactablesInfo_->GetPlayerShootable(*hit.collider);
    return target && target->IsAlive() && target->InteractableType() != InteractableType::EnemyAttackNoAimAssist;
  });
  Utils::ReleaseRaycastTempBuffer(hits);
  return isAiming;
}

void RangedWeapon::updateShooting() {
  if (isReloading_ || (!HasPendingReload() && !IsShotCooldownReady())) {
    hasFiredFirstShot_ = true;
  } else if (HasPendingReload() || HasEmptyClip()) {
    ReloadAnimated();
  } else {
    decideAttack();
  }
}

void RangedWeapon::decideAttack() {
  const InputInformation& input = PlayerStats::Instance()->InputInformation();
  if (input.HasAimInput() && !input.HasFireInput()) {
    holdAim();
  } else if (!usesFireDelayAssist() || hasFiredFirstShot_) {
    Attack(false);
  } else if (!isAttacking_) {  // he let go before the first shot: it goes where he aimed last
    Attack(true);
  } else if (TimeController::GameTime() - startAttackTime_ > static_cast<double>(FIRE_DELAY_ASSIST_TIME) ||
             IsAimingAtEnemy()) {
    Attack(false);
  } else {
    holdAim();
  }
}

void RangedWeapon::holdAim() {
  PlayablesHelper::KTV_SetAnimationIfNotPlaying(hero(), track(), aimAnimationKey_, true);
  SpawnIdleParticleSystem();
}

void RangedWeapon::Attack(bool usePreviousFrameInput) {
  hasFiredFirstShot_ = true;
  // Frames rarely end when a shot is due. What this one came too late is taken off the next wait, or the gun would be
  // slower on slower devices.
  const double due = lastShotTime_ + static_cast<double>(attackSpeedCached_), now = TimeController::GameTime();
  lastShotTime_ = now - due < static_cast<double>(TimeController::DeltaTime()) ? due : now;
  engine::TrackEntry& entry =
      loopAttackAnimation_ ? PlayablesHelper::KTV_SetAnimationIfNotPlaying(hero(), track(), attackAnimationKey_, true)
                           : PlayablesHelper::KTV_SetAnimation(hero(), track(), attackAnimationKey_, false);
  entry.setTimeScale(attackAnimationTimeScale_);
  // No shot at the ground from which the weapon just came up, or where a roll or a throw has left the arms.
  entry.setMix(0);
  const int gearTrack = PlayerStats::Instance()->GearAnimationLayer();
  if (!hero().tracks().current(gearTrack)) hero().tracks().setEmpty(gearTrack, 0);
  DespawnIdleParticleSystem();
  if (!useOnFireBulletEvent_) {
    FireBullet(usePreviousFrameInput);
    return;
  }
  play(chargeUpSound_);
  if (!usePreviousFrameInput && chargeUpParticleSystemPrefab_) {
    engine::Object& muzzle = *PlayerStats::Instance()->FirePointTransform();
    PoolManager::Spawn(*chargeUpParticleSystemPrefab_, muzzle.worldPosition(), muzzle.worldRotation())
        .FollowTransform(muzzle);
  }
}

void RangedWeapon::FireBullet(bool usePreviousFrameInput) {
  if (isAttacking_) UpdateAimDirection(true, usePreviousFrameInput, currentAimAssistOffset_);
  SpawnBullets();
  useRound();
  play(attackSound_);
}

void RangedWeapon::SpawnBullets() {
  const PlayerStats& player = *PlayerStats::Instance();
  const engine::Quat rotation = player.GetAttackRotation();
  const engine::Vec3 scale = player.GetAttackLocalScale();
  for (int i = 0; i < bulletsPerShot_; ++i) {
    previousAttackPositionIndex_ = (previousAttackPositionIndex_ + 1) % attackPositionsCount_;
    if (muzzleFlashAnimationPrefab_ && i < attackPositionsCount_) {
      const auto prepare = [i](MuzzleFlashAnimation& flash) { flash.Initialize(i > 0); };
      PoolManager::Spawn(*muzzleFlashAnimationPrefab_, player.GetForwardAttackPosition(i), rotation, prepare)
          .object()
          .setScale(scale);
    }
    const float spread = base::sharedRandom().range(-spreadHalfAngle_, spreadHalfAngle_);
    const auto prepare = [](BulletBase& bullet) { bullet.Initialize(TimeController::GameTime()); };
    PoolManager::Spawn(*bulletPrefab_, player.GetBackAttackPosition(previousAttackPositionIndex_),
                       rotation * engine::Quat::aroundZ(spread), prepare)
        .object()
        .setScale(scale);
  }
  if (gameplayAccuracyStats_) gameplayAccuracyStats_->AddNewShot(getId());
}

void RangedWeapon::ejectShell() {
  const PlayerStats& player = *PlayerStats::Instance();
  const engine::Vec2 forward = player.GetAttackDirection().xy();
  const bool isFacingRight = player.IsFacingInDirection(CharacterFaceDirection::Right);
  const engine::Vec2 up = isFacingRight ? engine::Vec2{-forward.y, forward.x} : engine::Vec2{forward.y, -forward.x};
  manualShellEjector_->Emit(1, player.GetBackAttackPosition(0).xy(), up * SHELL_VELOCITY_MULTIPLIER,
                            bulletPrefab_->GfxColor());
}

// --- laser sights ---

void RangedWeapon::spawnLaserSights() {
  if (laserSights_.front()) return;
  for (auto& sight : laserSights_) sight = &PoolManager::Spawn(*laserSightPrefab_);
}

void RangedWeapon::despawnLaserSights() {
  for (auto& sight : laserSights_) {
    if (sight) PoolManager::Despawn(sight->object());
    sight = nullptr;
  }
}

// A shot kicks the weapon up; until it is back on its target the beam would only dash across the sky.
static float steadiness(const PlayerStats& player) {
  constexpr float STEADY = 0.99f, KICKED = 0.961f;  // cosines of 8 and 16 degrees
  const float agreement = dot(player.GetAttackDirection().xy(), player.InputInformation().AimDirection());
  return engine::clamp01((agreement - KICKED) / (STEADY - KICKED));
}

void RangedWeapon::UpdateLaserSights() {
  const PlayerStats& player = *PlayerStats::Instance();
  const float strength = laserSights_.front() ? steadiness(player) : 0;
  for (size_t i = 0; i < laserSights_.size(); ++i) {
    if (!laserSights_[i]) continue;
    laserSights_[i]->UpdateLaserSight(player.GetForwardAttackPosition(static_cast<int>(i)), player.GetAttackRotation());
    laserSights_[i]->SetStrength(strength);
  }
}

}  // namespace KTV
