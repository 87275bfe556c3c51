#pragma once

#include "engine/core/Curve.h"
#include "game/enemies/minds/CZ01_AttackData.h"
#include "game/enemies/minds/EnemyStatefulState.h"
#include "game/enemies/weapons/EnemyWeaponType.h"
#include "game/levels/InteractableType.h"

namespace KTV {

class EnemyWeaponDynamicBehaviour;

// Attacks of the dead from close by, their throws and their end.

// Bites its target from the start of an animation until the state is left, and bends its head to the target's neck.
class CZ01_AttackHeadState : public EnemyStatefulState<CZ01_AttackData> {
 public:
  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) override;
  void UpdateState(EnemyController& enemy, float deltaTime) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 protected:
  friend void describe(engine::Type<CZ01_AttackHeadState>& type);
  virtual void UpdateStateInternal(EnemyController& enemy, CZ01_AttackData& data);
  virtual InteractableType GetBiteableInteractableType() const { return InteractableType::PlayerUpperBody; }

 private:
  void ActivateAttackLayer(EnemyController& enemy, bool activate);

  std::string triggerOnAnimation_;
  float biteSlideAdjustmentSpeed_ = 10;
  float biteDamagePerSecond_ = 30;
  float rampUpDamageTime_ = 0.5f;
  // The angle of the bone "frame", from in front and from behind, over how far the neck leans: 0 back, 1 forwards.
  engine::Curve compensatePlayerNeckPositionByRotationFace_, compensatePlayerNeckPositionByRotationBack_;
};
void describe(engine::Type<CZ01_AttackHeadState>& type);

// The same from the ground, at the legs.
class CZ01_AttackHeadCrawlState : public CZ01_AttackHeadState {
 protected:
  void UpdateStateInternal(EnemyController&, CZ01_AttackData&) override {}
  InteractableType GetBiteableInteractableType() const override { return InteractableType::PlayerLowerBody; }
};

// Throws what it holds and takes another one.
class CZ01_AttackWeaponThrowState : public EnemyStatefulState<CZ01_AttackData> {
 public:
  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry, const std::string& e) override;
  void OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry, bool unblockedState) override;

 private:
  friend void describe(engine::Type<CZ01_AttackWeaponThrowState>& type);
  void takeWeapon(EnemyController& enemy) const;

  std::string throwAnimationName_, throwWeaponEventName_;
  EnemyWeaponDynamicBehaviour* dynamicWeaponBehaviour_ = nullptr;
  EnemyCommand* spawnWeaponCommand_ = nullptr;
  EnemyWeaponType weaponType_ = EnemyWeaponType::Primary;
};

// Bursts: at once, or as soon as its decision says so.
class CZ01_DeathState : public EnemyState {
 public:
  void UpdateState(EnemyController& enemy, float deltaTime) override;

 private:
  friend void describe(engine::Type<CZ01_DeathState>& type);
  float blowArcDegrees_ = 180;
  EnemyDecision* blowUpDecision_ = nullptr;
};

}  // namespace KTV
