/*
 * Enters the ground's collider as a target for the player's shots and chain hits while the
 * component is enabled. It has no hit handlers of its own here, so reactions are left to
 * ReactingTarget, to which ExtractRandomPoint supplies places on the ground.
 */
#include "game/levels/scenery/GroundInteractable.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/AudioController.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/DamageSourceVFXReactions.h"

namespace KTV {

void describe(engine::Type<GroundInteractable>& type) {
  using T = GroundInteractable;
  type.field("groundCollider", &T::groundCollider_).fromOwnObject().required();
  type.field("damageVFXReactions", &T::damageVFXReactions_).fromChildren();
}
static engine::Registered<GroundInteractable> registered;

void GroundInteractable::onEnable() {
  interactablesInfo_->AddPlayerShootable(*groundCollider_, *this);
  interactablesInfo_->AddPlayerChainHittable(*groundCollider_, *this);
}

// Mirrors onEnable: both entries have to go, or the registry would keep pointing to a disabled
// component.
void GroundInteractable::onDisable() {
  interactablesInfo_->RemovePlayerShootable(*groundCollider_);
  interactablesInfo_->RemovePlayerChainHittable(*groundCollider_);
  disposeEffects();
}

void GroundInteractable::ForceOffsetGroundColliderX(float offsetX) {
  // Sets the x offset outright instead of adding to it, so repeated calls don't pile up; y is
  // kept.
  groundCollider_->setOffset({offsetX, groundCollider_->offset().y});
}

void GroundInteractable::ExtractRandomPoint(VFXReactionPoint& point) const {
  // The point lies within the collider's bounding box, which may be larger than its shape.
  point.Set(RandomUtils::GetRandomPointInsideBounds2D(groundCollider_->bounds()), &object());
}

}  // namespace KTV
