/*
 * Declares the spawner with the settings of its row and three virtual spawn methods, one for each
 * kind of prefab, which a subclass can replace without touching the layout. The routine handle is
 * kept so that a despawn can stop a row halfway.
 */
#pragma once

#include "game/player/shots/BulletBase.h"

namespace KTV {

class SlidingBulletBase;

// Lays out a row of other things around the player, one after another, and is gone.
class BulletSpawner : public BulletBase {
 public:
  float MaxRange() const override { return DEFAULT_MAX_RANGE; }
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  friend void describe(engine::Type<BulletSpawner>& type);
  virtual void SpawnSlindingBullet(engine::Vec3 slidePosition, engine::Vec3 spawnRotationVector);
  virtual void SpawnBullet(engine::Vec3 spawnPosition, engine::Quat spawnRotation);
  virtual void SpawnNonBulletPrefab(engine::Vec3 spawnPosition, engine::Quat spawnRotation);

 private:
  engine::Routine SpawnBulletsCoroutine();
  // Stops just the routine; the object itself is not despawned here.
  void CherenDespawn() { stop(spawnBulletsCoroutine_); }

  int spawnCount_ = 6;
  float spawnDistanceBetween_ = 5;
  engine::Vec2 spawnOffset_;
  // Matters only when the player faces left: an angle of 30 then becomes 150.
  bool mirrorFacingLeftRotation_ = false;
  float spawnRotationZ_ = 0;
  float delayBetweenSpawns_ = 0;
  // The first of these three that is set is used for the whole row.
  SlidingBulletBase* slidingBulletPrefab_ = nullptr;
  BulletBase* bulletPrefab_ = nullptr;
  engine::Object* nonBulletPrefab_ = nullptr;
  engine::RoutineHandle spawnBulletsCoroutine_;
};

}  // namespace KTV
