#pragma once

#include "engine/tween/Tween.h"
#include "game/enemies/minds/EnemyStatefulState.h"

namespace KTV {

struct WDLS_TransitionStateData {
  std::string animationName;  // that leads over; empty once it is done
  EnemyState* toState = nullptr;
  bool shouldGround = false;  // it comes from above
  engine::Tween moveTween;    // on its way down
};

// Leads a woodlouse from one way of moving to the next: walking, rolling, hanging from the ceiling, falling in.
class WDLS_TransitionState : public EnemyStatefulState<WDLS_TransitionStateData> {
 public:
  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) override;
  void OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry, bool unblockedState) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 private:
  friend void describe(engine::Type<WDLS_TransitionState>& type);
  WDLS_TransitionStateData wayFrom(const EnemyState* oldState) const;
  void comeDown(EnemyController& enemy, const engine::TrackEntry& trackEntry, WDLS_TransitionStateData& data);

  EnemyState *walkState_ = nullptr, *rollState_ = nullptr, *walkCeilingState_ = nullptr, *fallInState_ = nullptr;
  EnemyCommand *setWalkColliders_ = nullptr, *setRollColliders_ = nullptr;
  std::string walkToRollAnimationName_, rollToWalkAnimationName_;
  std::string ceilingToWalkAnimationName_, ceilingToWalkBounceName_;
  std::string fallInAnimationName_;
};

}  // namespace KTV
