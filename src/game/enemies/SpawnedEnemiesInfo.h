#pragma once

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// The enemies in play, in the order in which they came. A level ends when it is empty.
class SpawnedEnemiesInfo : public engine::Asset {
 public:
  const std::vector<EnemyAsset*>& spawnedEnemies() const { return spawnedEnemies_; }
  int SpawnedEnemiesCount() const { return static_cast<int>(spawnedEnemies_.size()); }
  bool AreAllEnemiesDead() const;
  bool HasSpawnedEnemyInFrontPlayer() const;
  EnemyAsset* GetClosestEnemy(float positionX, bool useAliveFilter) const;  // may be none
  EnemyAsset* GetClosestAttackingEnemy(float positionX, bool useAliveFilter) const;
  void RegisterSpawnedEnemy(EnemyAsset& enemy);
  void DeregisterSpawnedEnemy(EnemyAsset& enemy);

 private:
  std::vector<EnemyAsset*> spawnedEnemies_;
};

}  // namespace KTV
