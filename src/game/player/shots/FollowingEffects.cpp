/*
 * Spawns looped effects that follow an anchor, and later lets go of them. Start and Stop work as a
 * pair around one use of the owner: Start fills the list of running effects and Stop empties it.
 * Both work out the anchor anew, so they need the same owner.
 */
#include "game/player/shots/FollowingEffects.h"

#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"

namespace KTV {

void describe(engine::Type<FollowingEffects>& type) {
  type.field("followParticleSystemPrefabs", &FollowingEffects::followParticleSystemPrefabs_);
  type.field("particlesFollowTransform", &FollowingEffects::particlesFollowTransform_);
}

void FollowingEffects::Start(engine::Object& own) {
  engine::Object& anchor = particlesFollowTransform_ ? *particlesFollowTransform_ : own;
  for (const PoolableLoopedParticleSystem* each : followParticleSystemPrefabs_) {
    PoolableLoopedParticleSystem& effect = PoolManager::Spawn(*each, anchor.worldPosition(), anchor.worldRotation());
    effect.FollowTransform(anchor);
    followParticleSystems_.push_back(&effect);
  }
}

void FollowingEffects::Stop(engine::Object& own) {
  const engine::Object& anchor = particlesFollowTransform_ ? *particlesFollowTransform_ : own;
  for (const auto& effect : followParticleSystems_) {
    // An effect may have ended by itself in the meantime.
    if (!effect) continue;
    effect->StopAndDespawn(false);
    effect->ClearFollowTransform(anchor);
  }
  // Without this the next Stop would reach for effects of an earlier use.
  followParticleSystems_.clear();
}

}  // namespace KTV
