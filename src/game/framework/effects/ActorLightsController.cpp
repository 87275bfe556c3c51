#include "game/framework/effects/ActorLightsController.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/render/Light.h"

namespace KTV {

void describe(engine::Type<ActorLightsController>& type) {
  using T = ActorLightsController;
  type.field("inEnemyLights", &T::inEnemyLights_);
  type.field("turnDuration", &T::turnDuration_);
  type.field("inEnemyLightsIntensity", &T::inEnemyLightsIntensity_);
  type.field("inEnemyLightsLocalPositions", &T::inEnemyLightsLocalPositions_);
}
static engine::Registered<ActorLightsController> registered;

void ActorLightsController::onConfigure() {
  inEnemyLights_ = object().allInChildren<engine::Light>();
  inEnemyLightsIntensity_.clear();
  inEnemyLightsLocalPositions_.clear();
  for (const engine::Light* light : inEnemyLights_) {
    inEnemyLightsIntensity_.push_back(light->intensity());
    inEnemyLightsLocalPositions_.push_back(light->object().position());
  }
}

void ActorLightsController::ActivateLights(bool fadeIn, float time) {
  lightsFadeTweeners_.kill();
  if (inEnemyLights_.empty()) return;
  lightsFadeTweeners_ = engine::sequence();
  for (size_t i = 0; i < inEnemyLights_.size(); ++i) {
    lightsFadeTweeners_.insert(
        0, engine::tween(*inEnemyLights_[i], &engine::Light::intensity, &engine::Light::setIntensity,
                         fadeIn ? inEnemyLightsIntensity_[i] : 0, time));
  }
}

// The figure was mirrored with its lights. Those that shine start where they were and glide over to their new side.
void ActorLightsController::RepositionLightsAccordingToFlip() {
  lightsTranslationTweeners_.kill();
  if (inEnemyLights_.empty()) return;
  lightsTranslationTweeners_ = engine::sequence();
  for (size_t i = 0; i < inEnemyLights_.size(); ++i) {
    engine::Object& light = inEnemyLights_[i]->object();
    const engine::Vec3 home = inEnemyLightsLocalPositions_[i];
    if (inEnemyLights_[i]->intensity() > 0) {
      const engine::Vec3 place = light.position();
      light.setPosition({-place.x, place.y, place.z});
      lightsTranslationTweeners_.insert(0, engine::tweenX(light, home.x, turnDuration_).ease(engine::Ease::OutSine));
    } else {
      light.setPosition(home);
    }
  }
}

void ActorLightsController::ActivateInEnemyLights(bool activate) {
  stopTweeners();
  for (engine::Light* light : inEnemyLights_) light->setEnabled(activate);
}

void ActorLightsController::Reset() {
  for (size_t i = 0; i < inEnemyLights_.size(); ++i) {
    inEnemyLights_[i]->setIntensity(0);
    inEnemyLights_[i]->object().setPosition(inEnemyLightsLocalPositions_[i]);
  }
}

void ActorLightsController::stopTweeners() {
  lightsFadeTweeners_.kill();
  lightsTranslationTweeners_.kill();
}

void ActorLightsController::onDisable() { stopTweeners(); }

}  // namespace KTV
