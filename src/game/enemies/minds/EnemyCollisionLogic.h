#pragma once

#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/LayerMask.h"
#include "game/enemies/minds/ByEnemy.h"
#include "game/levels/InteractableType.h"

namespace KTV {

class EnemyCommand;

// What becomes dangerous while an enemy attacks, and what its touch does.
class EnemyCollisionLogic : public engine::Asset {
 public:
  virtual void OnStateEnter(EnemyController& enemy) {}
  virtual void OnCollidersActivation(EnemyController& enemy) { HittableObjectsActivation(enemy, true); }
  virtual void OnCollidersDeactivation(EnemyController& enemy) { HittableObjectsActivation(enemy, false); }
  virtual void OnStateExit(EnemyController& enemy) {}

  // Touches of the player's layer; `weapon` is none when a part of the body touches.
  void OnStateTriggerEnter2D(EnemyController& enemy, engine::Collider& colliderOnEnemy, engine::Collider& collision,
                             EnemyWeaponController* weapon);
  void OnStateTriggerStay2D(EnemyController& enemy, engine::Collider& colliderOnEnemy, engine::Collider& collision,
                            EnemyWeaponController* weapon);
  void OnStateTriggerExit2D(EnemyController& enemy, engine::Collider& colliderOnEnemy, engine::Collider& collision,
                            EnemyWeaponController* weapon);
  void onLinked() override;

 protected:
  friend void describe(engine::Type<EnemyCollisionLogic>& type);
  virtual void OnStateTriggerEnter2DInternal(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                             engine::Collider& collision, EnemyWeaponController* weapon) {}
  virtual void OnStateTriggerStay2DInternal(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                            engine::Collider& collision, EnemyWeaponController* weapon) {}
  virtual void OnStateTriggerExit2DInternal(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                            engine::Collider& collision, EnemyWeaponController* weapon) {}
  virtual void HittableObjectsActivation(EnemyController& enemy, bool activate);
  std::vector<EnemyBodyPart*> attackingParts(const EnemyController& enemy) const;

  std::vector<InteractableType> hittableBodyParts_;  // that attack
  engine::LayerMask defaultLayer_;                   // of them; EnemyBody unless given
  engine::LayerMask attackLayer_;                    // while they attack; EnemyAttack unless given
  engine::LayerMask playerLayer_;                    // Player unless given
  EnemyCommand* onHitCommand_ = nullptr;

 private:
  bool isPlayer(const engine::Collider& collision) const;
};
void describe(engine::Type<EnemyCollisionLogic>& type);

// One that remembers something for each enemy until it leaves the state.
template <class T>
class EnemyStatefulCollisionLogic : public EnemyCollisionLogic {
 public:
  T* GetEnemyData(const EnemyController& enemy) { return dataByEnemy_.find(&enemy); }  // may be none
  T& AddEnemyData(EnemyController& enemy, T data) { return dataByEnemy_[&enemy] = std::move(data); }
  void RemoveEnemyData(EnemyController& enemy) { dataByEnemy_.erase(&enemy); }
  void OnStateExit(EnemyController& enemy) override { RemoveEnemyData(enemy); }

 private:
  ByEnemy<T> dataByEnemy_;
};

}  // namespace KTV
