/*
 * Keeps one effect at the place of a continuing hit and stops it once the hits cease. Each update
 * raises a flag, and the late frame lowers it again; a late frame that finds it already down ends
 * the effect, so no end event is needed.
 */
#include "game/player/hits/SingleFollowingLoopingVFXReaction.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"

namespace KTV {

void describe(engine::Type<SingleFollowingLoopingVFXReaction>& type) { type.base<ContinuousVFXReaction>(); }
static engine::Registered<SingleFollowingLoopingVFXReaction> registered;

void SingleFollowingLoopingVFXReaction::OnHitUpdate(IVFXReactionActor& actor, IVFXOnActor*, MeleeHitDetectorPerSecond&,
                                                    Vec2 hitPosition, engine::Quat hitRotation, DamageType) {
  isHitInFrame_ = true;
  if (!spawnedParticleSystem_) {
    // The reference is filled by OnParticleSystemCreated within this call. If the origin declines
    // to spawn, it stays empty and the next update tries again.
    CreateParticleSystem(&actor, hitPosition);
    return;
  }
  spawnedParticleSystem_->object().setWorldPosition(hitPosition);
  spawnedParticleSystem_->object().setWorldRotation(hitRotation);
}

void SingleFollowingLoopingVFXReaction::OnParticleSystemCreated(VFXReactionParticleSystem& particleSystem) {
  spawnedParticleSystem_ = engine::LifeRef<VFXReactionParticleSystem>(&particleSystem);
}

void SingleFollowingLoopingVFXReaction::onLateFrame() {
  if (!std::exchange(isHitInFrame_, false)) stop();
}

void SingleFollowingLoopingVFXReaction::stop() {
  if (!spawnedParticleSystem_) return;
  if (auto* looped = spawnedParticleSystem_->PoolableLoopedParticleSystem()) looped->StopAndDespawn(false);
  // Cleared so that the next hit spawns a new effect and doesn't move one that was given up.
  spawnedParticleSystem_ = {};
}

}  // namespace KTV
