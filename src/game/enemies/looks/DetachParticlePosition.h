#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace KTV {

class PoolableBurstParticleSystem;

// A place at which a part breaks off an enemy, and what flies from there.
class DetachParticlePosition : public engine::Component {
 public:
  const PoolableBurstParticleSystem* DetachParticleSystem() const { return detachParticleSystem_; }  // may be none
  const std::string& DetachSond() const { return detachSound_; }

 private:
  friend void describe(engine::Type<DetachParticlePosition>& type);
  PoolableBurstParticleSystem* detachParticleSystem_ = nullptr;
  std::string detachSound_;
};

}  // namespace KTV
