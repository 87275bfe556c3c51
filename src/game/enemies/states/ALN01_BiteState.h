#pragma once

#include "engine/tween/Tween.h"
#include "game/enemies/minds/EnemyStatefulState.h"

namespace KTV {

// Leaps onto the target's face and bites: from the first moment, or from the inside until the target is eaten.
class ALN01_BiteState : public EnemyStatefulState<engine::Tween> {
 public:
  void OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) override;
  void OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry, const std::string& e) override;
  void OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry, bool unblockedState) override;
  void UpdateState(EnemyController& enemy, float deltaTime) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 private:
  friend void describe(engine::Type<ALN01_BiteState>& type);
  void leap(EnemyController& enemy, float duration);
  float timeToBite(const EnemyController& enemy, const engine::TrackEntry& trackEntry) const;
  static void startBiting(EnemyController& enemy);
  static void bite(EnemyController& enemy, float damage);

  bool eatInsidePlayer_ = false;
  std::string biteAnimation_, biteBeginEventName_;
  float biteDamagePerSecond_ = 0;
};

}  // namespace KTV
