/*
 * Starts all particle systems below an object for one burst and has the object return to its pool
 * when the longest particle life is over. onConfigure gathers the systems and that life
 * beforehand. OnSpawn puts Play off, and in between the spawner may set counts, velocity and arc.
 * OnDespawn resets nothing, so these settings stay on the instance for its next user until they
 * are set again.
 */
#include "game/framework/pools/PoolableBurstParticleSystem.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<PoolableBurstParticleSystem>& type) {
  using T = PoolableBurstParticleSystem;
  type.base<VFXReactionParticleSystem>();
  type.field("simulateTime", &T::simulateTime_);
  type.field("lifetime", &T::lifetime_);
  type.field("particleSystemsInHierarchy", &T::particleSystemsInHierarchy_);
}
static engine::Registered<PoolableBurstParticleSystem> registered;

void PoolableBurstParticleSystem::onConfigure() {
  particleSystemsInHierarchy_ = object().allInChildren<engine::ParticleSystem>();
  lifetime_ = longestLife();
}

void PoolableBurstParticleSystem::OnSpawn() {
  TimeController::ExecuteDelayedAction(this, base::method<&PoolableBurstParticleSystem::Play>(this));
}

void PoolableBurstParticleSystem::Play() {
  for (engine::ParticleSystem* system : particleSystemsInHierarchy_) {
    // Skips the beginning of the effect. The default of -1 plays it from the start.
    if (simulateTime_ > 0) system->simulate(simulateTime_, false);
    system->play(false);
  }
  PoolManager::Despawn(object(), lifetime_);
}

static int16_t scaled(int16_t count, float multiplier) {
  // Fractions are cut off and the result is kept within int16_t: 5 times 0.5 gives 2, 20000 times
  // 2 gives 32767, and a negative factor gives 0.
  return static_cast<int16_t>(std::clamp(static_cast<float>(count) * multiplier, 0.0f, 32767.0f));
}

void PoolableBurstParticleSystem::UpdateBurstEmission(float multiplier) {
  // The counts are noted on the first call, before any scaling. Later factors apply to these and
  // don't pile up: with 10 particles, a factor of 2 and then one of 0.5 give 20 and then 5.
  if (particleSystemsBurstSettings_.empty()) {
    for (const engine::ParticleSystem* system : particleSystemsInHierarchy_) {
      const auto& bursts = system->settings().bursts;
      // Systems without bursts get an entry as well, so that both lists share one index.
      particleSystemsBurstSettings_.push_back(bursts.empty() ? BurstSettings{}
                                                             : BurstSettings{bursts[0].least, bursts[0].most});
    }
  }
  for (size_t i = 0; i < particleSystemsInHierarchy_.size(); ++i) {
    auto& bursts = particleSystemsInHierarchy_[i]->settings().bursts;
    if (bursts.empty()) continue;
    bursts[0].least = scaled(particleSystemsBurstSettings_[i].MinCount, multiplier);
    bursts[0].most = scaled(particleSystemsBurstSettings_[i].MaxCount, multiplier);
  }
}

void PoolableBurstParticleSystem::UpdateVelocity(engine::Vec2 velocity) {
  constexpr float STANDS_STILL = 1e-10f;
  for (engine::ParticleSystem* system : particleSystemsInHierarchy_) {
    engine::ParticleSettings& settings = system->settings();
    // Compares squares, so the limit is a speed of about 0.00001. Below it the velocity is
    // switched off, which also ends one left by an earlier use.
    settings.hasVelocity = velocity.squaredLength() >= STANDS_STILL;
    if (!settings.hasVelocity) continue;
    settings.velocityInWorld = true;
    settings.velocity = velocity;
  }
}

void PoolableBurstParticleSystem::UpdateCircleEmissionArcDegrees(float arcDegrees) {
  for (engine::ParticleSystem* system : particleSystemsInHierarchy_) system->settings().shape.arc = arcDegrees;
}

}  // namespace KTV
