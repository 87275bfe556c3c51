#pragma once

#include "game/player/weapons/RangedWeapon.h"

namespace KTV {

class MeleeHitDetector;

// A gun that also hurts who stands at its muzzle while it fires.
class RangedWithMeleeDetectorWeapon : public RangedWeapon {
 public:
  MeleeHitDetector* MeleeHitDetectorPrefab() const { return meleeHitDetectorPrefab_; }
  void CreatePools() override;
  void Equip() override;
  void Unequip() override;

 private:
  friend void describe(engine::Type<RangedWithMeleeDetectorWeapon>& type);
  void OnAnimationStarted(engine::TrackEntry& entry);
  void spawnAttackObjects();
  void despawnAttackObjects();
  engine::Routine follow();
  void moveDetector();

  MeleeHitDetector* meleeHitDetectorPrefab_ = nullptr;
  std::string meleeAttackSound_;
  base::Ref<engine::Skeleton> watchedSkeleton_;
  engine::LifeRef<MeleeHitDetector> meleeHitDetector_;
  bool hasSpawnedAttackObjects_ = false;
  engine::RoutineHandle followCoroutine_;
};

}  // namespace KTV
