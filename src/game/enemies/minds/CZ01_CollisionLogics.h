#pragma once

#include "game/enemies/minds/CZ01_AttackData.h"
#include "game/enemies/minds/EnemyCollisionLogic.h"
#include "game/enemies/weapons/EnemyWeaponType.h"

namespace KTV {

// Blows or bites with parts of the body. A blow hurts once for each hit that is allowed; a bite holds on to what it
// touched first and hurts more and more.
class CZ01_AttackHandsCollisionLogic : public EnemyStatefulCollisionLogic<CZ01_AttackData> {
 public:
  void OnStateEnter(EnemyController& enemy) override;
  void OnCollidersActivation(EnemyController& enemy) override;
  void OnCollidersDeactivation(EnemyController& enemy) override;

 protected:
  friend void describe(engine::Type<CZ01_AttackHandsCollisionLogic>& type);
  void OnStateTriggerEnter2DInternal(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                     engine::Collider& collision, EnemyWeaponController* weapon) override;
  void OnStateTriggerStay2DInternal(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                    engine::Collider& collision, EnemyWeaponController* weapon) override;
  void OnStateTriggerExit2DInternal(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                    engine::Collider& collision, EnemyWeaponController* weapon) override;
  virtual float GetDamage(EnemyController& enemy, EnemyWeaponController* weapon) const { return damagePerHit_; }
  void ApplyRampDamagePerSecond(EnemyController& enemy, engine::Collider& colliderOnEnemy, engine::Collider& collision);

 private:
  bool isDamagePerSecond_ = false;  // it bites
  float damagePerSecond_ = 0;
  float damagePerSecondRampUpTime_ = 1;  // until it hurts fully
  float damagePerHit_ = 0;
  int hitsPerAttack_ = 0;  // on each of the player's side
};
void describe(engine::Type<CZ01_AttackHandsCollisionLogic>& type);

// The parts have colliders that are there only while they attack.
class CollidersChangeStateCollisionLogic : public CZ01_AttackHandsCollisionLogic {
 protected:
  friend void describe(engine::Type<CollidersChangeStateCollisionLogic>& type);
  void HittableObjectsActivation(EnemyController& enemy, bool activate) override;
};

// The weapon in its hand strikes.
class CZ01_AttackPitchforkCollisionLogic : public CZ01_AttackHandsCollisionLogic {
 protected:
  friend void describe(engine::Type<CZ01_AttackPitchforkCollisionLogic>& type);
  void HittableObjectsActivation(EnemyController& enemy, bool activate) override;

 private:
  EnemyWeaponType weaponType_ = EnemyWeaponType::Primary;
};

}  // namespace KTV
