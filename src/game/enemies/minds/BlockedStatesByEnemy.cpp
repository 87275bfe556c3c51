/*
 * Keeps a set of states, by address, for each enemy that had one blocked; only blocking makes a
 * missing entry.
 */
#include "game/enemies/minds/BlockedStatesByEnemy.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"

namespace KTV {

static engine::Registered<BlockedStatesByEnemy> registered;

void BlockedStatesByEnemy::BlockStateForEnemy(EnemyController& enemy, const EnemyState& state) {
  // A set doesn't count: after two blocks of the same state, one unblock frees it.
  blockedStatesByEnemy_[&enemy].insert(&state);
}

void BlockedStatesByEnemy::UnblockStateForEnemy(EnemyController& enemy, const EnemyState& state) {
  // An emptied set stays remembered until RemoveEnemy.
  if (auto* states = blockedStatesByEnemy_.find(&enemy)) states->erase(&state);
}

bool BlockedStatesByEnemy::IsStateBlocked(const EnemyController& enemy, const EnemyState& state) const {
  const auto* states = blockedStatesByEnemy_.find(&enemy);
  return states && states->count(&state) > 0;
}

void BlockedStatesByEnemy::RemoveEnemy(EnemyController& enemy) { blockedStatesByEnemy_.erase(&enemy); }

}  // namespace KTV
