#include "game/levels/scenery/WeatherEffectLooped.h"

#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/levels/Level.h"

namespace KTV {

void describe(engine::Type<WeatherEffectLooped>& type) {
  using T = WeatherEffectLooped;
  type.field("ambientSoundPlaylist", &T::ambientSoundPlaylist_);
  type.field("weatherParticleSystemPrefab", &T::weatherParticleSystemPrefab_).required();
}
static engine::Registered<WeatherEffectLooped> registered;

void WeatherEffectLooped::onCreate() {
  EventsController::OnGameInitialization.add(base::method<&WeatherEffectLooped::OnGameInitialization>(this));
}
void WeatherEffectLooped::onDestroy() {
  EventsController::OnGameInitialization.remove(base::method<&WeatherEffectLooped::OnGameInitialization>(this));
}

void WeatherEffectLooped::onEnable() {
  weatherParticleSystem_ = engine::LifeRef<PoolableLoopedParticleSystem>(
      &PoolManager::Spawn(*weatherParticleSystemPrefab_, {cameraStatistics_->Position().x, 0}));
  if (engine::Object* camera = cameraStatistics_->CameraTransform()) weatherParticleSystem_->FollowTransform(*camera);
}

void WeatherEffectLooped::onDisable() {
  if (weatherParticleSystem_) weatherParticleSystem_->StopAndDespawn(false);
  weatherParticleSystem_ = {};
}

void WeatherEffectLooped::OnGameInitialization() {
  const Level* level = LevelController::Instance()->CurrentLevel();
  if (level && level->LevelTotalIndex() == LEVEL_IX_WOTHOUT_SOUND) return;
  audioController_->ActivateNonInteruptedWorldAmbientSound(ambientSoundPlaylist_);
}

}  // namespace KTV
