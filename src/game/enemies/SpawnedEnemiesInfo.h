#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// Where an attack comes from.
class IEnemyAttackInfo {
 public:
  virtual ~IEnemyAttackInfo() = default;
  virtual float AttackPositionX() const = 0;
};

// An attack that comes from a fixed place.
class SimplePositionEnemyAttackInfo : public IEnemyAttackInfo {
 public:
  explicit SimplePositionEnemyAttackInfo(float attackPositionX) : attackPositionX_(attackPositionX) {}
  float AttackPositionX() const override { return attackPositionX_; }

 private:
  float attackPositionX_;
};

enum class AttackingEnemySide { None = 0, Left = 1, Right = 2, Both = 3 };

// The enemies in play, in the order in which they came: they enter it and leave it themselves. A level ends when it is
// empty.
class SpawnedEnemiesInfo : public engine::Asset {
 public:
  const std::vector<EnemyAsset*>& SpawnedEnemies() const { return spawnedEnemies_; }
  int SpawnedEnemiesCount() const { return static_cast<int>(spawnedEnemies_.size()); }
  bool AreAllEnemiesDead() const;  // and none brings another one by its death
  bool HasSpawnedEnemyInFrontPlayer() const;
  EnemyAsset* GetClosestEnemy(float positionX, bool useAliveFilter) const;  // may be none
  EnemyAsset* GetClosestAttackingEnemy(float positionX, bool useAliveFilter) const;
  bool IsAttacking(const EnemyAsset& enemy) const;
  AttackingEnemySide GetAttackingEnemySide(float positionX, float& distance, bool& isMeleeAttack) const;

  void RegisterEnemy(EnemyAsset& enemy);
  void DeregisterEnemy(EnemyAsset& enemy);
  void RegisterAttackingEnemy(EnemyAsset& enemy, bool isMeleeAttack);
  void DeregisterAttackingEnemy(EnemyAsset& enemy);
  void RegisterEnemyWeapon(IEnemyAttackInfo& weapon) { (void)weapon; }  // free weapons count as no attackers
  void DeregisterEnemyWeapon(IEnemyAttackInfo& weapon) { (void)weapon; }
  void RegisterMinion(EnemyAsset& enemy, EnemyAsset& minion);
  int GetRegisteredMinionsCount(const EnemyAsset& enemy) const;
  void ClearRegisteredMinions(EnemyAsset& enemy);

 private:
  std::vector<EnemyAsset*> spawnedEnemies_;
  std::map<const EnemyAsset*, std::vector<EnemyAsset*>> spawnedMinionsByEnemy_;
  std::vector<std::pair<EnemyAsset*, bool>> spawnedAttackingEnemies_;  // and whether it strikes from near
};

}  // namespace KTV
