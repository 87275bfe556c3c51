#pragma once

#include "engine/core/Component.h"
#include "engine/core/Type.h"

namespace engine {
class Light;
class Skeleton;
}  // namespace engine
class ProvingShot;

// Fires bursts of pooled shots from the muzzle of his rifle, with its light, its kick and its sound.
class ProvingGunner : public engine::Component {
 public:
  void onStart() override;
  void onFrame() override;

 private:
  friend void describe(engine::Type<ProvingGunner>& type);
  void fire();
  engine::Skeleton* skeleton_ = nullptr;
  ProvingShot* shot_ = nullptr;  // a template
  engine::Object* flash_ = nullptr;
  float interval_ = 0.12f;
  int pellets_ = 1;  // for each pull of the trigger
  float wait_ = 0;
  float lift_ = 0;  // degrees; sweeps up and down
};
