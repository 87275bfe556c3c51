#pragma once

#include <vector>

#include "base/Handle.h"
#include "engine/core/System.h"

namespace engine {

class ParticleSystem;

// Moves all particles on, after the late frame hooks: their systems then are where they will be drawn.
class Particles : public System {
 public:
  Particles();
  ~Particles() override;
  void onLayout() override;

 private:
  friend class ParticleSystem;
  static Particles* instance_;
  std::vector<base::Ref<ParticleSystem>> systems_;
};

}  // namespace engine
