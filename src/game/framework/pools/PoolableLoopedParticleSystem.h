#pragma once

#include "engine/core/Only.h"
#include "game/framework/effects/TransformFollower.h"
#include "game/framework/pools/ISpawnable.h"
#include "game/framework/pools/VFXReactionParticleSystem.h"

namespace KTV {

// Goes on, with its sound, until its owner stops it. Plays a frame after it was spawned.
class PoolableLoopedParticleSystem : public VFXReactionParticleSystem, public ISpawnable {
 public:
  void Play();
  float StopAndDespawn(bool isInstant);  // returns the seconds until it is back in its pool
  void StopAndDespawnDelayed(float delay, bool isInstant);
  void FollowTransform(engine::Object& transformToFollow) { follower_.Follow(object(), transformToFollow); }
  void ClearFollowTransform(const engine::Object& transformToClear) { follower_.ClearIf(transformToClear); }

  void OnSpawn() override;
  void OnDespawn() override;
  void onConfigure() override;
  void onLateFrame() override;

 private:
  friend void describe(engine::Type<PoolableLoopedParticleSystem>& type);
  engine::Routine stopLater(float delay, bool isInstant);
  void playUnlessStopped();
  bool hasSound() const;
  void stopSound();

  engine::Only<AudioController> audioController_;
  float lifetime_ = 0;
  engine::ParticleSystem* poolableParticleSystem_ = nullptr;
  std::string soundWhenActive_;
  bool isAboutToPlay_ = false;
  TransformFollower follower_;
};

}  // namespace KTV
