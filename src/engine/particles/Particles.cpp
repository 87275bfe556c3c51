/*
 * Holds the list that particle systems join and leave as they are switched on and off, and
 * advances each by the frame's time.
 */
#include "engine/particles/Particles.h"

#include "engine/core/Time.h"
#include "engine/particles/ParticleSystem.h"

namespace engine {

std::vector<base::Ref<ParticleSystem>>& Particles::systems() {
  static std::vector<base::Ref<ParticleSystem>> systems;
  return systems;
}

void Particles::onLayout() {
  const float delta = Time::delta();
  for (const base::Ref<ParticleSystem>& system : systems()) {
    if (system) system->advance(delta);
  }
}

}  // namespace engine
