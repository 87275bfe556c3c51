#pragma once

#include "engine/core/Math.h"
#include "game/levels/IVFXReactionActor.h"
#include "game/player/DamageType.h"

namespace KTV {

// What a hit does to the looks of the hit object itself.
class IVFXOnActor {
 public:
  virtual ~IVFXOnActor() = default;
  virtual void Apply(IVFXReactionActor& actor, DamageType damageType, engine::Vec2 particleVelocity) = 0;
  virtual void Discard() = 0;
};

}  // namespace KTV
