#pragma once

#include "engine/core/Only.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/IEnemyKillListener.h"
#include "game/levels/spawners/DynamicObjectSpawnerBase.h"

namespace KTV {

// An enemy that waits at its place in the level.
class DynamicEnemyControllerSpawner : public DynamicObjectSpawnerBase, public IEnemyKillListener {
 public:
  void OnEnemyKilled(EnemyAsset& enemy, EnemySpawnSource enemySpawnSource) override { OnObjectDespawnedExternally(); }
  void OnAdditionalEnemiesSpawned(int additionalCount) override {}

 private:
  friend void describe(engine::Type<DynamicEnemyControllerSpawner>& type);
  engine::Object* SpawnObject() override;
  engine::Only<EnemyVisualDatabase> visualDatabase_;
  EnemyAssetType enemyAssetType_ = EnemyAssetType::NONE;
  bool setParent_ = false;  // it moves with what this spawner stands on
};

// A trap or weapon of the enemies that lies in the level.
class DynamicEnemyWeaponControllerSpawner : public DynamicObjectSpawnerBase, public IEnemyKillListener {
 public:
  void OnEnemyKilled(EnemyAsset& enemy, EnemySpawnSource enemySpawnSource) override { OnObjectDespawnedExternally(); }
  void OnAdditionalEnemiesSpawned(int additionalCount) override {}

 private:
  friend void describe(engine::Type<DynamicEnemyWeaponControllerSpawner>& type);
  engine::Object* SpawnObject() override;
  EnemyAssetType enemyAssetType_ = EnemyAssetType::NONE;
};

}  // namespace KTV
