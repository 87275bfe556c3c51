/*
 * Declares a spawner of hit effects and three variants that differ in the kind of prefab they use.
 * CreateParticleSystem sets the order: check the time, call spawn for each effect, then pass it to
 * OnParticleSystemCreated. Variants fill in these steps and share the time of the last spawn.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/levels/IVFXReactionActor.h"

namespace KTV {

class PoolableBurstParticleSystem;
class PoolableLoopedParticleSystem;
class PoolableSingleCycleParticleSystem;
// Only named here, because VFXReaction.h itself includes this header.
class VFXReaction;
class VFXReactionParticleSystem;

// Spawns the effects of a reaction to hits, with their sound, and not too many of them.
class VFXOrigin : public engine::Component {
 public:
  using Vec2 = engine::Vec2;
  // Whether it spawned something. The reaction hears of each effect within this call.
  virtual bool CreateParticleSystem(VFXReaction& reaction, IVFXReactionActor* actor, Vec2 hitPosition);

 protected:
  friend void describe(engine::Type<VFXOrigin>& type);
  // Returns a reference and so can't refuse; limits have to be checked earlier, in
  // CreateParticleSystem.
  virtual VFXReactionParticleSystem& spawn(engine::Vec3 position) const = 0;
  // Called once for each effect, straight after spawn. An override has to call this version too,
  // or the reaction never hears of the effect. The transform is null when there is no actor and no
  // random point supplies one.
  virtual void OnParticleSystemCreated(VFXReaction& reaction, VFXReactionParticleSystem& particleSystem,
                                       engine::Object* transformToFollow);

  engine::Only<AudioController> audioController_;
  // In game time. Below 0 there is no limit, and 0 still refuses a second batch at the same
  // moment.
  float minSpawnParticleInterval_ = -1;
  int psInBatch_ = 1;
  std::string spawnParticlesSound_;
  // Holds a point only during one round of the spawn loop.
  VFXReactionPoint randomPoint_;
  // Game time of the last accepted batch, below 0 before the first.
  double prevSpawnTime_ = -1;
};
void describe(engine::Type<VFXOrigin>& type);

class BurstVFXOrigin : public VFXOrigin {
 protected:
  VFXReactionParticleSystem& spawn(engine::Vec3 position) const override;

 private:
  friend void describe(engine::Type<BurstVFXOrigin>& type);
  PoolableBurstParticleSystem* particleSystemPrefab_ = nullptr;
};

// Doesn't stop what it spawns: a reaction that wants the loop to end has to keep the effect and
// stop it.
class LoopedVFXOrigin : public VFXOrigin {
 protected:
  VFXReactionParticleSystem& spawn(engine::Vec3 position) const override;

 private:
  friend void describe(engine::Type<LoopedVFXOrigin>& type);
  PoolableLoopedParticleSystem* particleSystemPrefab_ = nullptr;
};

// Its effects can follow what was hit, until the origin is switched off.
class SingleCycleVFXOrigin : public VFXOrigin {
 public:
  bool CreateParticleSystem(VFXReaction& reaction, IVFXReactionActor* actor, Vec2 hitPosition) override;
  void onDisable() override;

 protected:
  VFXReactionParticleSystem& spawn(engine::Vec3 position) const override;
  void OnParticleSystemCreated(VFXReaction& reaction, VFXReactionParticleSystem& particleSystem,
                               engine::Object* transformToFollow) override;

 private:
  friend void describe(engine::Type<SingleCycleVFXOrigin>& type);
  struct Following {
    base::Ref<PoolableSingleCycleParticleSystem> particleSystem;
    base::Ref<engine::Object> transform;
  };
  PoolableSingleCycleParticleSystem* particleSystemPrefab_ = nullptr;
  // Counts batches, not single effects, when psInBatch_ is above 1.
  int maxParticlesCountByDuration_ = 10;
  bool followTransform_ = false;
  std::vector<Following> followTransformsByParticles_;
};

}  // namespace KTV
