#pragma once

#include "engine/core/Component.h"
#include "engine/core/Type.h"
#include "game/framework/pools/ISpawnable.h"

namespace engine {
class Skeleton;
}

// A target that walks to the left by its own steps, is hit, falls, and comes back from the right.
class ProvingWalker : public engine::Component, public KTV::ISpawnable {
 public:
  static constexpr int HEALTH = 6;
  void OnSpawn() override;
  void OnDespawn() override {}
  void onFrame() override;
  bool hit();  // false when it has fallen already

 private:
  friend void describe(engine::Type<ProvingWalker>& type);
  engine::Skeleton* skeleton_ = nullptr;
  float from_ = 22, to_ = -2;  // where it enters and turns up again
  int health_ = HEALTH;
  float fallenFor_ = 0;
};
