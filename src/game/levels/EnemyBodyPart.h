#pragma once

#include <optional>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/levels/IInteractable.h"
#include "game/levels/IVFXReactionActor.h"

namespace KTV {

class InteractablesInfo;
class WeakSpot;

// One region of an enemy's body with its colliders. What hits it goes to the enemy. It also decides which of its
// colliders can be hit at all: none below the ground or hidden by the ceiling.
class EnemyBodyPart : public engine::Component,
                      public IVFXReactionActor,
                      public IByPlayerShootable,
                      public IByPlayerChainHittable,
                      public IByPlayerHittable,
                      public IByPlayerExplodable {
 public:
  using Vec2 = engine::Vec2;
  static constexpr float COLLIDER_ACTIVATION_OFFSET = 0.5f;

  KTV::InteractableType InteractableType() const override { return interactableType_; }
  engine::Object& OwnerObject() const override;
  bool IsArmored() const override;
  bool IsAlive() const override;
  bool IsPenetrable() const override;
  bool IgnoreIsPenetrable() const override { return false; }
  engine::Object& Transform() const override { return object(); }
  void ExtractRandomPoint(VFXReactionPoint& point) const override;

  bool OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) override;
  void OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) override;
  void OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, DamageType damageType) override;
  void OnChainHitEnded(MeleeHitDetectorPerSecond& detector, DamageType damageType) override;
  void OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, engine::Quat hitRotation,
                        DamageType damageType) override;
  Vec2 GetExplodeDirectionReferencePoint() const override;
  void OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection, DamageType damageType) override;

  KTV::WeakSpot* WeakSpot() const { return weakSpot_; }  // may be none
  KTV::EnemyController* EnemyController() const { return enemyController_; }
  const std::vector<engine::Collider*>& BodyPartColliders() const { return bodyPartColliders_; }

  // Called by its enemy.
  void OnSpawn();
  void OnDespawn();
  void CollidersActivation(bool activate);
  void SpecificCollidersActivation(const std::vector<bool>& activate);  // one for each collider
  void UpdateHiddenColliders();                                         // after the enemy moved
  void TryActivateCollider(engine::Collider& collider, bool activate);
  engine::Collider* GetRandomEnabledCollider() const;  // may be none
  bool HasEnabledShootableCollider() const;

  void onConfigure() override;
  void onTriggerEnter(engine::Collider& other) override;
  void onTriggerStay(engine::Collider& other) override;
  void onTriggerExit(engine::Collider& other) override;

 private:
  friend void describe(engine::Type<EnemyBodyPart>& type);
  bool isInSight(const engine::Collider& collider) const;

  engine::Skeleton* skeletonAnimation_ = nullptr;
  engine::Only<KTV::InteractablesInfo> interactablesInfo_;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
  KTV::InteractableType interactableType_ = KTV::InteractableType::EnemyCore;
  std::vector<engine::Collider*> bodyPartColliders_;  // the first one speaks for all
  KTV::EnemyController* enemyController_ = nullptr;
  KTV::WeakSpot* weakSpot_ = nullptr;
  bool canHaveActiveColliders_ = false;
  std::optional<std::vector<bool>> collidersActivationArray_;  // none: all as canHaveActiveColliders_ says
};

}  // namespace KTV
