#include "game/player/shots/ShootableEquipment.h"

#include "game/framework/helpers/RandomUtils.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/DamageSourceVFXReactions.h"
#include "game/player/shots/Bullet.h"

namespace KTV {

void ShootableEquipment::enter(InteractablesInfo& interactables) {
  for (const engine::Collider* collider : colliders()) interactables.add(*collider, *this);
}

void ShootableEquipment::leave(InteractablesInfo& interactables) {
  for (const engine::Collider* collider : colliders()) interactables.remove(*collider);
}

void ShootableEquipment::disposeEffects() {
  if (damageVFXReactions_) damageVFXReactions_->Dispose();
}

void ShootableEquipment::ExtractRandomPoint(VFXReactionPoint& point) const {
  const auto all = colliders();
  if (all.empty()) return;
  point.Set(RandomUtils::GetRandomPointInsideBounds2D(RandomUtils::GetRandomElement(all)->bounds()), &Transform());
}

bool ShootableEquipment::OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) {
  if (damageVFXReactions_) {
    damageVFXReactions_->OnBulletDamage(*this, bullet, hitPosition, hitDirection, bullet.GetDamageType());
  }
  OnHit(hitPosition);
  return true;
}

void ShootableEquipment::OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                           DamageType damageType) {
  if (damageVFXReactions_) damageVFXReactions_->OnContinuousHitStart(*this, detector, hitPosition, damageType);
  OnHit(hitPosition);
}

void ShootableEquipment::OnChainHitEnded(MeleeHitDetectorPerSecond& detector, DamageType damageType) {
  if (damageVFXReactions_) damageVFXReactions_->OnContinuousHitStop(*this, detector, damageType);
}

void ShootableEquipment::OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                          engine::Quat hitRotation, DamageType damageType) {
  if (damageVFXReactions_) {
    damageVFXReactions_->OnContinuousHitUpdate(*this, detector, hitPosition, hitRotation, damageType);
  }
}

void ShootableEquipment::OnMeleeHit(MeleeHitDetectorPerHit&, Vec2 hitPosition) { OnHit(hitPosition); }

void ShootableEquipment::OnExplosion(ExplosionBase&, Vec2 hitPosition, Vec2, DamageType damageType) {
  if (damageVFXReactions_) damageVFXReactions_->OnExplosion(*this, hitPosition, damageType);
  OnHit(hitPosition);
}

}  // namespace KTV
