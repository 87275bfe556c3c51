#pragma once

#include "game/enemies/minds/EnemyCommand.h"

namespace KTV {

// Commands with which an enemy enters and leaves the lists of those in play. The level, the waves and the player's aim
// know an enemy only while it stands there.

class RegisterEnemyActionCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<RegisterEnemyActionCommand>& type);
  bool registerEnemy_ = false;
};

class RegisterAttackingEnemyCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<RegisterAttackingEnemyCommand>& type);
  bool activate_ = false;
  bool isMeleeAttack_ = true;
};

// Does nothing, for states that name it.
class RegisterAttackingBonePositionsCommand : public EnemyCommand {};

}  // namespace KTV
