#include "game/enemies/weapons/BarrelWeaponController.h"

#include <cmath>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/PlayerStats.h"
#include "game/player/shots/CircleCastExplosionTriggeredByEnemy.h"

namespace KTV {

void describe(engine::Type<BarrelWeaponController>& type) {
  using Barrel = BarrelWeaponController;
  type.base<HittableByPlayerWeaponController>();
  type.field("destroyParticlePfb", &Barrel::destroyParticlePfb_);
  type.field("destroyParticlePositions", &Barrel::destroyParticlePositions_);
  type.field("destroyParticleOffset", &Barrel::destroyParticleOffset_);
  type.field("explodeParticlePfb", &Barrel::explodeParticlePfb_);
  type.field("explodeParticlePositions", &Barrel::explodeParticlePositions_);
  type.field("explosionLightPosition", &Barrel::explosionLightPosition_);
}
static engine::Registered<BarrelWeaponController> registeredBarrel;

void describe(engine::Type<RollingBarrelWeaponController>& type) {
  using Barrel = RollingBarrelWeaponController;
  type.base<BarrelWeaponController>();
  type.field("rollingAnimationName", &Barrel::rollingAnimationName_).required();
  type.field("barrelSkins", &Barrel::barrelSkins_).required();
  type.field("timeScaleFrom", &Barrel::timeScaleFrom_);
  type.field("timeScaleTo", &Barrel::timeScaleTo_);
  type.field("sizeScaleFrom", &Barrel::sizeScaleFrom_);
  type.field("sizeScaleTo", &Barrel::sizeScaleTo_);
  type.field("idleSound", &Barrel::idleSound_);
}
static engine::Registered<RollingBarrelWeaponController> registeredRollingBarrel;

void BarrelWeaponController::OnSpawn() {
  HittableByPlayerWeaponController::OnSpawn();
  canExplode_ = true;
  OnSpawnBarrel();
  ActivateCollider(true);
}

void BarrelWeaponController::OnDespawn() {
  OnDespawnBarrel();
  HittableByPlayerWeaponController::OnDespawn();
}

void BarrelWeaponController::OnSpawnBarrel() { spawnedEnemiesInfo_->RegisterEnemy(*enemyAsset_); }
void BarrelWeaponController::OnDespawnBarrel() { spawnedEnemiesInfo_->DeregisterEnemy(*enemyAsset_); }

void BarrelWeaponController::DoDamageOnPlayer(Collider& collision) {
  HittableByPlayerWeaponController::DoDamageOnPlayer(collision);
  OnExplode();
}

void BarrelWeaponController::OnWeaponDestroyed() {
  OnExplode();
  Discard();
}

void BarrelWeaponController::OnExplode() {
  if (!std::exchange(canExplode_, false)) return;
  RandomUtils::Shuffle(destroyParticlePositions_);
  RandomUtils::Shuffle(explodeParticlePositions_);
  const size_t count = destroyParticlePfb_ ? destroyParticlePositions_.size() : 0;
  const bool oneByOne = destroyParticleOffset_ > 0 && count > 1;
  for (size_t i = 0; i < count; ++i) {
    const Vec3 place = destroyParticlePositions_[i]->worldPosition();
    if (!oneByOne || i == 0) {
      PoolManager::Spawn(*destroyParticlePfb_, place);
    } else {  // by then the barrel is gone
      engine::callAfter(destroyParticleOffset_ * static_cast<float>(i),
                        [debris = destroyParticlePfb_, place] { PoolManager::Spawn(*debris, place); })
          .unscaled()
          .owner(*PoolManager::Instance());
    }
  }
  if (!explodeParticlePfb_) return;
  PoolManager::Spawn(*explodeParticlePfb_, object().worldPosition(), {}, [this](engine::Object& instance) {
    auto* explosion = instance.get<CircleCastExplosionTriggeredByEnemy>();
    if (!explosion) return;
    explosion->Initialize(TimeController::GameTime());
    explosion->SetExplodePositions(explodeParticlePositions_, explosionLightPosition_);
  });
}

void RollingBarrelWeaponController::OnSpawnBarrel() {
  base::MersenneTwister& random = base::sharedRandom();
  skeletonAnimation_->resetPose();
  engine::TrackEntry& rolling = PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, 0, rollingAnimationName_, true);
  PlayablesHelper::KTV_SetSkin(*skeletonAnimation_, RandomUtils::GetRandomElement(barrelSkins_));
  rolling.setTimeScale(random.range(timeScaleFrom_, timeScaleTo_));
  object().setScale(random.range(sizeScaleFrom_, sizeScaleTo_));
  audioController_->PlaySoundGroupAndForget(idleSound_, &object(), true);
}

void RollingBarrelWeaponController::OnDespawnBarrel() {
  audioController_->StopSoundGroup(idleSound_, &object(), true);
  skeletonAnimation_->tracks().clear();
  spawnedEnemiesInfo_->DeregisterAttackingEnemy(*enemyAsset_);
}

void RollingBarrelWeaponController::onLateFrame() {
  BarrelWeaponController::onLateFrame();
  const float x = object().worldPosition().x;
  if (std::abs(x - PlayerStats::Instance()->PlayerTransform()->worldPosition().x) < THREATENS_FROM) {
    spawnedEnemiesInfo_->RegisterAttackingEnemy(*enemyAsset_, false);
  } else {
    spawnedEnemiesInfo_->DeregisterAttackingEnemy(*enemyAsset_);
  }
  if (cameraStatistics_->LeftBoundX() > x + DESTROY_OUTSIDE_CAMERA_OFFSET) Discard();
}

}  // namespace KTV
