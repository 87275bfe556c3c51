#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/core/Only.h"
#include "engine/core/Routine.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "game/player/shots/BulletBase.h"

namespace KTV {

class MuzzleFlashAnimation;
enum class CardUpgradePropertyValueType;

// Fights beside the player on its own: picks the nearest enemy, turns its gun to where a shot would meet him, and
// fires. Pooled like a shot. Its kinds say how it comes and how it moves.
class AutoAimCompanion : public BulletBase {
 public:
  using Vec2 = engine::Vec2;
  static constexpr int AIM_TARGET_VELOCITIES_COUNT = 10;

  // These can be asked of a template, too.
  float MaxRange() const override { return bulletPrefab_->MaxRange(); }
  float Lifetime() const override;            // 0: until it is taken back
  virtual float AttackSpeedUncached() const;  // seconds from one attack to the next
  float GetDamagePerSecond(CardUpgradePropertyValueType valueType, int specificLevel = -1) const;
  virtual int GetDamagePerSecondInt(CardUpgradePropertyValueType valueType, int specificLevel = -1) const;

  virtual void Hide();  // leaves by itself
  void OnSpawn() override;
  void OnDespawn() override;
  void onCreate() override;
  void onStart() override;

 protected:
  friend void describe(engine::Type<AutoAimCompanion>& type);
  const BulletBase* DamageTemplate() const override { return bulletPrefab_; }
  bool CanAttack() const;
  void startAiming();
  virtual void UpdateAimTarget();
  virtual void RotateTowardsAimTarget();
  virtual void OnAimTargetLeadPositionAquired(Vec2 aimBonePosition, Vec2 aimTargetLeadPosition) {}
  virtual void Attack();

  engine::Skeleton* skeletonAnimation_ = nullptr;
  BulletBase* bulletPrefab_ = nullptr;
  engine::LifeRef<EnemyAsset> aimTargetEnemy_;
  engine::Bone aimBone_;
  std::vector<engine::Bone> firePointBones_, firePointBackBones_;

 private:
  engine::Routine AimAtTargetCoroutine();
  void forgetTarget();
  void SpawnBullets();
  Vec2 GetAverageAimTargetVelocitiy() const;
  void OnHideAnimationEnd(engine::TrackEntry& entry);

  int attackAnimationLayer_ = 1, staticAnimationLayer_ = 2;
  float aimDegreesPerSecond_ = 360;
  int bulletsPerShot_ = 1;
  float spreadHalfAngle_ = 0;  // degrees
  bool canRotateDownwards_ = true;
  float aimRange_ = 0;  // how far away it sees enemies; 0: however far
  MuzzleFlashAnimation* muzzleFlashAnimationPrefab_ = nullptr;
  std::string idleAnimationKey_, staticAnimationKey_, attackAnimationKey_, hideAnimationKey_;
  std::string aimBoneName_;
  std::vector<std::string> firePointBoneNames_, firePointBackBoneNames_;
  engine::Rig* companionSkeletonDataAsset_ = nullptr;
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;
  engine::Only<GameController> gameController_;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
  std::string aliveSound_, attackSound_;

  float attackSpeedCached_ = 0;
  engine::RoutineHandle aimAtTargetCoroutine_;
  Vec2 aimTargetEnemyPreviousPosition_;
  std::deque<Vec2> previousAimTargetVelocities_;
  base::Ref<engine::Collider> aimTargetCollider_;
  double lastAttackTime_ = 0;
  engine::Tween hideTween_;
};
void describe(engine::Type<AutoAimCompanion>& type);

}  // namespace KTV
