#pragma once

#include "engine/core/Component.h"

namespace engine {
class Trail;
}

namespace KTV {

// A trail that hangs on something that moves, and stays behind to fade when it is stopped.
class PoolableTrailRenderer : public engine::Component {
 public:
  void StartTrail(engine::Object& parent);
  void StopAndDespawn();

 private:
  friend void describe(engine::Type<PoolableTrailRenderer>& type);
  engine::Trail* trailRenderer_ = nullptr;
};

}  // namespace KTV
