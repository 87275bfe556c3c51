#pragma once

#include "engine/core/Curve.h"
#include "game/enemies/minds/EnemyStatefulState.h"
#include "game/framework/helpers/Utils.h"

namespace KTV {

// How spiders leap at the player, cling to it, fall and burst.

struct SpiderAttackStateData {
  base::Ref<engine::TrackEntry> trackEntry;
  engine::Vec3 startPosition;
  engine::Quat startRotation;
  engine::Vec2 completeTranslation;  // of the whole animation
};

// Flies to the target's back as far as its animation has risen.
class SPR01_AttackState : public EnemyState {
 public:
  void OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) override;
  void UpdateState(EnemyController& enemy, float deltaTime) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 protected:
  friend void describe(engine::Type<SPR01_AttackState>& type);
  virtual void OnUpdateInner(EnemyController& enemy, const SpiderAttackStateData& data, float translationPercent);
  // Puts it on its way there, and gives the angle to which it turns.
  static float moveToTarget(EnemyController& enemy, const SpiderAttackStateData& data, float translationPercent);

 private:
  std::string attackAnimation_;
  int trackId_ = 0;
  ByEnemy<SpiderAttackStateData> attachDataByEnemy_;
};
void describe(engine::Type<SPR01_AttackState>& type);

// From the ceiling: it turns round as it lets go.
class SPR01_AttackCeilState : public SPR01_AttackState {
 protected:
  void OnUpdateInner(EnemyController& enemy, const SpiderAttackStateData& data, float translationPercent) override;

 private:
  friend void describe(engine::Type<SPR01_AttackCeilState>& type);
  float completeRotateByAnimTranslatePercent_ = 0.1f;  // 0 to 1
};

// Sits on the target's back and bites. Remembers for how long.
class SPR01_BiteState : public EnemyStatefulState<float> {
 public:
  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) override;
  void UpdateState(EnemyController& enemy, float deltaTime) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 private:
  friend void describe(engine::Type<SPR01_BiteState>& type);
  std::string biteAnimation_;
  float biteDamagePerSecond_ = 0;
  float rampUpDamageTime_ = 1;
};

// Bites a leg from the ground.
class SPR02_BiteState : public EnemyStatefulState<float> {
 public:
  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void UpdateState(EnemyController& enemy, float deltaTime) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 private:
  friend void describe(engine::Type<SPR02_BiteState>& type);
  float biteDamagePerSecond_ = 15;
  float rampUpDamageTime_ = 1;
};

// Lets go of the player and comes to the ground, the right way up.
class SPR01_ResetFromBiteState : public EnemyState {
 public:
  void UpdateState(EnemyController& enemy, float deltaTime) override;
};

struct JumpTranslateData {
  float translate = 0;  // sideways
  float completed = 0;
  base::Ref<engine::TrackEntry> trackEntry;
};

// Jumps to the ceiling or falls from it. A fall goes as far as the jump before it.
class SPR01_JumpFallState : public EnemyStatefulState<JumpTranslateData> {
 public:
  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) override;
  void UpdateState(EnemyController& enemy, float deltaTime) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 private:
  friend void describe(engine::Type<SPR01_JumpFallState>& type);
  float chooseTranslate(EnemyController& enemy);

  std::string animationOfInterest_;
  engine::Curve translateCurve_;
  bool translateToPlayerPosition_ = false;  // half the way
  PlayerTargetPosition targetPlayerPosition_ = PlayerTargetPosition::PlayerHeadSpider;
  float translateDistanceFrom_ = 1, translateDistanceTo_ = 1;
  bool applyRootMultiplier_ = false;  // how high it goes, drawn by chance: a share of the way to the ceiling
  float rootMultiplierFrom_ = 1, rootMultiplierTo_ = 1;
  bool rejump_ = false;  // from where it is
  ByEnemy<float> translationByEnemy_;
};

class SPR01_DeathState : public EnemyState {
 public:
  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void UpdateState(EnemyController& enemy, float deltaTime) override;

 private:
  friend void describe(engine::Type<SPR01_DeathState>& type);
  EnemyDecision* blowUpDecision_ = nullptr;  // none: at once
};

}  // namespace KTV
