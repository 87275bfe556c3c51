#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace engine {
class Light;
}

namespace KTV {

// The lights that a character carries.
class ActorLightsController : public engine::Component {
 public:
  void ActivateLights(bool fadeIn, float time);
  void RepositionLightsAccordingToFlip();  // after the character has turned round
  void ActivateInEnemyLights(bool activate);
  void Reset();

  void onConfigure() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<ActorLightsController>& type);
  void stopTweeners();

  std::vector<engine::Light*> inEnemyLights_;
  float turnDuration_ = 0.1f;  // until they shine from the other side
  std::vector<float> inEnemyLightsIntensity_;
  std::vector<engine::Vec3> inEnemyLightsLocalPositions_;
  engine::Sequence lightsFadeTweeners_, lightsTranslationTweeners_;
};

}  // namespace KTV
