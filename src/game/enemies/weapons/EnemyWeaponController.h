#pragma once

#include <optional>

#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "engine/physics/Physics.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/weapons/EnemyWeaponType.h"
#include "game/framework/Types.h"
#include "game/framework/pools/ISpawnable.h"
#include "game/player/DamageType.h"

namespace engine {
class Body;
}

namespace KTV {

class EnemyWeaponDynamicBehaviour;
class PoolableLoopedParticleSystem;

// Whatever an enemy holds, throws, drops or conjures that can hurt the player. It comes from a pool, inert; Initialize
// arms it. While it has an owner, its owner's state decides what a touch does; afterwards the weapon does so itself.
class EnemyWeaponController : public engine::Component, public ISpawnable, public IEnemyAttackInfo {
 public:
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using Collider = engine::Collider;

  // Arms a fresh weapon. `owner`: who holds it; `creator`: who brought it into play; each may be none, and so may the
  // listener, who hears when it is gone. `autoDespawn`: without an owner it vanishes when the next level begins.
  virtual void Initialize(EnemyController* owner, EnemyController* creator, EnemyWeaponBehaviour behaviour,
                          const std::string& attachForBoneName, IEnemyKillListener* despawnListener);
  virtual void Initialize(EnemyController* owner, EnemyController* creator, EnemyWeaponBehaviour behaviour,
                          const std::string& attachForBoneName, bool autoDespawn, IEnemyKillListener* despawnListener);

  virtual void ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour);  // out of its owner's hand, on its way
  virtual void Drop(EnemyWeaponType type);                                // falls, harmless, and is gone soon
  virtual void Attack(float timeToAttack) { (void)timeToAttack; }         // for those that strike by themselves
  virtual void TelegraphAttack(const PoolableLoopedParticleSystem& particle);
  virtual void TelegraphAttack(const PoolableLoopedParticleSystem& particle, Vec3 position);
  virtual void StopTelegraphingAttack();
  virtual void Obscure(bool obscure) { (void)obscure; }  // hides what follows it while it is put elsewhere
  virtual void ActivateCollider(bool activate);

  virtual void Discard();                // back to its pool
  virtual void DiscardWithoutDespawn();  // harmless, but still there
  void DeactivateEnemyWeapon();          // no weapon any more: for an object that is something else too

  // Told by the owner whenever its own place in the drawing changes.
  virtual void ApplyWeaponRendererSortingLayer(const std::string& layerName);
  virtual void ApplyWeaponRendererSortingOrder(int pathSortingOrder);

  virtual bool IsAlive() const { return isAlive_; }
  bool HasUsableColliders() const { return IsAlive(); }
  float AttackPositionX() const override;
  virtual std::optional<engine::RayHit> GetRaycastHitOnRandomBodyPart() const { return {}; }

  KTV::EnemyAsset* EnemyAsset() const { return enemyAsset_; }
  KTV::EnemyAssetType EnemyAssetType() const;
  EnemyController* Owner() const;    // may be none
  EnemyController* Creator() const;  // may be none
  engine::Body* WeaponRigidbody() const { return weaponRigidbody_; }
  float DamagePerHit() const { return damagePerHit_; }
  Collider* ExternalCollider() const { return externalCollider_; }  // a second trigger; may be none
  void SetExternalCollider(Collider* collider) { externalCollider_ = collider; }
  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }

  bool DeactivateColliderOnCollisionWithPlayer() const { return deactivateWeaponColliderOnCollisionWithPlayer_; }
  bool DiscardOnCollision() const { return discardWeaponOnCollision_; }

  // The second trigger touched something on the layer that it watches.
  virtual void OnExternalLayerCollision(int extLayer, Collider& collision) { (void)extLayer, (void)collision; }

  void OnSpawn() override;
  void OnDespawn() override;
  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override;  // after the skeletons have taken their poses
  void onTriggerEnter(Collider& other) override;
  void onTriggerStay(Collider& other) override;
  void onTriggerExit(Collider& other) override;

 protected:
  virtual void SetIsAlive(bool alive) { isAlive_ = alive; }
  virtual Vec3 GetTargetScaleWhenDynamic() const { return {1, 1, 1}; }
  virtual bool FollowOwnerFlip() const { return true; }
  virtual void FollowBone();
  virtual float GetDamageToPlayer() const { return damagePerHit_; }
  virtual DamageType GetWeaponDamageType() const { return DamageType::Physical; }
  virtual void DoDamageOnPlayer(Collider& collision);
  virtual void OnEnterCollisionWithPlayer(Collider& collision);
  virtual void OnEnterCollisionWithGround(Collider& collision);
  virtual void OnStayCollisionWithPlayer(Collider& collision) { (void)collision; }
  virtual void OnStayCollisionWithGround(Collider& collision) { (void)collision; }
  virtual void OnExitCollisionWithPlayer(Collider& collision) { (void)collision; }
  virtual void OnExitCollisionWithGround(Collider& collision) { (void)collision; }
  virtual void OnGameInitialization();
  void ReleaseFromOwner();

  KTV::EnemyAsset* enemyAsset_ = nullptr;
  engine::Only<AudioController> audioController_;
  engine::Body* weaponRigidbody_ = nullptr;
  Collider* weaponCollider_ = nullptr;  // may be none: then it is only seen
  engine::Drawable* weaponRenderer_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  engine::Only<KTV::SpawnedEnemiesInfo> spawnedEnemiesInfo_;
  engine::LayerMask playerLayer_, groundLayer_;
  bool discardWeaponOnCollision_ = false;
  bool deactivateWeaponColliderOnCollisionWithPlayer_ = false;
  bool performScalingOperations_ = true;
  float initialScale_ = 1;
  float timeToNormalScale_ = 0.5f;
  float despawnAfterDynamic_ = -1;
  std::string hitPlayerSound_, hitGroundSound_;
  float damagePerHit_ = 35;
  float dropSpin_ = 100;

  EnemyWeaponBehaviour selfBehaviour_ = EnemyWeaponBehaviour::Static;
  EnemyWeaponDynamicBehaviour* dynamicBehaviour_ = nullptr;
  bool autoDespawn_ = true;

 private:
  friend void describe(engine::Type<EnemyWeaponController>& type);
  void OnDropComplete(EnemyWeaponType type);
  void releaseDynamicBehaviour();
  static bool isOn(const engine::LayerMask& layer, const Collider& collision);

  engine::LifeRef<EnemyController> owner_, creator_;
  base::Ref<IEnemyKillListener> despawnListener_;
  engine::LifeRef<PoolableLoopedParticleSystem> telegraphAttack_;
  engine::Bone boneToFollow_;
  engine::Tween scaleTweener_, despawnTween_;
  Collider* externalCollider_ = nullptr;
  bool isAlive_ = false;
};
void describe(engine::Type<EnemyWeaponController>& type);

}  // namespace KTV
