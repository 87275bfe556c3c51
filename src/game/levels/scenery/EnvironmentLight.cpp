/*
 * Runs an endless chain of random waits and short flickers on a group of lights, bulbs and halos.
 * startFlicker books a wait, the wait starts a tween that calls flicker with a time from 0 to 1,
 * and the end of the tween calls startFlicker again. onCreate saves the full brightness that both
 * methods scale from, so it has to run before the first onEnable.
 */
#include "game/levels/scenery/EnvironmentLight.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/render/Light.h"
#include "engine/render/Sprite.h"

namespace KTV {

void describe(engine::Type<EnvironmentLight>& type) {
  using T = EnvironmentLight;
  type.field("lightBulbDisabledColor", &T::lightBulbDisabledColor_);
  type.field("minFlickerTime", &T::minFlickerTime_);
  type.field("maxFlickerTime", &T::maxFlickerTime_);
  type.field("minFlickerDuration", &T::minFlickerDuration_);
  type.field("maxFlickerDuration", &T::maxFlickerDuration_);
  type.field("flickerCurve", &T::flickerCurve_).required();
  type.field("lightSources", &T::lightSources_);
  type.field("lightBulbs", &T::lightBulbs_);
  type.field("lightHalos", &T::lightHalos_);
}
static engine::Registered<EnvironmentLight> registered;

void EnvironmentLight::onCreate() {
  for (const engine::Light* light : lightSources_) initialIntensities_.push_back(light->intensity());
  for (const engine::Sprite* halo : lightHalos_) {
    initialHaloColors_.push_back(halo->color());
    // Same colour with no opacity, so a dimmed halo fades out without changing its tint.
    disabledHaloColors_.push_back(halo->color().withAlpha(0));
  }
}

void EnvironmentLight::onEnable() { startFlicker(); }

void EnvironmentLight::startFlicker() {
  // A flicker may end, or be cut off by onDisable, below full intensity, so the lights are reset
  // before each wait.
  for (size_t i = 0; i < lightSources_.size(); ++i) lightSources_[i]->setIntensity(initialIntensities_[i]);
  const float delay = base::sharedRandom().range(minFlickerTime_, maxFlickerTime_);
  const float duration = base::sharedRandom().range(minFlickerDuration_, maxFlickerDuration_);
  flickerTweener_ = engine::callAfter(delay, [this, duration] {
    // The tween takes over the handle of the finished wait, so killing flickerTweener_ stops
    // whichever of the two is running.
    flickerTweener_ = engine::tweenValue(0.0f, 1.0f, duration, [this](float t) { flicker(t); });
    flickerTweener_.owner(*this).onComplete([this] { startFlicker(); });
  });
  flickerTweener_.owner(*this);
}

void EnvironmentLight::flicker(float t) {
  // Lights use the raw curve value, colours the clamped one: at 1.5 a light shines at one and a
  // half times its intensity, while halos stop at their initial colour.
  const float brightness = flickerCurve_.at(t), share = engine::clamp01(brightness);
  for (size_t i = 0; i < lightSources_.size(); ++i) {
    lightSources_[i]->setIntensity(brightness * initialIntensities_[i]);
  }
  for (engine::Sprite* bulb : lightBulbs_) bulb->setColor(engine::lerp(lightBulbDisabledColor_, {}, share));
  for (size_t i = 0; i < lightHalos_.size(); ++i) {
    lightHalos_[i]->setColor(engine::lerp(disabledHaloColors_[i], initialHaloColors_[i], share));
  }
}

}  // namespace KTV
