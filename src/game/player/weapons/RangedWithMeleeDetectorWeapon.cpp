#include "game/player/weapons/RangedWithMeleeDetectorWeapon.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/PlayerStats.h"
#include "game/player/hits/MeleeHitDetector.h"

namespace KTV {

void describe(engine::Type<RangedWithMeleeDetectorWeapon>& type) {
  type.base<RangedWeapon>();
  type.field("meleeHitDetectorPrefab", &RangedWithMeleeDetectorWeapon::meleeHitDetectorPrefab_).required();
  type.field("meleeAttackSound", &RangedWithMeleeDetectorWeapon::meleeAttackSound_);
}
static engine::Registered<RangedWithMeleeDetectorWeapon> registered;

void RangedWithMeleeDetectorWeapon::CreatePools() {
  RangedWeapon::CreatePools();
  PoolManager::ExpandPoolToSize(meleeHitDetectorPrefab_->object(), 1);
}

void RangedWithMeleeDetectorWeapon::Equip() {
  RangedWeapon::Equip();
  watchedSkeleton_ = &hero();
  watchedSkeleton_->tracks().start.add(base::method<&RangedWithMeleeDetectorWeapon::OnAnimationStarted>(this));
}

void RangedWithMeleeDetectorWeapon::Unequip() {
  RangedWeapon::Unequip();
  if (watchedSkeleton_) {
    watchedSkeleton_->tracks().start.remove(base::method<&RangedWithMeleeDetectorWeapon::OnAnimationStarted>(this));
  }
  watchedSkeleton_ = nullptr;
  despawnAttackObjects();
}

void RangedWithMeleeDetectorWeapon::OnAnimationStarted(engine::TrackEntry& entry) {
  if (entry.track() != track()) return;
  if (entry.name() == attackAnimationKey_) {
    spawnAttackObjects();
  } else {
    despawnAttackObjects();
  }
}

void RangedWithMeleeDetectorWeapon::spawnAttackObjects() {
  if (std::exchange(hasSpawnedAttackObjects_, true)) return;
  PlayerStats& player = *PlayerStats::Instance();
  meleeHitDetector_ =
      &PoolManager::Spawn(*meleeHitDetectorPrefab_, player.GetBackAttackPosition(0), player.GetAttackRotation());
  moveDetector();
  play(meleeAttackSound_);
  followCoroutine_ = player.StartCoroutine(follow());
}

void RangedWithMeleeDetectorWeapon::despawnAttackObjects() {
  if (!std::exchange(hasSpawnedAttackObjects_, false)) return;
  if (meleeHitDetector_) meleeHitDetector_->StopAndDespawn();
  meleeHitDetector_ = nullptr;
  stop(meleeAttackSound_, true);
  if (followCoroutine_) PlayerStats::Instance()->StopCoroutine(followCoroutine_);
}

engine::Routine RangedWithMeleeDetectorWeapon::follow() {
  while (true) {
    UpdateAimDirection(false, false, 0);
    moveDetector();
    co_await engine::nextFrame();
  }
}

void RangedWithMeleeDetectorWeapon::moveDetector() {
  const PlayerStats& player = *PlayerStats::Instance();
  if (!meleeHitDetector_) return;
  meleeHitDetector_->UpdateTransform(player.GetBackAttackPosition(0), player.GetAttackRotation(),
                                     player.GetAttackLocalScale());
}

}  // namespace KTV
