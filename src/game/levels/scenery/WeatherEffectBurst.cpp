/*
 * Sets off a burst of particles, light, camera shake and sometimes sound at random times and
 * places in view. schedule and burst form a loop: each delayed call books the next and then
 * strikes. The loop runs from onEnable to onDisable, also outside gameplay, where burst merely
 * returns.
 */
#include "game/levels/scenery/WeatherEffectBurst.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/GameController.h"
#include "game/framework/camera/CameraShakeConfig.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/effects/FadingLight.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/levels/SceneEnvironment.h"

namespace KTV {

void describe(engine::Type<WeatherEffectBurst>& type) {
  using T = WeatherEffectBurst;
  type.field("minDelay", &T::minDelay_);
  type.field("maxDelay", &T::maxDelay_);
  type.field("particleSystemPrefab", &T::particleSystemPrefab_).required();
  type.field("fadingLightPrefab", &T::fadingLightPrefab_).required();
  type.field("cameraShake", &T::cameraShake_);
  type.field("soundName", &T::soundName_);
  type.field("soundSkipFrom", &T::soundSkipFrom_);
  type.field("soundSkipTo", &T::soundSkipTo_);
}
static engine::Registered<WeatherEffectBurst> registered;

void WeatherEffectBurst::schedule() {
  const float delay = base::sharedRandom().range(minDelay_, maxDelay_);
  delayedCall_ = engine::callAfter(delay, [this] {
    // Booked whether or not this strike shows, so strikes go on once gameplay is back.
    schedule();
    burst();
  });
  delayedCall_.owner(*this);
}

void WeatherEffectBurst::burst() {
  // Leaves before the sound count is touched, so only strikes that are shown use it up.
  if (gameController_->GameState() != GameState::Gameplay) return;
  const float x = base::sharedRandom().range(cameraStatistics_->LeftBoundX() + CAMERA_BOUNDS_PADDING,
                                             cameraStatistics_->RightBoundX() - CAMERA_BOUNDS_PADDING);
  const PoolableBurstParticleSystem& particles = PoolManager::Spawn(*particleSystemPrefab_, {x, 0});
  // The light fades for as long as the particles live, so the two end together.
  PoolManager::Spawn(*fadingLightPrefab_, {x, 8}).Fade(particles.Lifetime(), true);
  if (cameraShake_) cameraShake_->Shake();
  // The count includes the strike that sounds: after a 3, two strikes are silent and the third is
  // heard. It starts at 0, so the first strike has sound.
  if (--skippedSounds_ > 0) return;
  audioController_->PlaySoundGroupAndForget(soundName_);
  skippedSounds_ = base::sharedRandom().range(soundSkipFrom_, soundSkipTo_ + 1);
}

}  // namespace KTV
