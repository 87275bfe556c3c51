/*
 * Holds what the kinds of blast share: dealing out the hits, and spawning the burst and the light.
 * A derived class finds the colliders in its own way and passes them to strike, which tells each
 * target through ExplodeExplodable. The effects come from ActivateExplosionPrefabs, which a
 * derived class can replace while still using flash.
 */
#include "game/player/shots/ExplosionBase.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/effects/FadingLight.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/levels/InteractablesInfo.h"

namespace KTV {

void describe(engine::Type<ExplosionBase>& type) {
  type.base<AreaEffectBase>();
  type.field("damageType", &ExplosionBase::damageType_);
  type.field("explosionParticleSystemPrefab", &ExplosionBase::explosionParticleSystemPrefab_).required();
  type.field("explosionLightPrefab", &ExplosionBase::explosionLightPrefab_).required();
  type.field("explosionLightDurationOverride", &ExplosionBase::explosionLightDurationOverride_);
  type.field("explosionCollider", &ExplosionBase::explosionCollider_).fromOwnObject().required();
}

void ExplosionBase::strike(std::span<engine::Collider* const> found) {
  // The list has to be complete before the first target is told, hence two passes. An owner is
  // noted once per collider, so one with two colliders in reach stands in it twice.
  for (const engine::Collider* collider : found) {
    const IByPlayerExplodable* explodable = interactablesInfo_->GetPlayerExplodable(*collider);
    if (explodable) interactablesHit_->push_back(&explodable->OwnerObject());
  }
  const engine::Vec2 position = object().worldPosition().xy();
  for (engine::Collider* collider : found) {
    // Looked up again, since a hit earlier in this loop may have changed what is registered.
    IByPlayerExplodable* explodable = interactablesInfo_->GetPlayerExplodable(*collider);
    if (!explodable || !collider->isActive()) continue;  // an earlier one may have torn it off
    // The direction leads from the blast to the target: from (1, 0) to a reference point at (4, 4)
    // it is (0.6, 0.8).
    ExplodeExplodable(*collider, *explodable, collider->closestPoint(*explosionCollider_),
                      (explodable->GetExplodeDirectionReferencePoint() - position).normalized(), damageType_);
  }
}

void ExplosionBase::ExplodeExplodable(engine::Collider&, IByPlayerExplodable& explodable, engine::Vec2 hitPosition,
                                      engine::Vec2 hitDirection, DamageType damageType) {
  explodable.OnExplosion(*this, hitPosition, hitDirection, damageType);
}

void ExplosionBase::ActivateExplosionPrefabs() {
  const engine::Vec3 position = object().worldPosition();
  flash(position, PoolManager::Spawn(*explosionParticleSystemPrefab_, position).Lifetime() * 0.5f);
}

void ExplosionBase::flash(engine::Vec3 position, float duration) const {
  // An override of 0 or less, such as the default -1, leaves the caller's duration in force.
  PoolManager::Spawn(*explosionLightPrefab_, position)
      .Fade(explosionLightDurationOverride_ > 0 ? explosionLightDurationOverride_ : duration, true);
}

}  // namespace KTV
