#pragma once

#include <set>

#include "engine/core/Asset.h"
#include "game/enemies/minds/ByEnemy.h"

namespace KTV {

class EnemyState;

// The states that enemies may not enter for now. It outlasts their return to the pool.
class BlockedStatesByEnemy : public engine::Asset {
 public:
  void BlockStateForEnemy(EnemyController& enemy, const EnemyState& state);
  void UnblockStateForEnemy(EnemyController& enemy, const EnemyState& state);
  bool IsStateBlocked(const EnemyController& enemy, const EnemyState& state) const;
  void RemoveEnemy(EnemyController& enemy);

 private:
  ByEnemy<std::set<const EnemyState*>> blockedStatesByEnemy_;
};

}  // namespace KTV
