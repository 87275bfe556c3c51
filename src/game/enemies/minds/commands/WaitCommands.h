#pragma once

#include "game/enemies/minds/ByEnemy.h"
#include "game/enemies/minds/EnemyCommand.h"

namespace KTV {

// Commands that wait. All but the second wait only when they hold back states.

// By its health observer the wait can depend on the enemy's health; a new level of health only ever shortens it.
class WaitRandomTimeCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void Dispose(EnemyController* enemy) override;
  void OnEnemyHealthLevelChanged(EnemyController* enemy) override;

 protected:
  friend void describe(engine::Type<WaitRandomTimeCommand>& type);
  float GetRandomTime(EnemyController* enemy) const;

  float timeFrom_ = 1, timeTo_ = 2;
  ByEnemy<float> remainingTimeByController_;
};
void describe(engine::Type<WaitRandomTimeCommand>& type);

// For the sequences that run for all enemies together: one timer for all who use it.
class ApplicationWaitRandomTimeCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  bool NeedsEnemy() const override { return false; }

 private:
  friend void describe(engine::Type<ApplicationWaitRandomTimeCommand>& type);
  float timeFrom_ = 1, timeTo_ = 2;
  float timeRemaining_ = 0;
};

// Until an ExplicitUpdateCommand names it.
class SleepCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void OnExplicitUpdate(EnemyController* enemy) override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SleepCommand>& type);
  ByEnemy<bool> sleepForEnemies_;
};

class WaitUntillHealthThresholdCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<WaitUntillHealthThresholdCommand>& type);
  bool isAbove(const EnemyController& enemy) const;
  float healthThresholdPercent_ = 0;
  ByEnemy<bool> observeEnemies_;
};

}  // namespace KTV
