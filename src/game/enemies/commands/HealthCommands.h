#pragma once

#include "engine/core/Only.h"
#include "game/enemies/minds/EnemyCommand.h"

namespace KTV {

// Commands that say how much an enemy bears, and end it.

class CapReceivedDamageCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<CapReceivedDamageCommand>& type);
  float damagePercent_ = 0;  // of its health, which hits leave it
};

// Weakens the player's weapons as much as the level says.
class SetReducedDamageStateCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SetReducedDamageStateCommand>& type);
  bool applyReducedCoef_ = false;
};

class OneShotKillCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
};

class KillAllEnemiesCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool NeedsEnemy() const override { return false; }

 private:
  friend void describe(engine::Type<KillAllEnemiesCommand>& type);
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;
};

class DespawnCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
};

// For an enemy that was thrown and goes on as an enemy.
class DeactivateEnemyAsWeaponCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
};

class AssignHealthBarToEnemyCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<AssignHealthBarToEnemyCommand>& type);
  engine::Only<UIInstancePermanent> uiInstancePermanent_;
  bool isBoss_ = false;
};

class UpdateHealthBarCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
};

}  // namespace KTV
