#pragma once

#include <span>

#include "game/player/shots/AreaEffectBase.h"

namespace KTV {

class FadingLight;
class IByPlayerExplodable;
class PoolableBurstParticleSystem;

// A blast: strikes all that it reaches within the call that spawns it, and is gone.
class ExplosionBase : public AreaEffectBase {
 public:
  DamageType GetDamageType() const override { return damageType_; }
  void onCreate() override { interactablesHit_.emplace(); }

 protected:
  friend void describe(engine::Type<ExplosionBase>& type);
  // Notes the owners of all that was found, so that they share the damage, then strikes what is switched on.
  void strike(std::span<engine::Collider* const> found);
  virtual void ExplodeExplodable(engine::Collider& collider, IByPlayerExplodable& explodable, engine::Vec2 hitPosition,
                                 engine::Vec2 hitDirection, DamageType damageType);
  virtual void ActivateExplosionPrefabs();
  void flash(engine::Vec3 position, float duration) const;

  DamageType damageType_ = DamageType::Fire;
  PoolableBurstParticleSystem* explosionParticleSystemPrefab_ = nullptr;
  FadingLight* explosionLightPrefab_ = nullptr;
  float explosionLightDurationOverride_ = -1;
  engine::Collider* explosionCollider_ = nullptr;
};
void describe(engine::Type<ExplosionBase>& type);

}  // namespace KTV
