/*
 * Passes what an enemy does to one region of a friendly character on to that character. The base
 * class adds its configured region to hits and to the start and progress of bites and poison, then
 * calls the method of the same name on whatever Friendly() returns. It keeps no state of an attack
 * itself. PlayerBodyPart names the player's controller as that owner.
 */
#include "game/levels/FriendlyBodyPartBase.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/player/PlayerControllerBase.h"

namespace KTV {

void describe(engine::Type<FriendlyBodyPartBase>& type) {
  type.field("interactableType", &FriendlyBodyPartBase::interactableType_);
  type.field("bodyPartCollider", &FriendlyBodyPartBase::bodyPartCollider_).fromOwnObject().required();
}
// The controller is looked up among the parents, so the part has to sit below it in the hierarchy.
void describe(engine::Type<PlayerBodyPart>& type) {
  type.base<FriendlyBodyPartBase>();
  type.field("playerController", &PlayerBodyPart::playerController_).fromParents();
}
// The base gets no registration of its own: Friendly() is pure there, so only derived classes can
// be created.
static engine::Registered<PlayerBodyPart> registeredPlayer;

void FriendlyBodyPartBase::OnHit(EnemyAsset& enemyAsset, int animationLayer, float damage, Vec2 hitPosition,
                                 Vec2 enemyPosition, DamageType damageType, Vec2 hitDirection) {
  Friendly().OnHit(enemyAsset, interactableType_, animationLayer, damage, hitPosition, enemyPosition, damageType,
                   hitDirection);
}
void FriendlyBodyPartBase::OnBiteStarted(EnemyAsset& enemyAsset, Vec2 bitePosition, bool isBlockingMovement) {
  Friendly().OnBiteStarted(enemyAsset, interactableType_, bitePosition, isBlockingMovement);
}
void FriendlyBodyPartBase::OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) {
  Friendly().OnBiteEnded(enemyAsset, isBlockingMovement);
}
void FriendlyBodyPartBase::OnBiteUpdate(EnemyAsset& enemyAsset, float damage, Vec2 bitePosition, Vec2 enemyPosition) {
  Friendly().OnBiteUpdate(enemyAsset, interactableType_, damage, bitePosition, enemyPosition);
}
// The position is dropped here, as the owner is told only the region, the layer and whether he is
// held.
void FriendlyBodyPartBase::OnPoisonStarted(int animationLayer, Vec2, bool isBlockingMovement) {
  Friendly().OnPoisonStarted(interactableType_, animationLayer, isBlockingMovement);
}
// Damage and position change places on the way to the owner.
void FriendlyBodyPartBase::OnPoisonUpdate(EnemyAsset& enemyAsset, Vec2 enemyPosition, float damage,
                                          DamageType damageType) {
  Friendly().OnPoisonUpdate(enemyAsset, interactableType_, damage, enemyPosition, damageType);
}
void FriendlyBodyPartBase::OnPoisonEnded(int animationLayer, bool isBlockingMovement) {
  Friendly().OnPoisonEnded(animationLayer, isBlockingMovement);
}

engine::Object& PlayerBodyPart::OwnerObject() const { return playerController_->object(); }
IFriendly& PlayerBodyPart::Friendly() const { return *playerController_; }

}  // namespace KTV
