/*
 * Spawns a batch of pooled effects for a reaction, unless the last batch was too recent. The base
 * class checks the time, places the sound and chooses a position for each effect, while spawn in
 * the derived class supplies the effect from its prefab. Each effect is then reported to the
 * reaction before the call returns. The single cycle variant adds a limit of its own and remembers
 * which effects follow an object, so that it can release them when it is disabled.
 */
#include "game/player/hits/VFXOrigin.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/framework/pools/PoolableSingleCycleParticleSystem.h"
#include "game/player/hits/VFXReaction.h"

namespace KTV {

void describe(engine::Type<VFXOrigin>& type) {
  type.field("minSpawnParticleInterval", &VFXOrigin::minSpawnParticleInterval_);
  type.field("psInBatch", &VFXOrigin::psInBatch_);
  type.field("spawnParticlesSound", &VFXOrigin::spawnParticlesSound_);
}
void describe(engine::Type<BurstVFXOrigin>& type) {
  type.base<VFXOrigin>();
  type.field("particleSystemPrefab", &BurstVFXOrigin::particleSystemPrefab_).required();
}
void describe(engine::Type<LoopedVFXOrigin>& type) {
  type.base<VFXOrigin>();
  type.field("particleSystemPrefab", &LoopedVFXOrigin::particleSystemPrefab_).required();
}
void describe(engine::Type<SingleCycleVFXOrigin>& type) {
  type.base<VFXOrigin>();
  type.field("particleSystemPrefab", &SingleCycleVFXOrigin::particleSystemPrefab_).required();
  type.field("maxParticlesCountByDuration", &SingleCycleVFXOrigin::maxParticlesCountByDuration_);
  type.field("followTransform", &SingleCycleVFXOrigin::followTransform_);
}
static engine::Registered<BurstVFXOrigin> registeredBurst;
static engine::Registered<LoopedVFXOrigin> registeredLooped;
static engine::Registered<SingleCycleVFXOrigin> registeredSingleCycle;

bool VFXOrigin::CreateParticleSystem(VFXReaction& reaction, IVFXReactionActor* actor, Vec2 hitPosition) {
  const double now = TimeController::GameTime();
  // A negative value on either side turns the check off: no limit is set, or nothing was spawned
  // yet. With an interval of 0.1 and a spawn at 2.0, calls up to and including 2.1 are refused.
  if (minSpawnParticleInterval_ >= 0 && prevSpawnTime_ >= 0 && now <= prevSpawnTime_ + minSpawnParticleInterval_) {
    return false;
  }
  // Set only by accepted calls, so a stream of refused ones doesn't put off the next spawn.
  prevSpawnTime_ = now;
  // Heard where it lands: the ground is as long as the level.
  if (actor && !actor->Transform().isBelow(object())) object().setWorldPosition(hitPosition);
  // Played once for the batch, however many effects it has.
  audioController_->PlaySoundGroupAndForget(spawnParticlesSound_, &object());
  for (int i = 0; i < psInBatch_; ++i) {
    engine::Object* follow = actor ? &actor->Transform() : nullptr;
    Vec2 position = hitPosition;
    // The actor may have no point to offer. The effect then stays at the hit position and follows
    // the actor itself.
    if (actor && reaction.SpawnAtRandomPosition()) actor->ExtractRandomPoint(randomPoint_);
    if (randomPoint_.IsValid()) {
      follow = randomPoint_.TransformToFollow();
      position = randomPoint_.Point();
    }
    // Discarded in each round, or the next effect could reuse the point of this one.
    randomPoint_.Discard();
    OnParticleSystemCreated(reaction, spawn(position), follow);
  }
  return true;
}

void VFXOrigin::OnParticleSystemCreated(VFXReaction& reaction, VFXReactionParticleSystem& particleSystem,
                                        engine::Object*) {
  reaction.OnParticleSystemCreated(particleSystem);
}

// A shot may have changed it in an earlier life.
VFXReactionParticleSystem& BurstVFXOrigin::spawn(engine::Vec3 position) const {
  PoolableBurstParticleSystem& effect = PoolManager::Spawn(*particleSystemPrefab_, position);
  // These defaults come before the reaction hears of the effect, so the values that
  // BulletVFXReaction sets afterwards stand.
  effect.UpdateVelocity({});
  effect.UpdateBurstEmission(1);
  effect.object().setScale(1);
  return effect;
}
VFXReactionParticleSystem& LoopedVFXOrigin::spawn(engine::Vec3 position) const {
  return PoolManager::Spawn(*particleSystemPrefab_, position);
}
VFXReactionParticleSystem& SingleCycleVFXOrigin::spawn(engine::Vec3 position) const {
  return PoolManager::Spawn(*particleSystemPrefab_, position);
}

bool SingleCycleVFXOrigin::CreateParticleSystem(VFXReaction& reaction, IVFXReactionActor* actor, Vec2 hitPosition) {
  // Spreads the allowed number of batches over one duration: 2 seconds and a maximum of 10 give an
  // interval of 0.2. The check in the base class still follows, so the longer of the two intervals
  // decides.
  const float interval = particleSystemPrefab_->Duration() / static_cast<float>(maxParticlesCountByDuration_);
  if (prevSpawnTime_ >= 0 && TimeController::GameTime() <= prevSpawnTime_ + interval) return false;
  return VFXOrigin::CreateParticleSystem(reaction, actor, hitPosition);
}

void SingleCycleVFXOrigin::OnParticleSystemCreated(VFXReaction& reaction, VFXReactionParticleSystem& particleSystem,
                                                   engine::Object* transformToFollow) {
  auto* effect = particleSystem.PoolableSingleCycleParticleSystem();
  if (followTransform_ && transformToFollow && effect) {
    effect->FollowTransform(*transformToFollow);
    // A pooled effect can return here for a new hit. Its old entry is removed, so that each effect
    // is listed once, with the object it follows now.
    std::erase_if(followTransformsByParticles_, [&](const Following& each) { return each.particleSystem == effect; });
    followTransformsByParticles_.push_back({effect, transformToFollow});
  }
  VFXOrigin::OnParticleSystemCreated(reaction, particleSystem, transformToFollow);
}

void SingleCycleVFXOrigin::onDisable() {
  for (const Following& each : followTransformsByParticles_) {
    // The effect or the object may be gone by now, and then there is nothing left to release.
    if (each.particleSystem && each.transform) each.particleSystem->ClearFollowTransform(*each.transform);
  }
  followTransformsByParticles_.clear();
}

}  // namespace KTV
