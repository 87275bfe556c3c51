/*
 * Fades several kinds of light source down together over one tween and stops the particle systems.
 * DimLights records the values of the moment and blends from them, so it doesn't need the lights
 * to be as they were at creation. The emission power is also saved in onCreate and written back in
 * onDestroy, since the tween changes the material itself.
 */
#include "game/levels/scenery/GenericLightDimmer.h"

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/tween/Tween.h"

namespace KTV {

constexpr const char* EMISSION_POWER = "_EmissionPower";

void describe(engine::Type<GenericLightDimmer>& type) {
  using T = GenericLightDimmer;
  type.field("dimDuration", &T::dimDuration_);
  type.field("dimMaterialEmissionPower", &T::dimMaterialEmissionPower_);
  type.field("dimAmbientLightColor", &T::dimAmbientLightColor_);
  type.field("dimMaterial", &T::dimMaterial_);
  type.field("dimParticleSystems", &T::dimParticleSystems_);
  type.field("dimLights", &T::dimLights_);
  type.field("dimSprites", &T::dimSprites_);
}
static engine::Registered<GenericLightDimmer> registered;

// The material is shared with other levels.
void GenericLightDimmer::onCreate() {
  if (dimMaterial_) startEmissionPower_ = dimMaterial_->number(EMISSION_POWER);
}
void GenericLightDimmer::onDestroy() {
  // Without this the dimmed emission would stay on the material after the level is gone.
  if (dimMaterial_) dimMaterial_->set(EMISSION_POWER, startEmissionPower_);
}

void GenericLightDimmer::DimLights() {
  // Index i in each of these lists belongs to the same index in the member list, so those lists
  // must not shrink or be reordered while the tween runs.
  std::vector<float> ranges;
  for (const engine::Light* light : dimLights_) ranges.push_back(light->range());
  std::vector<engine::Vec3> scales;
  for (const engine::Sprite* sprite : dimSprites_) scales.push_back(sprite->object().scale());
  engine::Renderer* renderer = engine::Renderer::get();
  const engine::Color ambient = renderer ? renderer->ambient() : engine::Color();
  const float emissionPower = dimMaterial_ ? dimMaterial_->number(EMISSION_POWER) : 0;

  // The start values are captured by copy, because the locals are gone by the time the tween calls
  // back.
  engine::tweenValue(0.0f, 1.0f, dimDuration_, [this, ranges, scales, renderer, ambient, emissionPower](float t) {
    if (renderer) renderer->setAmbient(engine::lerp(ambient, dimAmbientLightColor_, t));
    if (dimMaterial_) dimMaterial_->set(EMISSION_POWER, engine::lerp(emissionPower, dimMaterialEmissionPower_, t));
    // A range of 8 is 6 at t = 0.25 and 0 at the end.
    for (size_t i = 0; i < ranges.size(); ++i) dimLights_[i]->setRange(ranges[i] * (1 - t));
    for (size_t i = 0; i < scales.size(); ++i) dimSprites_[i]->object().setScale(scales[i] * (1 - t));
  }).owner(*this);
  // Particle systems are told to stop at once, not at the end of the fade.
  for (engine::ParticleSystem* system : dimParticleSystems_) system->stop();
}

}  // namespace KTV
