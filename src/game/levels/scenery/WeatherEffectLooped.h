#pragma once

#include <string>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

class PoolableLoopedParticleSystem;

// Weather that goes on all the time, with a sound of its own: rain.
class WeatherEffectLooped : public engine::Component {
 public:
  static constexpr int LEVEL_IX_WOTHOUT_SOUND = 7;

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<WeatherEffectLooped>& type);
  void OnGameInitialization();
  engine::Only<CameraStatistics> cameraStatistics_;
  engine::Only<AudioController> audioController_;
  std::string ambientSoundPlaylist_ = "[No Playlist]";
  PoolableLoopedParticleSystem* weatherParticleSystemPrefab_ = nullptr;
  engine::LifeRef<PoolableLoopedParticleSystem> weatherParticleSystem_;
};

}  // namespace KTV
