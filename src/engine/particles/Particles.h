#pragma once

#include <vector>

#include "base/Handle.h"
#include "engine/core/System.h"

namespace engine {

class ParticleSystem;

// Moves all particles on, after the late frame hooks: their systems then are where they will be drawn.
class Particles : public System {
 public:
  void onLayout() override;

 private:
  friend class ParticleSystem;
  static std::vector<base::Ref<ParticleSystem>>& systems();  // the active ones
};

}  // namespace engine
