#pragma once

#include <vector>

#include "engine/core/Only.h"
#include "game/enemies/minds/ByEnemy.h"
#include "game/enemies/minds/EnemyDecision.h"

namespace KTV {

class EnemyApplicationContext;

// A condition that is worked out once a frame for all enemies that take part.
class EnemyComputeDecision : public EnemyDecision {
 public:
  void RegisterEnemy(EnemyController& enemy, bool allowAction);  // false: it counts, but is never chosen
  virtual void OnUpdate(float deltaTime) = 0;
  virtual void DeregisterEnemy(EnemyController& enemy);
  virtual void Dispose() = 0;

 protected:
  engine::Only<EnemyApplicationContext> enemyApplicaitonContext_;
  ByEnemy<bool> enemies_;
};

// When two or more have stood on one side of the player for a while, one of them is told to jump.
class JumpComputeDecision : public EnemyComputeDecision {
 public:
  bool Decide(EnemyController* enemy) override;  // true once for the one that is chosen
  void OnUpdate(float deltaTime) override;
  void DeregisterEnemy(EnemyController& enemy) override;
  void Dispose() override;

 private:
  friend void describe(engine::Type<JumpComputeDecision>& type);
  using Side = std::vector<base::Ref<EnemyController>>;
  EnemyController* GetEnemyToJump() const;
  EnemyController* GetEnemyAllowedToJump(const Side& list) const;

  float timeoutBeforeJump_ = 5;
  Side rightSideEnemies_, leftSideEnemies_;
  base::Ref<EnemyController> enemyToJump_;
  float timeToJump_ = 0;
};

}  // namespace KTV
