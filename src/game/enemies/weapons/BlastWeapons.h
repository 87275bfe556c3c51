#pragma once

#include "game/enemies/weapons/EnemyWeaponController.h"

namespace KTV {

class EnemyState;
class IByZombiePoisonable;
class PoolableBurstParticleSystem;

// Weapons that the player can only avoid.

// Hits once, within a tenth of a second, and leaves it to an area effect to do the rest.
class SimpleBlastWeaponController : public EnemyWeaponController {
 public:
  void OnSpawn() override;
  void ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) override;

 protected:
  void OnEnterCollisionWithPlayer(Collider& collision) override;
  void DoDamageOnPlayer(Collider& collision) override;
  DamageType GetWeaponDamageType() const override { return DamageType::Fire; }

 private:
  friend void describe(engine::Type<SimpleBlastWeaponController>& type);
  engine::Object* blastParticlePfb_ = nullptr;
  bool canHitPlayer_ = false;
};

// Poisons whom it touches for as long as it does, one at a time.
class EnemyPoisonWeaponController : public EnemyWeaponController {
 public:
  void DiscardWithoutDespawn() override;
  void OnDespawn() override;

 protected:
  friend void describe(engine::Type<EnemyPoisonWeaponController>& type);
  void OnEnterCollisionWithPlayer(Collider& collision) override;
  void OnStayCollisionWithPlayer(Collider& collision) override;
  void OnExitCollisionWithPlayer(Collider& collision) override;
  void OnEnterCollisionWithGround(Collider&) override {}
  DamageType GetWeaponDamageType() const override { return DamageType::Fire; }

 private:
  void StopPosoning();
  bool isBlockingMovement_ = false;
  base::Ref<Collider> collisionCollider_;  // of the poisoned one
  base::Ref<IByZombiePoisonable> poisonable_;
};
void describe(engine::Type<EnemyPoisonWeaponController>& type);

// The same from a fist on the ground, for two seconds.
class FistBlastWeaponController : public EnemyPoisonWeaponController {
 public:
  void ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) override;
  void DiscardWithoutDespawn() override;

 private:
  friend void describe(engine::Type<FistBlastWeaponController>& type);
  PoolableLoopedParticleSystem* blastParticlePfb_ = nullptr;
  engine::LifeRef<PoolableLoopedParticleSystem> blastParticles_;
};

// An effect that goes with a weapon until the weapon hides or is gone.
class CarriedEffect {
 public:
  void Show(const PoolableLoopedParticleSystem* original, engine::Object& carrier);  // unless it is shown already
  void SetOrder(int order);
  void Remove();

 private:
  engine::LifeRef<PoolableLoopedParticleSystem> effect_;
};

// A cloud that burns whoever stands in it.
class GasWeaponController : public EnemyWeaponController {
 public:
  void ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) override;
  void Obscure(bool obscure) override;
  void OnDespawn() override;

 protected:
  bool FollowOwnerFlip() const override { return false; }
  void FollowBone() override;
  void OnEnterCollisionWithPlayer(Collider&) override {}
  void OnStayCollisionWithPlayer(Collider& collision) override { DoDamageOnPlayer(collision); }
  float GetDamageToPlayer() const override;
  DamageType GetWeaponDamageType() const override { return DamageType::Acid; }

 private:
  friend void describe(engine::Type<GasWeaponController>& type);
  PoolableLoopedParticleSystem* gasParticlePfb_ = nullptr;
  CarriedEffect gasParticle_;
};

// What a worm spits.
class WRM01_StrikeWeaponController : public EnemyWeaponController {
 public:
  using EnemyWeaponController::Initialize;
  void Initialize(EnemyController* owner, EnemyController* creator, EnemyWeaponBehaviour behaviour,
                  const std::string& attachForBoneName, bool autoDespawn, IEnemyKillListener* despawnListener) override;
  void ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) override;
  void Obscure(bool obscure) override;
  void OnDespawn() override;

 protected:
  void FollowBone() override;
  void OnEnterCollisionWithPlayer(Collider& collision) override;
  void OnEnterCollisionWithGround(Collider& collision) override;
  DamageType GetWeaponDamageType() const override { return DamageType::Acid; }

 private:
  friend void describe(engine::Type<WRM01_StrikeWeaponController>& type);
  void explode();
  PoolableLoopedParticleSystem* strikeParticlePfb_ = nullptr;
  PoolableBurstParticleSystem* explosionParticlePfb_ = nullptr;
  CarriedEffect strikeParticle_;
};

// A small enemy that a big one throws. Once it has landed it is an enemy like any other.
class EnemyAsWeaponController : public EnemyWeaponController {
 public:
  using EnemyWeaponController::Initialize;
  void Initialize(EnemyController* owner, EnemyController* creator, EnemyWeaponBehaviour behaviour,
                  const std::string& attachForBoneName, IEnemyKillListener* killListener) override;
  void OnExternalLayerCollision(int extLayer, Collider& collision) override;

 protected:
  Vec3 GetTargetScaleWhenDynamic() const override { return {targetScaleCoef_, targetScaleCoef_, targetScaleCoef_}; }
  void OnEnterCollisionWithGround(Collider& collision) override;

 private:
  friend void describe(engine::Type<EnemyAsWeaponController>& type);
  EnemyController* enemyController_ = nullptr;
  engine::LayerMask externalGroundLayerId_;  // more ground, seen by its second trigger
  PoolableBurstParticleSystem* blowPrefab_ = nullptr;
  EnemyState* onHitGroundState_ = nullptr;
  float targetScaleCoef_ = 1;  // its own size
};

}  // namespace KTV
