#pragma once

namespace KTV {

class IByPlayerChainHittable;

// Wants to know when a target that it keeps hitting leaves the level.
class IHittableDespawnListener {
 public:
  virtual ~IHittableDespawnListener() = default;
  virtual void OnHittableDespawned(IByPlayerChainHittable& hittable) = 0;
};

}  // namespace KTV
