/*
 * Brings the player's different kinds of hit down to one call, OnHit, which the derived class
 * fills in. It also registers the colliders that the derived class names, so that a hit on one of
 * them finds this target. A derived class has to pair enter with leave.
 */
#include "game/player/shots/ShootableEquipment.h"

#include "game/framework/helpers/RandomUtils.h"
#include "game/levels/InteractablesInfo.h"

namespace KTV {

void ShootableEquipment::enter(InteractablesInfo& interactables) {
  for (const engine::Collider* collider : colliders()) interactables.add(*collider, *this);
}

// Needs the same colliders as enter had, or some would stay registered.
void ShootableEquipment::leave(InteractablesInfo& interactables) {
  for (const engine::Collider* collider : colliders()) interactables.remove(*collider);
}

void ShootableEquipment::ExtractRandomPoint(VFXReactionPoint& point) const {
  const auto all = colliders();
  // Without colliders the point stays as the caller passed it.
  if (all.empty()) return;
  point.Set(RandomUtils::GetRandomPointInsideBounds2D(RandomUtils::GetRandomElement(all)->bounds()), &Transform());
}

bool ShootableEquipment::OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) {
  // The reaction comes first, since OnHit may set the thing off.
  ReactingTarget::OnBulletHit(bullet, hitPosition, hitDirection);
  OnHit(hitPosition);
  return true;
}

void ShootableEquipment::OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                           DamageType damageType) {
  ReactingTarget::OnChainHitStarted(detector, hitPosition, damageType);
  OnHit(hitPosition);
}

void ShootableEquipment::OnMeleeHit(MeleeHitDetectorPerHit&, Vec2 hitPosition) { OnHit(hitPosition); }

void ShootableEquipment::OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection,
                                     DamageType damageType) {
  ReactingTarget::OnExplosion(explosion, hitPosition, hitDirection, damageType);
  OnHit(hitPosition);
}

}  // namespace KTV
