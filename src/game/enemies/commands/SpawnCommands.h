#pragma once

#include "engine/core/Object.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/commands/PlaceAtCommand.h"
#include "game/levels/SpawnSettings.h"
#include "game/player/SpikeHeight.h"

namespace KTV {

class PoolableLoopedParticleSystem;
class Spike01Controller;

// Brings another enemy into play, which may die with this one.
class SpawnEnemyCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SpawnEnemyCommand>& type);
  EnemyAssetType nextKind(EnemyController& enemy);
  engine::Vec3 place(EnemyController& enemy, EnemyAssetType kind) const;

  std::string spawnAtBoneName_;  // empty: at a side of the player
  SpawnSide spawnSide_ = SpawnSide::Random;
  bool spawnSideFromEnemyForward_ = false;
  std::vector<EnemyAssetType> enemyAssetTypes_;
  bool isMinion_ = false;
  bool registerAsSpawnedMinion_ = false;
  bool registerNewEnemyWithinKillListener_ = true;  // the wave waits for it too
  ByEnemy<int> lastSpawnByEnemy_;
};

// Puts a weapon somewhere that warns and then strikes.
class SpawnEnemyAtPositionCommand : public PlaceAtCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SpawnEnemyAtPositionCommand>& type);
  std::vector<EnemyAssetType> enemyAssetTypes_;
  PoolableLoopedParticleSystem* telegraphLoopedParticleSystem_ = nullptr;
  float timeBeforeAttack_ = 0;
};

// Raises a spike from the ground. When the command holds back states, the spike sinks with its end.
class SpawnSpike01AtPositionCommand : public PlaceAtCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SpawnSpike01AtPositionCommand>& type);
  EnemyAssetType enemyAssetType_ = EnemyAssetType::WeaponSpike01;
  SpikeHeight spikeHeight_ = SpikeHeight::High;
  bool autoDespawn_ = false;
  PoolableLoopedParticleSystem* telegraphLoopedParticleSystem_ = nullptr;
  float timeBeforeAttack_ = 0;
  ByEnemy<engine::LifeRef<Spike01Controller>> spikeByEnemy_;
};

// How many enemies its death will bring: the level isn't won before.
class SetSpawnEnemiesAfterDeathCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SetSpawnEnemiesAfterDeathCommand>& type);
  int spawnCount_ = 0;
};

class ClearSpawnedMinionsCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
};

}  // namespace KTV
