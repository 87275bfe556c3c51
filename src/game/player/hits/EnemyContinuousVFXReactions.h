#pragma once

#include "game/player/hits/VFXReaction.h"

namespace KTV {

// Does something to the enemy above it while it is being hit: from the first hit to the first frame without one.
class EnemyContinuousVFXReaction : public ContinuousVFXReaction {
 public:
  void OnHitUpdate(IVFXReactionActor& actor, IVFXOnActor* onActor, MeleeHitDetectorPerSecond& detector,
                   Vec2 hitPosition, engine::Quat hitRotation, DamageType damageType) override;
  void onLateFrame() override;
  void onDisable() override { finish(); }

 protected:
  friend void describe(engine::Type<EnemyContinuousVFXReaction>& type);
  virtual void begin(EnemyVisualComponent& enemy, MeleeHitDetectorPerSecond& detector) = 0;
  virtual void end(EnemyVisualComponent& enemy) = 0;

 private:
  void finish();
  EnemyController* enemyController_ = nullptr;
  bool isHitInFrame_ = false, isRunning_ = false;
};
void describe(engine::Type<EnemyContinuousVFXReaction>& type);

// Bends it out of its way.
class BoneControlContinuousVFXReaction : public EnemyContinuousVFXReaction {
 protected:
  void begin(EnemyVisualComponent& enemy, MeleeHitDetectorPerSecond& detector) override;
  void end(EnemyVisualComponent& enemy) override;

 private:
  friend void describe(engine::Type<BoneControlContinuousVFXReaction>& type);
  float offsetPositionY_ = 0, offsetRotation_ = 0;
};

// Slows it down.
class MotionTimeScaleContinuousVFXReaction : public EnemyContinuousVFXReaction {
 protected:
  void begin(EnemyVisualComponent& enemy, MeleeHitDetectorPerSecond& detector) override;
  void end(EnemyVisualComponent& enemy) override;

 private:
  friend void describe(engine::Type<MotionTimeScaleContinuousVFXReaction>& type);
};

}  // namespace KTV
