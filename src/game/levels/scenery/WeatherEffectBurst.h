/*
 * Declares a component that repeats a weather strike for as long as it is enabled. One handle
 * holds the pending strike, and a counter thins out the sounds.
 */
#pragma once

#include <string>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace KTV {

class FadingLight;
class PoolableBurstParticleSystem;

// Weather that strikes now and then, somewhere in sight: lightning. Not each time does one hear it.
class WeatherEffectBurst : public engine::Component {
 public:
  // Keeps strikes this far inside the left and right edges of the view.
  static constexpr float CAMERA_BOUNDS_PADDING = 1;

  void onEnable() override { schedule(); }
  // Killing the pending call ends the whole loop, since only that call books the next one.
  void onDisable() override { delayedCall_.kill(); }

 private:
  friend void describe(engine::Type<WeatherEffectBurst>& type);
  void schedule();
  void burst();
  engine::Only<CameraStatistics> cameraStatistics_;
  engine::Only<AudioController> audioController_;
  engine::Only<GameController> gameController_;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
  float minDelay_ = 10, maxDelay_ = 20;
  PoolableBurstParticleSystem* particleSystemPrefab_ = nullptr;
  FadingLight* fadingLightPrefab_ = nullptr;
  // May be left null, unlike the two prefabs; the strike then doesn't shake the camera.
  CameraShakeConfig* cameraShake_ = nullptr;
  std::string soundName_ = "[None]";
  // A value of 2 here means every second strike sounds, not that two are skipped.
  int soundSkipFrom_ = 2, soundSkipTo_ = 3;
  engine::Tween delayedCall_;
  int skippedSounds_ = 0;
};

}  // namespace KTV
