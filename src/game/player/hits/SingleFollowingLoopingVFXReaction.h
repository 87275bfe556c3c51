#pragma once

#include "game/player/hits/VFXReaction.h"

namespace KTV {

// One effect that moves with the hit for as long as it lasts.
class SingleFollowingLoopingVFXReaction : public ContinuousVFXReaction {
 public:
  void OnHitUpdate(IVFXReactionActor& actor, IVFXOnActor* onActor, MeleeHitDetectorPerSecond& detector,
                   Vec2 hitPosition, engine::Quat hitRotation, DamageType damageType) override;
  void OnParticleSystemCreated(VFXReactionParticleSystem& particleSystem) override;
  void onLateFrame() override;
  void onDisable() override { stop(); }

 private:
  friend void describe(engine::Type<SingleFollowingLoopingVFXReaction>& type);
  void stop();
  engine::LifeRef<VFXReactionParticleSystem> spawnedParticleSystem_;
  bool isHitInFrame_ = false;
};

}  // namespace KTV
