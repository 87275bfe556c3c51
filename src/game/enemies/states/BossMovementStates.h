#pragma once

#include "base/Handle.h"
#include "engine/core/Curve.h"
#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "game/enemies/minds/EnemyStatefulState.h"

namespace KTV {

class PoolableLoopedParticleSystem;

// How large enemies change their place: out of the sky, or with one leap.

// Falls at the side to which its back points, or in the middle. A warning shows where.
class BS01_FallHigh : public EnemyStatefulState<engine::LifeRef<PoolableLoopedParticleSystem>> {
 public:
  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 private:
  friend void describe(engine::Type<BS01_FallHigh>& type);
  float landingX(const EnemyController& enemy) const;
  void stopWarning(EnemyController& enemy);

  bool jumpInCenter_ = false;
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  PoolableLoopedParticleSystem* telegraphParticleFall_ = nullptr;
  std::string fallAnimationName_;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
  float fallOffset_ = 0;  // inwards from the player's limit
};

// Leaps forwards, or to a distance from the player, while an animation plays.
class BS01_LowJumpState : public EnemyState {
 public:
  void OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) override;
  void UpdateState(EnemyController& enemy, float deltaTime) override;
  void OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry, bool unblockedState) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 protected:
  friend void describe(engine::Type<BS01_LowJumpState>& type);
  struct JumpTranslateData {
    float oldPosX = 0;
    float translate = 0;
    base::Ref<engine::TrackEntry> trackEntry;
  };
  virtual void OnAnimationOfInterestStart(EnemyController& enemy, engine::TrackEntry& trackEntry);
  virtual float GetTranslateOrientation(const EnemyController& enemy) const;

  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  float offsetFromLimit_ = 2;
  ByEnemy<JumpTranslateData> jumpDataByEnemy_;

 private:
  void translate(EnemyController& enemy);
  std::string animationOfInterest_;
  engine::Curve translateCurve_;  // how much of the way is behind it, over the animation
  float translateDistanceFrom_ = 1, translateDistanceTo_ = 1;
  bool maintainDistanceFromPlayer_ = false;
  float distanceFromPlayer_ = 0;
};
void describe(engine::Type<BS01_LowJumpState>& type);

// Leaps to a part of the player's range: 0 is behind it, 1 before it.
class TranslateOnXState : public BS01_LowJumpState {
 protected:
  void OnAnimationOfInterestStart(EnemyController& enemy, engine::TrackEntry& trackEntry) override;
  float GetTranslateOrientation(const EnemyController& enemy) const override { return 1; }

 private:
  friend void describe(engine::Type<TranslateOnXState>& type);
  float environmentLimitTarget_ = 0;
};

}  // namespace KTV
