#pragma once

#include "game/framework/Types.h"

namespace KTV {

enum class EnemySpawnSource { Wave = 0, AnotherEnemy = 1, EnvironmentObject = 2, Tutorial = 3 };

// Whoever brought an enemy hears of its death, and of enemies that it brings itself.
class IEnemyKillListener {
 public:
  virtual ~IEnemyKillListener() = default;
  virtual void OnEnemyKilled(EnemyAsset& enemy, EnemySpawnSource enemySpawnSource) = 0;
  virtual void OnAdditionalEnemiesSpawned(int additionalCount) = 0;
};

}  // namespace KTV
