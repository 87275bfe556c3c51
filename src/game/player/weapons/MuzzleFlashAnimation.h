#pragma once

#include "engine/core/Component.h"
#include "game/framework/pools/ISpawnable.h"

namespace KTV {

class FadingLight;
class PoolableBurstParticleSystem;

// Fire and light at a muzzle, gone after a few hundredths of a second.
class MuzzleFlashAnimation : public engine::Component, public ISpawnable {
 public:
  void Initialize(bool fadeLightInstantly) { fadeLightInstantly_ = fadeLightInstantly; }
  void OnSpawn() override;
  void OnDespawn() override {}

 private:
  friend void describe(engine::Type<MuzzleFlashAnimation>& type);
  float lifetime_ = 0.03f;  // seconds
  PoolableBurstParticleSystem* fireParticleSystemPrefab_ = nullptr;
  FadingLight* fadingLight_ = nullptr;
  bool fadeLightInstantly_ = false;
};

}  // namespace KTV
