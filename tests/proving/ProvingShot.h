#pragma once

#include "engine/core/Component.h"
#include "engine/core/Type.h"
#include "game/framework/pools/ISpawnable.h"

namespace engine {
class ParticleSystem;
}

// Flies straight ahead until it meets a target, a crate or its end, and goes back to its pool.
class ProvingShot : public engine::Component, public KTV::ISpawnable {
 public:
  void OnSpawn() override { flown_ = 0; }
  void OnDespawn() override {}
  void onFrame() override;
  void onTriggerEnter(engine::Collider& other) override;

 private:
  friend void describe(engine::Type<ProvingShot>& type);
  engine::ParticleSystem* sparks_ = nullptr;  // templates
  engine::ParticleSystem* blood_ = nullptr;
  float speed_ = 14, range_ = 26;
  float flown_ = 0;
};
