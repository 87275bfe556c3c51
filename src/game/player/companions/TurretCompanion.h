#pragma once

#include "game/player/companions/AutoAimCompanion.h"
#include "game/player/shots/SlidingBulletBase.h"

namespace KTV {

// A gun on wheels: rolls after the player, and back a little with each shot.
class TurretCompanion : public AutoAimCompanion {
 public:
  BulletBase* BulletPrefab() const { return bulletPrefab_; }
  void OnSlideComplete();  // it stands, and starts to work
  void OnSpawn() override;
  void OnDespawn() override;
  void onCreate() override;

 private:
  friend void describe(engine::Type<TurretCompanion>& type);
  void Attack() override;
  engine::Routine FollowPlayerCoroutine();
  void FollowPlayer();

  bool followPlayer_ = true;
  float followPlayerSmoothDamp_ = 1;     // seconds
  float followPlayerMinDistance_ = 3;    // within which it stops
  float wheelFullTurnDistance_ = 0.94f;  // rolled in one turn of its wheels
  float attackRecoil_ = 0.1f;
  std::vector<std::string> wheelBoneNames_;
  std::string moveSound_ = "[None]";
  Vec2 followPlayerVelocity_;
  engine::RoutineHandle followPlayerCoroutine_;
  std::vector<engine::Bone> wheelBones_;
};

// Lets the turret on the same object arrive like something put down: it slides in, then the turret starts.
class TurretSliding : public SlidingBulletBase {
 public:
  float MaxRange() const override { return turretCompanion_->BulletPrefab()->MaxRange(); }
  // The turret may be spawned first, and then no longer stands as it was thrown.
  void onEnable() override { slidesRight_ = SlidingBulletBase::SlidesRight(); }

 private:
  friend void describe(engine::Type<TurretSliding>& type);
  bool SlidesRight() const override { return slidesRight_; }
  const BulletBase* DamageTemplate() const override { return turretCompanion_->BulletPrefab(); }
  void OnSlideComplete() override;
  TurretCompanion* turretCompanion_ = nullptr;
  bool slidesRight_ = true;
};

}  // namespace KTV
