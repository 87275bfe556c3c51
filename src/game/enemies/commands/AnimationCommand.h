#pragma once

#include "engine/tween/Tween.h"
#include "game/enemies/looks/EnemyAnimationData.h"
#include "game/enemies/minds/ByEnemy.h"
#include "game/enemies/minds/EnemyCommand.h"

namespace KTV {

// Plays animations. When it holds back states, the end of one of them lets it go.
class AnimationCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool IsEligibleForUnblockOnAnimation(EnemyController* enemy, engine::TrackEntry& trackEntry) const override;

 protected:
  friend void describe(engine::Type<AnimationCommand>& type);
  virtual void OnTrackEntryInitialized(EnemyController& enemy, engine::TrackEntry& trackEntry) {}

 private:
  EnemyAnimationData animation_;
  bool forceUpdateImmediately_ = false;  // shows the new pose in this frame
};
void describe(engine::Type<AnimationCommand>& type);

// Plays one of several; with a register always the same one for each enemy.
class RandomAnimationCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool IsEligibleForUnblockOnAnimation(EnemyController* enemy, engine::TrackEntry& trackEntry) const override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<RandomAnimationCommand>& type);
  EnemyRandomRegister* enemyRandomRegister_ = nullptr;
  std::vector<EnemyAnimationData> animations_;
  ByEnemy<int> animationByEnemy_;
};

// Aims a bone at the target's head while an animation plays, between three of its events.
class RotateBoneWithAnimationCommand : public AnimationCommand {
 public:
  void Dispose(EnemyController* enemy) override;

 protected:
  void OnTrackEntryInitialized(EnemyController& enemy, engine::TrackEntry& trackEntry) override;

 private:
  friend void describe(engine::Type<RotateBoneWithAnimationCommand>& type);
  std::string boneName_;
  std::string startRotationEventName_, fireEventName_, endRotationEventName_;
  float boneInheritOffset_ = 47;  // degrees from straight up to where the bone points at an angle of 0
  ByEnemy<engine::Tween> tweenByEnemy_;
};

// Flings the enemy at the target's head and back out of reach, in time with an animation.
class MoveToPlayerAndBackAnimSyncCommand : public AnimationCommand {
 public:
  void Dispose(EnemyController* enemy) override;

 protected:
  void OnTrackEntryInitialized(EnemyController& enemy, engine::TrackEntry& trackEntry) override;

 private:
  friend void describe(engine::Type<MoveToPlayerAndBackAnimSyncCommand>& type);
  std::string attackEventName_, stingEventName_, retreatEventName_;
  float retreatRadiusFrom_ = 5, retreatRadiusTo_ = 7;
  float retreatAngleFrom_ = 0, retreatAngleTo_ = 0;  // degrees from straight up, away from the target
  ByEnemy<engine::Tween> dataByEnemy_;
};

}  // namespace KTV
