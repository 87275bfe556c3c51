#pragma once

#include "game/player/weapons/WeaponBase.h"

namespace KTV {

class MeleeHitDetector;

// A weapon that goes on hurting whatever stands before it while the player fires: a saw, a flame. Its clip counts
// seconds.
class MeleeWeapon : public WeaponBase {
 public:
  float AttackSpeedUncached() const override;
  void CreatePools() override;
  void Unequip() override;
  void ReloadClip() override;

 private:
  friend void describe(engine::Type<MeleeWeapon>& type);
  void StartAttacking() override;
  void ReloadAnimated() override;
  void OnReloadCompleted(engine::TrackEntry& entry) override;
  engine::Routine attack();
  void updateAttack();
  void lower();
  void SpawnAttackObjects(engine::TrackEntry& attackEntry);
  void despawnAttackObjects();
  void AttackAnimationEvent(engine::TrackEntry& entry, const std::string& event);

  float attackSpeedOverride_ = 1;  // seconds
  std::string idleSound_, attackStartEventSound_, stopAttackLinkedSound_;
  MeleeHitDetector* meleeHitDetectorPrefab_ = nullptr;
  PoolableLoopedParticleSystem* attackParticleSystemPrefab_ = nullptr;
  std::string onAttackStart_, onAttackEnd_;

  base::Ref<engine::TrackEntry> attackEntry_;
  engine::LifeRef<MeleeHitDetector> meleeHitDetector_;
  engine::LifeRef<PoolableLoopedParticleSystem> attackParticleSystem_;
  float tempAmmoCounter_ = 1;  // seconds until the next unit of the clip is used
  bool hasSpawnedAttackObjects_ = false;
};

}  // namespace KTV
