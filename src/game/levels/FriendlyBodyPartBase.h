/*
 * Links the attacks of enemies to the character that suffers them. The base implements the
 * interfaces for hits, bites and poison once, so a derived class only has to say who the owner is,
 * through Friendly() and OwnerObject(). Whether he lives is the owner's business; the part holds
 * just its region and its collider.
 */
#pragma once

#include "engine/core/Component.h"
#include "game/levels/IInteractable.h"
#include "game/player/IFriendly.h"

namespace KTV {

// One region of somebody whom enemies attack. They find it on the object of the collider that they touch; what they do
// to it goes to its owner, with the region.
class FriendlyBodyPartBase : public engine::Component,
                             public IByZombieHittable,
                             public IByZombieBiteable,
                             public IByZombiePoisonable {
 public:
  using Vec2 = engine::Vec2;

  void OnHit(EnemyAsset& enemyAsset, int animationLayer, float damage, Vec2 hitPosition, Vec2 enemyPosition,
             DamageType damageType, Vec2 hitDirection) override;
  KTV::InteractableType InteractableType() const override { return interactableType_; }
  // Not asked of the owner, unlike IsAlive(). A derived class that wants armour has to override
  // it.
  bool IsArmored() const override { return false; }
  bool IsAlive() const override { return Friendly().IsAlive(); }
  void OnBiteStarted(EnemyAsset& enemyAsset, Vec2 bitePosition, bool isBlockingMovement) override;
  void OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) override;
  void OnBiteUpdate(EnemyAsset& enemyAsset, float damage, Vec2 bitePosition, Vec2 enemyPosition) override;
  void OnPoisonStarted(int animationLayer, Vec2 position, bool isBlockingMovement) override;
  void OnPoisonUpdate(EnemyAsset& enemyAsset, Vec2 enemyPosition, float damage, DamageType damageType) override;
  void OnPoisonEnded(int animationLayer, bool isBlockingMovement) override;
  // Each forwarded call and IsAlive() go through this, so the owner has to be known before the
  // first of them.
  virtual IFriendly& Friendly() const = 0;

  engine::Collider* Collider() const { return bodyPartCollider_; }

 protected:
  friend void describe(engine::Type<FriendlyBodyPartBase>& type);

 private:
  // A part for another region has to set its own value, or what hits it is reported as the upper
  // body.
  KTV::InteractableType interactableType_ = KTV::InteractableType::PlayerUpperBody;
  engine::Collider* bodyPartCollider_ = nullptr;
};
// The friend declaration alone doesn't make the name visible to ordinary lookup; this one does,
// for files that describe derived types.
void describe(engine::Type<FriendlyBodyPartBase>& type);

// Of the player's character.
class PlayerBodyPart : public FriendlyBodyPartBase {
 public:
  engine::Object& OwnerObject() const override;
  IFriendly& Friendly() const override;

 private:
  friend void describe(engine::Type<PlayerBodyPart>& type);
  PlayerControllerBase* playerController_ = nullptr;
};

}  // namespace KTV
