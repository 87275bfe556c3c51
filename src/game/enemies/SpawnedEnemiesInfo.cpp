/*
 * Tracks enemies by raw pointer in three lists: those in play, those that attack now, and the
 * minions of each master. The queries read the lists as they stand, so they are only as current as
 * the last call that registered or deregistered. Attackers have such a pair of calls of their own.
 */
#include "game/enemies/SpawnedEnemiesInfo.h"

#include <algorithm>
#include <limits>

#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/player/PlayerStats.h"

namespace KTV {

static engine::Registered<SpawnedEnemiesInfo> registered;

namespace {

void addOnce(std::vector<EnemyAsset*>& list, EnemyAsset& enemy) {
  if (std::find(list.begin(), list.end(), &enemy) == list.end()) list.push_back(&enemy);
}

float xOf(const EnemyAsset& enemy) { return enemy.object().worldPosition().x; }

// Keeps the best one so far; on equal distance the earlier.
struct Closest {
  // Usable colliders are needed with or without the alive filter. For enemies at 3 and 7 and a
  // position of 5, both are 2 away and the first one offered stays.
  void offer(EnemyAsset& enemy, float positionX, bool useAliveFilter) {
    if ((useAliveFilter && !enemy.IsAlive()) || !enemy.HasUsableColliders()) return;
    const float away = std::abs(positionX - xOf(enemy));
    if (away >= distance) return;
    distance = away;
    best = &enemy;
  }
  EnemyAsset* best = nullptr;
  float distance = std::numeric_limits<float>::max();
};

}  // namespace

// True for an empty list as well. A dead enemy that will still spawn another keeps it false.
bool SpawnedEnemiesInfo::AreAllEnemiesDead() const {
  return std::none_of(spawnedEnemies_.begin(), spawnedEnemies_.end(), [](const EnemyAsset* enemy) {
    return enemy->IsAlive() || enemy->WillSpawnEnemyAfterDeath() > 0;
  });
}

// Needs the player to exist. An enemy at exactly the player's x is in front on neither side.
bool SpawnedEnemiesInfo::HasSpawnedEnemyInFrontPlayer() const {
  const PlayerStats& player = *PlayerStats::Instance();
  const float x = player.PlayerTransform()->worldPosition().x;
  const bool facesRight = player.IsFacingInDirection(CharacterFaceDirection::Right);
  return std::any_of(spawnedEnemies_.begin(), spawnedEnemies_.end(),
                     [&](const EnemyAsset* enemy) { return facesRight ? xOf(*enemy) > x : xOf(*enemy) < x; });
}

EnemyAsset* SpawnedEnemiesInfo::GetClosestEnemy(float positionX, bool useAliveFilter) const {
  Closest closest;
  for (EnemyAsset* enemy : spawnedEnemies_) closest.offer(*enemy, positionX, useAliveFilter);
  return closest.best;
}

EnemyAsset* SpawnedEnemiesInfo::GetClosestAttackingEnemy(float positionX, bool useAliveFilter) const {
  Closest closest;
  for (const auto& [enemy, isMelee] : spawnedAttackingEnemies_) closest.offer(*enemy, positionX, useAliveFilter);
  return closest.best;
}

bool SpawnedEnemiesInfo::IsAttacking(const EnemyAsset& enemy) const {
  return std::any_of(spawnedAttackingEnemies_.begin(), spawnedAttackingEnemies_.end(),
                     [&](const auto& entry) { return entry.first == &enemy; });
}

// The sides are bits: for position 5 and attacks from 2 and 9, Left 1 and Right 2 join to Both 3,
// at a distance of 3. Without attackers it gives None, the largest float and false.
AttackingEnemySide SpawnedEnemiesInfo::GetAttackingEnemySide(float positionX, float& distance,
                                                             bool& isMeleeAttack) const {
  distance = std::numeric_limits<float>::max();
  isMeleeAttack = false;
  int sides = 0;
  for (const auto& [enemy, isMelee] : spawnedAttackingEnemies_) {
    const float x = enemy->AttackPositionX();
    distance = std::min(distance, std::abs(positionX - x));
    sides |= static_cast<int>(x < positionX ? AttackingEnemySide::Left : AttackingEnemySide::Right);
    isMeleeAttack |= isMelee;
  }
  return static_cast<AttackingEnemySide>(sides);
}

void SpawnedEnemiesInfo::RegisterEnemy(EnemyAsset& enemy) { addOnce(spawnedEnemies_, enemy); }

void SpawnedEnemiesInfo::DeregisterEnemy(EnemyAsset& enemy) {
  // An enemy can be minion and master at once, so it leaves the lists of others before its own
  // goes. Otherwise its master would go on counting it.
  for (auto& [master, minions] : spawnedMinionsByEnemy_) std::erase(minions, &enemy);
  spawnedMinionsByEnemy_.erase(&enemy);
  std::erase(spawnedEnemies_, &enemy);
}

void SpawnedEnemiesInfo::RegisterAttackingEnemy(EnemyAsset& enemy, bool isMeleeAttack) {
  // A second call changes nothing: the melee flag of the first one stays.
  if (!IsAttacking(enemy)) spawnedAttackingEnemies_.emplace_back(&enemy, isMeleeAttack);
}

void SpawnedEnemiesInfo::DeregisterAttackingEnemy(EnemyAsset& enemy) {
  std::erase_if(spawnedAttackingEnemies_, [&](const auto& entry) { return entry.first == &enemy; });
}

void SpawnedEnemiesInfo::RegisterMinion(EnemyAsset& enemy, EnemyAsset& minion) {
  addOnce(spawnedMinionsByEnemy_[&enemy], minion);
}

int SpawnedEnemiesInfo::GetRegisteredMinionsCount(const EnemyAsset& enemy) const {
  auto it = spawnedMinionsByEnemy_.find(&enemy);
  return it == spawnedMinionsByEnemy_.end() ? 0 : static_cast<int>(it->second.size());
}

void SpawnedEnemiesInfo::ClearRegisteredMinions(EnemyAsset& enemy) {
  auto it = spawnedMinionsByEnemy_.find(&enemy);
  if (it != spawnedMinionsByEnemy_.end()) it->second.clear();
}

}  // namespace KTV
