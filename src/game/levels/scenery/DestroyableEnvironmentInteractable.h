#pragma once

#include "engine/core/Only.h"
#include "game/levels/scenery/EnvironmentInteractable.h"

namespace KTV {

class PoolableBurstParticleSystem;

// A prop that breaks when it is hit or strikes something hard. Whole again at the next attempt.
class DestroyableEnvironmentInteractable : public EnvironmentInteractable {
 public:
  void onContact(const engine::Contact& contact) override;

 protected:
  void OnGameInitialization() override;
  void OnHit(Vec2 force, Vec2 hitPosition, float forceMultiplier) override;

 private:
  friend void describe(engine::Type<DestroyableEnvironmentInteractable>& type);
  void breakAt(Vec2 position);
  engine::Only<GameController> gameController_;
  PoolableBurstParticleSystem* destroyParticleSystemPrefab_ = nullptr;
  float destroySqrtVelecity_ = 1;  // a faster blow breaks it; squared
  engine::Object* deactivateObject_ = nullptr;
};

}  // namespace KTV
