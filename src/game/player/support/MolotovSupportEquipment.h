/*
 * Declares support equipment that breaks at its first hit and leaves an area effect behind. It
 * counts as alive until Explode sets the flag, which OnSpawn clears for the next use.
 */
#pragma once

#include "game/player/shots/FollowingEffects.h"
#include "game/player/support/SupportEquipmentBase.h"

namespace KTV {

class AreaEffectBase;
class PoolableBurstParticleSystem;

// A bottle of fire that breaks where it hangs.
class MolotovSupportEquipment : public SupportEquipmentBase {
 public:
  bool IsAlive() const override { return !hasExploded_; }
  // Also starts the effects that follow the bottle, so they don't run between OnSpawn and this
  // call.
  void Initialize(double shotTime, float forceMultiplier, base::Delegate<void()> onDespawnCallback) override;
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  const BulletBase* DamageTemplate() const override;
  void OnHit(engine::Vec3 hitPosition) override;
  virtual void Explode();

 private:
  friend void describe(engine::Type<MolotovSupportEquipment>& type);
  AreaEffectBase* areaEffectPrefab_ = nullptr;
  PoolableBurstParticleSystem* explodeParticleSystemPrefab_ = nullptr;
  FollowingEffects followParticleSystems_;
  bool hasExploded_ = false;
};

}  // namespace KTV
