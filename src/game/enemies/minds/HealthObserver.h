#pragma once

#include <vector>

#include "engine/core/Asset.h"
#include "game/enemies/minds/ByEnemy.h"

namespace KTV {

class EnemyCommand;

struct HealthObserverValue {
  float healthLevel = 100;  // up to this many percent
  float valueFrom = 0, valueTo = 0;
};
void describe(engine::Type<HealthObserverValue>& type);

// Tells commands when the health of their enemy passes from one level to another.
class HealthObserver : public engine::Asset {
 public:
  void Hook(EnemyCommand& command, EnemyController* enemy);
  void Dispose(EnemyCommand& command, EnemyController* enemy);
  int GetHealthLevel(float healthPercent) const;                                  // -1 without any
  const HealthObserverValue* GetHealthValue(const EnemyController* enemy) const;  // none for an enemy without a hook
  void OnEnemyHealthChanged(EnemyController& enemy);

 private:
  friend void describe(engine::Type<HealthObserver>& type);
  struct Hooked {
    std::vector<EnemyCommand*> commands;
    int level = -1;
  };
  std::vector<HealthObserverValue> trackValues_;
  ByEnemy<Hooked> commandsByEnemy_;
};

}  // namespace KTV
