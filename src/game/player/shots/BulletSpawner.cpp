/*
 * Spawns a row of objects centred on the player, shifted by an offset and mirrored when he faces
 * left, then despawns itself. A routine started in OnSpawn works through the row, with a pause
 * after each object if one is set. Each place goes to one of three spawn methods, depending on
 * which prefab is configured. Despawning early stops the routine, so the rest of the row is left
 * out.
 */
#include "game/player/shots/BulletSpawner.h"

#include <cmath>

#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"
#include "game/player/shots/SlidingBulletBase.h"

namespace KTV {

void describe(engine::Type<BulletSpawner>& type) {
  using T = BulletSpawner;
  type.base<BulletBase>();
  type.field("spawnCount", &T::spawnCount_);
  type.field("spawnDistanceBetween", &T::spawnDistanceBetween_);
  type.field("spawnOffset", &T::spawnOffset_);
  type.field("mirrorFacingLeftRotation", &T::mirrorFacingLeftRotation_);
  type.field("spawnRotationZ", &T::spawnRotationZ_);
  type.field("delayBetweenSpawns", &T::delayBetweenSpawns_);
  type.field("slidingBulletPrefab", &T::slidingBulletPrefab_);
  type.field("bulletPrefab", &T::bulletPrefab_);
  type.field("nonBulletPrefab", &T::nonBulletPrefab_);
}
static engine::Registered<BulletSpawner> registered;

void BulletSpawner::OnSpawn() {
  BulletBase::OnSpawn();
  spawnBulletsCoroutine_ = start(SpawnBulletsCoroutine());
}

void BulletSpawner::OnDespawn() {
  BulletBase::OnDespawn();
  // Without this the routine could go on placing objects after the spawner has returned to its
  // pool.
  CherenDespawn();
}

engine::Routine BulletSpawner::SpawnBulletsCoroutine() {
  const PlayerStats& player = *PlayerStats::Instance();
  // Position and facing are read once, so a row with pauses keeps its layout even if the player
  // moves or turns meanwhile.
  const float playerX = player.Player()->Position().x;
  // With 6 objects 5 apart, no offset and the player at 10, this is 10 - 5 * 5 * 0.5 = -2.5, and
  // the last object lands at 22.5.
  const float left = spawnOffset_.x + playerX - spawnDistanceBetween_ * static_cast<float>(spawnCount_ - 1) * 0.5f;
  const bool facesLeft = player.IsFacingInDirection(CharacterFaceDirection::Left);
  for (int i = 0; i < spawnCount_; ++i) {
    // The x of the offset counts from the player, but its y is used as the height itself.
    engine::Vec3 position(left + spawnDistanceBetween_ * static_cast<float>(i), spawnOffset_.y);
    float angle = spawnRotationZ_;
    if (facesLeft) {
      // Reflects the place about the player: with him at 10, -2.5 becomes 22.5. The row is then
      // laid from right to left.
      position.x = 2 * playerX - position.x;
      if (mirrorFacingLeftRotation_) angle = 180 - angle;
    }
    if (slidingBulletPrefab_) {
      SpawnSlindingBullet(position, {0, 0, angle});
    } else if (bulletPrefab_) {
      SpawnBullet(position, engine::Quat::aroundZ(angle));
    } else {
      SpawnNonBulletPrefab(position, engine::Quat::aroundZ(angle));
    }
    if (delayBetweenSpawns_ > 0) co_await TimeController::GetNewTimedWait(delayBetweenSpawns_);
  }
  PoolManager::Despawn(object());
}

void BulletSpawner::SpawnSlindingBullet(engine::Vec3 slidePosition, engine::Vec3 spawnRotationVector) {
  const engine::Vec2 player = PlayerStats::Instance()->Player()->Position();
  // Places to the left are reached by a half turn about the y axis, since the distance passed
  // below has no sign.
  if (slidePosition.x < player.x) spawnRotationVector.y += 180;
  // The bullet starts at the player and slides out to its place. His position is read afresh here,
  // so after a pause the distance is measured from where he stands now.
  PoolManager::Spawn(*slidingBulletPrefab_, player, engine::Quat::euler(spawnRotationVector),
                     [&](SlidingBulletBase& bullet) {
                       bullet.Initialize(0);
                       bullet.InitializeSlidingBullet(std::abs(player.x - slidePosition.x));
                     });
}

void BulletSpawner::SpawnBullet(engine::Vec3 spawnPosition, engine::Quat spawnRotation) {
  PoolManager::Spawn(*bulletPrefab_, spawnPosition, spawnRotation, [](BulletBase& bullet) { bullet.Initialize(0); });
}

void BulletSpawner::SpawnNonBulletPrefab(engine::Vec3 spawnPosition, engine::Quat spawnRotation) {
  // This is also where a spawner without any prefab ends up, hence the check.
  if (nonBulletPrefab_) PoolManager::Spawn(*nonBulletPrefab_, spawnPosition, spawnRotation);
}

}  // namespace KTV
