/*
 * Shows the bursts, the flash and the sound of a blast at places handed in for the current spawn.
 * SetExplodePositions stores them, and ActivateExplosionPrefabs uses them at once or through the
 * routine burstInTurn. OnDespawn drops them, so that the next use from the pool does not burst at
 * the places of the last one.
 */
#include "game/player/shots/CircleCastExplosionTriggeredByEnemy.h"

#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"

namespace KTV {

void describe(engine::Type<CircleCastExplosionTriggeredByEnemy>& type) {
  type.base<CircleCastExplosion>();
  type.field("explosionsOffset", &CircleCastExplosionTriggeredByEnemy::explosionsOffset_);
}
static engine::Registered<CircleCastExplosionTriggeredByEnemy> registered;

void CircleCastExplosionTriggeredByEnemy::SetExplodePositions(
    const std::vector<engine::Object*>& explodeParticlePositions, engine::Object* explosionLightPosition) {
  // An empty list still counts as given: then nothing bursts, not even at the explosion itself.
  explodeParticlePositions_.emplace(explodeParticlePositions.begin(), explodeParticlePositions.end());
  explosionLightPosition_ = explosionLightPosition;
}

void CircleCastExplosionTriggeredByEnemy::OnDespawn() {
  explodeParticlePositions_.reset();
  explosionLightPosition_ = {};
  CircleCastExplosion::OnDespawn();
}

void CircleCastExplosionTriggeredByEnemy::ActivateExplosionPrefabs() {
  const engine::Vec3 own = object().worldPosition();
  const engine::Vec3 lightPosition = explosionLightPosition_ ? explosionLightPosition_->worldPosition() : own;
  // An offset of 0 or less, such as the default -1, or a single place takes the path below, where
  // all comes at once.
  if (explodeParticlePositions_ && explosionsOffset_ > 0 && explodeParticlePositions_->size() > 1) {
    // The pools' own object runs it, for this one is gone at once.
    PoolManager::Instance()->start(burstInTurn(*this, *explodeParticlePositions_, lightPosition, explosionsOffset_));
    return;
  }
  float lifetime = 0;
  const auto burst = [&](engine::Vec3 position) {
    lifetime = PoolManager::Spawn(*explosionParticleSystemPrefab_, position).Lifetime();
  };
  if (explodeParticlePositions_) {
    for (const auto& place : *explodeParticlePositions_) {
      if (place) burst(place->worldPosition());
    }
  } else {
    burst(own);
  }
  flash(lightPosition, lifetime * 0.5f);
  // Called by its class, because the override here is empty and would stay silent.
  CircleCastExplosion::PlayExplosionSound();
}

// Keeps what it needs: the explosion may serve another barrel before the last burst.
engine::Routine CircleCastExplosionTriggeredByEnemy::burstInTurn(const CircleCastExplosionTriggeredByEnemy& explosion,
                                                                 Places places, engine::Vec3 lightPosition,
                                                                 float offset) {
  const PoolableBurstParticleSystem& burst = *explosion.explosionParticleSystemPrefab_;
  const std::string sound = explosion.explosionSound_;
  AudioController* audio = explosion.audioController_;
  bool hasFlashed = false;
  for (const base::Ref<engine::Object> place : places) {
    if (!place) continue;
    const float lifetime = PoolManager::Spawn(burst, place->worldPosition()).Lifetime();
    // One flash spans the whole row: with a lifetime of 1, an offset of 0.2 and 3 places it lasts
    // 0.5 + 0.4 = 0.9, unless the override is set. It comes before the first wait, after which
    // explosion is not read again.
    if (!std::exchange(hasFlashed, true)) {
      explosion.flash(lightPosition, lifetime * 0.5f + offset * static_cast<float>(places.size() - 1));
    }
    if (audio) audio->PlaySoundGroupAndForget(sound, place.get());
    co_await TimeController::GetNewTimedWait(offset);
  }
}

}  // namespace KTV
