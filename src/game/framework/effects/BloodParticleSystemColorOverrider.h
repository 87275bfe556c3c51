#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/particles/ParticleSettings.h"
#include "game/framework/Types.h"

namespace KTV {

// Gives blood the colour that the game's settings ask for.
class BloodParticleSystemColorOverrider : public engine::Component {
 public:
  void onCreate() override;

 private:
  friend void describe(engine::Type<BloodParticleSystemColorOverrider>& type);
  bool useColorOverLifetime_ = false;
  engine::ParticleColor overrideColor_;
  engine::Only<GlobalSettingsController> globalSettingsController_;
  std::vector<engine::ParticleSystem*> particleSystems_;
};

}  // namespace KTV
