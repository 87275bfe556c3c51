#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Curve.h"
#include "engine/core/Math.h"
#include "engine/tween/Tween.h"

namespace engine {
class Light;
class Sprite;
}  // namespace engine

namespace KTV {

// A lamp that flickers now and then.
class EnvironmentLight : public engine::Component {
 public:
  void onCreate() override;
  void onEnable() override;
  void onDisable() override { flickerTweener_.kill(); }
  void onQuit() override { flickerTweener_.kill(); }

 private:
  friend void describe(engine::Type<EnvironmentLight>& type);
  void startFlicker();
  void flicker(float t);
  engine::Color lightBulbDisabledColor_{0.5f, 0.5f, 0.5f, 1};
  float minFlickerTime_ = 5, maxFlickerTime_ = 10;  // between two
  float minFlickerDuration_ = 0.3f, maxFlickerDuration_ = 1;
  engine::Curve flickerCurve_;  // how bright it is during one, over 0 to 1
  std::vector<engine::Light*> lightSources_;
  std::vector<engine::Sprite*> lightBulbs_, lightHalos_;

  engine::Tween flickerTweener_;
  std::vector<float> initialIntensities_;
  std::vector<engine::Color> initialHaloColors_, disabledHaloColors_;
};

}  // namespace KTV
