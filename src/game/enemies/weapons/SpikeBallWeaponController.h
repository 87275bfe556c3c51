#pragma once

#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/weapons/HittableByPlayerWeaponController.h"

namespace KTV {

class PoolableBurstParticleSystem;

// A ball that an enemy throws. Where it lands, a spike rises from the ground.
class SpikeBallWeaponController : public HittableByPlayerWeaponController {
 public:
  void ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) override;
  void OnExternalLayerCollision(int extLayer, Collider& collision) override;
  void OnSpawn() override;
  void OnDespawn() override;
  void onCreate() override;

 protected:
  bool FollowOwnerFlip() const override { return false; }
  void OnEnterCollisionWithGround(Collider& collision) override;
  void OnWeaponDestroyed() override;

 private:
  friend void describe(engine::Type<SpikeBallWeaponController>& type);
  void PrepareSpikeAttack();

  engine::Drawable* skeletonMeshRenderer_ = nullptr;
  engine::LayerMask externalGroundLayerId_;  // more ground, seen by its second trigger
  KTV::EnemyAssetType spikeAssetType_ = KTV::EnemyAssetType::WeaponSpike01;
  PoolableLoopedParticleSystem* spikeTrailPrefab_ = nullptr;
  PoolableLoopedParticleSystem* spikeTelegraphPrefab_ = nullptr;
  PoolableBurstParticleSystem* blowPrefab_ = nullptr;
  engine::Object* trailParent_ = nullptr;
  std::string skin_;
  std::string idleAnimationName_, showSpikesAnimationName_, spikesIdleAnimationName_;
  float spinForce_ = 100;
  float timeBeforeAttack_ = 2;  // seconds in which the spike warns
  engine::LifeRef<PoolableLoopedParticleSystem> trailParticles_;
  int defaultSortingOrder_ = 0;
};

}  // namespace KTV
