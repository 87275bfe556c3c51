#include "game/levels/scenery/GroundInteractable.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/AudioController.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/DamageSourceVFXReactions.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"
#include "game/player/shots/Bullet.h"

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

void GroundInteractable::onDisable() {
  interactablesInfo_->RemovePlayerShootable(*groundCollider_);
  interactablesInfo_->RemovePlayerChainHittable(*groundCollider_);
  if (damageVFXReactions_) damageVFXReactions_->Dispose();
}

void GroundInteractable::ForceOffsetGroundColliderX(float offsetX) {
  groundCollider_->setOffset({offsetX, groundCollider_->offset().y});
}

void GroundInteractable::ExtractRandomPoint(VFXReactionPoint& point) const {
  point.Set(RandomUtils::GetRandomPointInsideBounds2D(groundCollider_->bounds()), &object());
}

bool GroundInteractable::OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) {
  if (damageVFXReactions_) {
    damageVFXReactions_->OnBulletDamage(*this, bullet, hitPosition, hitDirection, bullet.GetDamageType());
  }
  return true;
}

void GroundInteractable::OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                           DamageType damageType) {
  if (damageVFXReactions_) damageVFXReactions_->OnContinuousHitStart(*this, detector, hitPosition, damageType);
}
void GroundInteractable::OnChainHitEnded(MeleeHitDetectorPerSecond& detector, DamageType damageType) {
  if (damageVFXReactions_) damageVFXReactions_->OnContinuousHitStop(*this, detector, damageType);
}
void GroundInteractable::OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                          engine::Quat hitRotation, DamageType damageType) {
  if (damageVFXReactions_) {
    damageVFXReactions_->OnContinuousHitUpdate(*this, detector, hitPosition, hitRotation, damageType);
  }
}

}  // namespace KTV
