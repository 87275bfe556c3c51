/*
 * Plays all particle systems below an object for one round and asks the pool to take it back when
 * the round and the longest particle life have passed. onConfigure works out both times, and
 * OnSpawn puts Play off. Meanwhile the object may follow another one.
 */
#include "game/framework/pools/PoolableSingleCycleParticleSystem.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<PoolableSingleCycleParticleSystem>& type) {
  using T = PoolableSingleCycleParticleSystem;
  type.base<VFXReactionParticleSystem>();
  type.field("duration", &T::duration_);
  type.field("lifetime", &T::lifetime_);
  type.field("particleSystemsInHierarchy", &T::particleSystemsInHierarchy_);
}
static engine::Registered<PoolableSingleCycleParticleSystem> registered;

void PoolableSingleCycleParticleSystem::onConfigure() {
  particleSystemsInHierarchy_ = object().allInChildren<engine::ParticleSystem>();
  lifetime_ = longestLife();
  duration_ = 0;
  for (const engine::ParticleSystem* system : particleSystemsInHierarchy_) {
    // The longest round counts, so that no system is cut short.
    duration_ = std::max(duration_, system->duration());
  }
}

void PoolableSingleCycleParticleSystem::OnSpawn() {
  TimeController::ExecuteDelayedAction(this, base::method<&PoolableSingleCycleParticleSystem::Play>(this));
}
// Otherwise the next user would inherit the object to follow.
void PoolableSingleCycleParticleSystem::OnDespawn() { follower_.Clear(); }

void PoolableSingleCycleParticleSystem::Play() {
  for (engine::ParticleSystem* system : particleSystemsInHierarchy_) system->play(false);
  // A particle may come out at the very end of the round: 2 seconds of duration and 1.5 of life
  // make 3.5.
  PoolManager::Despawn(object(), duration_ + lifetime_);
}

void PoolableSingleCycleParticleSystem::onLateFrame() { follower_.Update(object()); }

}  // namespace KTV
