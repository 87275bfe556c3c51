#pragma once

#include "engine/core/LayerMask.h"
#include "engine/core/Only.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

class BulletBase;
class InteractablesInfo;
class LaserSight;
class ManualParticleEmitter;
class MuzzleFlashAnimation;

// A gun: fires bullets at a steady pace while the player wants it, and helps him to aim.
class RangedWeapon : public WeaponBase {
 public:
  static constexpr float SHELL_VELOCITY_MULTIPLIER = 2;
  static constexpr float FIRE_DELAY_ASSIST_TIME = 1;   // seconds
  static constexpr float AIM_ASSIST_ANGLE_SPEED = 30;  // degrees a second

  float AttackTravelSpeed() const override;
  void Initialize(int weaponIndex) override;
  void CreatePools() override;
  float GetDamagePerSecond(CardUpgradePropertyValueType valueType, int specificLevel = -1) override;
  void LateUpdateWeapon() override { UpdateLaserSights(); }
  void Equip() override;
  void Unequip() override;
  bool IsShotCooldownReady() const;

 protected:
  friend void describe(engine::Type<RangedWeapon>& type);
  void StartAttacking() override;
  bool isLoaded() const override { return !HasEmptyClip() && IsShotCooldownReady(); }
  void ReloadAnimated() override;
  virtual void Attack(bool usePreviousFrameInput);
  virtual void FireBullet(bool usePreviousFrameInput);
  virtual void SpawnBullets();
  virtual void UpdateLaserSights();

 private:
  engine::Routine attack();
  void updateAim();
  bool assistAim(float assistAngle, bool& refresh);
  void updateShooting();
  void decideAttack();
  void holdAim();
  bool usesFireDelayAssist() const;
  bool IsAimingAtEnemy() const;
  void spawnLaserSights();
  void despawnLaserSights();
  void stopHearing();
  void OnSkeletonEvent(engine::TrackEntry& entry, const std::string& event);
  void ejectShell();

  int bulletsPerShot_ = 1;
  float spreadHalfAngle_ = 3;     // degrees
  int attackPositionsCount_ = 1;  // muzzles, used in turn
  float aimAssistFireDelay_ = 0;  // seconds after a shot in which the aim stands still
  bool useAllAimAssists_ = true;
  engine::LayerMask allAimAssistsLayerMask_;
  bool loopAttackAnimation_ = false;
  BulletBase* bulletPrefab_ = nullptr;
  MuzzleFlashAnimation* muzzleFlashAnimationPrefab_ = nullptr;
  LaserSight* laserSightPrefab_ = nullptr;
  ManualParticleEmitter* manualShellEjector_ = nullptr;
  std::string onShellEjectEvent_;
  bool useOnFireBulletEvent_ = false;
  std::string onFireBulletEvent_;
  PoolableSingleCycleParticleSystem* chargeUpParticleSystemPrefab_ = nullptr;
  std::string chargeUpSound_;
  engine::Only<GameplayAccuracyStats> gameplayAccuracyStats_;
  engine::Only<InteractablesInfo> interactablesInfo_;

  base::Ref<engine::Skeleton> heardSkeleton_;  // whose events fire it or eject its shells
  double lastShotTime_ = 0;
  float attackAnimationTimeScale_ = 0;
  std::vector<engine::LifeRef<LaserSight>> laserSights_;
  bool hasFiredFirstShot_ = false;
  double startAttackTime_ = 0;
  float currentAimAssistOffset_ = 0, targetAimAssistOffset_ = 0;  // degrees
  int previousAttackPositionIndex_ = -1;
};
void describe(engine::Type<RangedWeapon>& type);

}  // namespace KTV
