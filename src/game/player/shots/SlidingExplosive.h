#pragma once

#include "game/player/shots/SlidingBulletBase.h"

namespace KTV {

class AreaEffectBase;

// Something put down that goes off once, a frame after it was set off.
class SlidingExplosive : public SlidingBulletBase {
 public:
  float MaxRange() const override { return DEFAULT_MAX_RANGE; }
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  friend void describe(engine::Type<SlidingExplosive>& type);
  const BulletBase* DamageTemplate() const override;
  virtual void Explode();
  virtual engine::Routine ExplodeCoroutine();

  bool hasExploded_ = false;

 private:
  AreaEffectBase* areaEffectPrefab_ = nullptr;
  engine::RoutineHandle explodeCoroutine_;
};
void describe(engine::Type<SlidingExplosive>& type);

}  // namespace KTV
