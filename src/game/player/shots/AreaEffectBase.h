#pragma once

#include "game/player/shots/BulletBase.h"

namespace KTV {

// What hurts everything in some place: an explosion, burning ground. Begins in the moment in which it is spawned.
class AreaEffectBase : public BulletBase {
 public:
  void OnSpawn() override;
  // Lets a copy of this template go off there, for the shot that what carried it came from.
  void Release(engine::Vec3 position, double shotTime) const;

 protected:
  friend void describe(engine::Type<AreaEffectBase>& type);
  virtual void ApplyAreaEffect() = 0;
  virtual void PlayExplosionSound();

  std::string explosionSound_;
};
void describe(engine::Type<AreaEffectBase>& type);

}  // namespace KTV
