/*
 * Declares the contract between enemies and whatever they can attack, with no state or behaviour
 * of its own. The queries tell an enemy where its target is, which way it faces and where to
 * attach, and the On... calls report what the enemy does to it. A hit is a single call, whereas
 * bites and poison come as a start, updates that carry the damage, and an end.
 */
#pragma once

#include "engine/core/Math.h"
#include "game/framework/Types.h"
#include "game/framework/helpers/Utils.h"
#include "game/levels/InteractableType.h"
#include "game/player/DamageType.h"

namespace KTV {

// What enemies attack: the player's character, and dummies that draw them off.
class IFriendly {
 public:
  using Vec2 = engine::Vec2;

  // Virtual so that deleting a target through an IFriendly pointer runs the destructor of the real
  // class.
  virtual ~IFriendly() = default;
  virtual bool IsAlive() const = 0;
  virtual Vec2 Position() const = 0;
  virtual float TargetPriorityDistance() const = 0;
  virtual engine::Object* PlayerHeadCentre() const = 0;
  virtual engine::Object* BiteAdjustmentTransform() const = 0;
  virtual engine::Object* SpiderAttachPoint() const = 0;
  virtual engine::Object* AlienAttachPoint() const = 0;
  virtual bool IsFacingInDirection(CharacterFaceDirection direction) const = 0;
  virtual void OnHit(EnemyAsset& enemyAsset, InteractableType interactableType, int animationLayer, float damage,
                     Vec2 hitPosition, Vec2 enemyPosition, DamageType damageType, Vec2 hitDirection) = 0;
  // Carries no damage; that comes with OnBiteUpdate. The enemy is passed to all three bite calls
  // because HurtReactions finds the running bite by that enemy's track.
  virtual void OnBiteStarted(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 bitePosition,
                             bool isBlockingMovement) = 0;
  virtual void OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) = 0;
  virtual void OnBiteUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage, Vec2 bitePosition,
                            Vec2 enemyPosition) = 0;
  // Start and end name only the animation layer; the enemy behind the poison is passed with each
  // update, along with the damage.
  virtual void OnPoisonStarted(InteractableType interactableType, int animationLayer, bool isBlockingMovement) = 0;
  virtual void OnPoisonUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage,
                              Vec2 enemyPosition, DamageType damageType) = 0;
  virtual void OnPoisonEnded(int animationLayer, bool isBlockingMovement) = 0;
};

}  // namespace KTV
