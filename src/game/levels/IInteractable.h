#pragma once

#include "engine/core/Math.h"
#include "game/framework/Types.h"
#include "game/levels/InteractableType.h"
#include "game/player/DamageType.h"

namespace KTV {

class Bullet;
class ExplosionBase;
class MeleeHitDetectorPerHit;
class MeleeHitDetectorPerSecond;

// What can be hit. A target mostly has several of these faces, and all speak of the same thing.
class IInteractable {
 public:
  using Vec2 = engine::Vec2;

  virtual ~IInteractable() = default;
  virtual KTV::InteractableType InteractableType() const = 0;
  virtual engine::Object& OwnerObject() const = 0;  // what counts as one target: for a body part the whole enemy
  virtual bool IsArmored() const = 0;
  virtual bool IsAlive() const = 0;
};

// A target of projectiles and rail shots.
class IByPlayerShootable : public virtual IInteractable {
 public:
  virtual bool OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) = 0;
  virtual bool IsPenetrable() const = 0;
  virtual bool IgnoreIsPenetrable() const = 0;  // shots pass it without being used up
};

// A target of blows.
class IByPlayerHittable : public virtual IInteractable {
 public:
  virtual void OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) = 0;
};

class IByPlayerExplodable : public virtual IInteractable {
 public:
  virtual Vec2 GetExplodeDirectionReferencePoint() const = 0;  // an explosion pushes from its centre towards it
  virtual void OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection, DamageType damageType) = 0;
};

// A target of what hurts for as long as it touches: flames, electricity, barbed wire.
class IByPlayerChainHittable : public virtual IInteractable {
 public:
  virtual void OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, DamageType damageType) = 0;
  virtual void OnChainHitEnded(MeleeHitDetectorPerSecond& detector, DamageType damageType) = 0;
  virtual void OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, engine::Quat hitRotation,
                                DamageType damageType) = 0;
};

// Targets of enemies. These are found as components of the touched collider's own object.
class IByZombieHittable : public virtual IInteractable {
 public:
  virtual void OnHit(EnemyAsset& enemyAsset, int animationLayer, float damage, Vec2 hitPosition, Vec2 enemyPosition,
                     DamageType damageType, Vec2 hitDirection) = 0;
};

class IByZombieBiteable : public virtual IInteractable {
 public:
  virtual void OnBiteStarted(EnemyAsset& enemyAsset, Vec2 bitePosition, bool isBlockingMovement) = 0;
  virtual void OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) = 0;
  virtual void OnBiteUpdate(EnemyAsset& enemyAsset, float damage, Vec2 bitePosition, Vec2 enemyPosition) = 0;
};

class IByZombiePoisonable : public virtual IInteractable {
 public:
  virtual void OnPoisonStarted(int animationLayer, Vec2 position, bool isBlockingMovement) = 0;
  virtual void OnPoisonUpdate(EnemyAsset& enemyAsset, Vec2 enemyPosition, float damage, DamageType damageType) = 0;
  virtual void OnPoisonEnded(int animationLayer, bool isBlockingMovement) = 0;
};

}  // namespace KTV
