#pragma once

#include "game/framework/effects/TransformFollower.h"
#include "game/framework/pools/ISpawnable.h"
#include "game/framework/pools/VFXReactionParticleSystem.h"

namespace KTV {

// One round of emission; goes back to its pool when its particles have died. Plays a frame after it was spawned.
class PoolableSingleCycleParticleSystem : public VFXReactionParticleSystem, public ISpawnable {
 public:
  float Duration() const { return duration_; }
  void Play();
  void FollowTransform(engine::Object& transformToFollow) { follower_.Follow(object(), transformToFollow); }
  void ClearFollowTransform(const engine::Object& transformToClear) { follower_.ClearIf(transformToClear); }

  void OnSpawn() override;
  void OnDespawn() override;
  void onConfigure() override;
  void onLateFrame() override;

 private:
  friend void describe(engine::Type<PoolableSingleCycleParticleSystem>& type);
  float duration_ = 0;
  float lifetime_ = 0;
  std::vector<engine::ParticleSystem*> particleSystemsInHierarchy_;
  TransformFollower follower_;
};

}  // namespace KTV
