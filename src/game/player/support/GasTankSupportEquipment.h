#pragma once

#include "game/player/shots/FollowingEffects.h"
#include "game/player/support/SupportEquipmentBase.h"

namespace KTV {

class AreaEffectBase;

// A gas tank that falls into the level and goes off a frame after it was hit. Nothing hits it while it falls.
class GasTankSupportEquipment : public SupportEquipmentBase {
 public:
  void OnFallComplete() { ActivateSupportColliders(true); }

  bool IsAlive() const override { return !hasExploded_; }
  void onCreate() override { ActivateSupportColliders(false); }
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  const BulletBase* DamageTemplate() const override;
  void OnHit(engine::Vec3 hitPosition) override;

 private:
  friend void describe(engine::Type<GasTankSupportEquipment>& type);
  engine::Routine ExplodeCoroutine();
  AreaEffectBase* areaEffectPrefab_ = nullptr;
  FollowingEffects followParticleSystems_;
  bool hasExploded_ = false;
  engine::RoutineHandle explodeCoroutine_;
};

}  // namespace KTV
