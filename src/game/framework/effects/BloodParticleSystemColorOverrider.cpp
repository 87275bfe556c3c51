#include "game/framework/effects/BloodParticleSystemColorOverrider.h"

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "game/framework/effects/GlobalSettingsController.h"

namespace KTV {

void describe(engine::Type<BloodParticleSystemColorOverrider>& type) {
  using T = BloodParticleSystemColorOverrider;
  type.field("useColorOverLifetime", &T::useColorOverLifetime_);
  type.field("overrideColor", &T::overrideColor_);
  type.field("particleSystems", &T::particleSystems_).fromChildren();
}
static engine::Registered<BloodParticleSystemColorOverrider> registered;

void BloodParticleSystemColorOverrider::onCreate() {
  if (!globalSettingsController_ || !globalSettingsController_->EnableOverrideBloodColor()) return;
  for (engine::ParticleSystem* system : particleSystems_) {
    engine::ParticleSettings& settings = system->settings();
    (useColorOverLifetime_ ? settings.colorOverLife : settings.color) = overrideColor_;
  }
}

}  // namespace KTV
