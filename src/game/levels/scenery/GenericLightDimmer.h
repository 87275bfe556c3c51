/*
 * Declares a component that fades its listed lights, sprites and material along with the ambient
 * colour when DimLights is called.
 */
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "game/framework/Types.h"

namespace engine {
class Light;
class Material;
class Sprite;
}  // namespace engine

namespace KTV {

// Turns a level's light down.
class GenericLightDimmer : public engine::Component {
 public:
  void DimLights();
  void onCreate() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<GenericLightDimmer>& type);
  float dimDuration_ = 1;
  // Reached at the end of the fade, not a factor on the present value.
  float dimMaterialEmissionPower_ = 0.2f;
  engine::Color dimAmbientLightColor_;
  engine::Material* dimMaterial_ = nullptr;
  std::vector<engine::ParticleSystem*> dimParticleSystems_;
  std::vector<engine::Light*> dimLights_;
  std::vector<engine::Sprite*> dimSprites_;
  // Read in onCreate, so onDestroy restores this rather than the value DimLights started from.
  float startEmissionPower_ = 0;
};

}  // namespace KTV
