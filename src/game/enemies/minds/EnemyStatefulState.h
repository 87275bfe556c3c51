#pragma once

#include "game/enemies/minds/ByEnemy.h"
#include "game/enemies/minds/EnemyState.h"

namespace KTV {

// A state that remembers something for each enemy in it, until the enemy leaves.
template <class T>
class EnemyStatefulState : public EnemyState {
 public:
  T* GetEnemyData(const EnemyController& enemy) { return dataByEnemy_.find(&enemy); }  // may be none
  T& AddEnemyData(EnemyController& enemy, T data) { return dataByEnemy_[&enemy] = std::move(data); }
  bool RemoveEnemyData(EnemyController& enemy) { return dataByEnemy_.erase(&enemy); }
  // The data is gone before the commands on exit run.
  void OnExit(EnemyController& enemy, EnemyState* newState) override {
    RemoveEnemyData(enemy);
    EnemyState::OnExit(enemy, newState);
  }

 private:
  ByEnemy<T> dataByEnemy_;
};

}  // namespace KTV
