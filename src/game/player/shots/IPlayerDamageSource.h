#pragma once

#include "game/framework/Types.h"
#include "game/player/DamageType.h"

namespace KTV {

// Through this face a target learns what of the player's hit it. The target takes its damage from the source, never the
// other way round.
class IPlayerDamageSource {
 public:
  virtual ~IPlayerDamageSource() = default;
  virtual DamageType GetDamageType() const = 0;
  // For one hit on something that belongs to this object: a whole enemy, not its part.
  virtual float GetDamage(const engine::Object* owner) const = 0;
  virtual float GetWeakSpotDamage(const engine::Object* owner) const = 0;
};

}  // namespace KTV
