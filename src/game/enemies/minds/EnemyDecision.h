#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Content.h"
#include "game/framework/Types.h"

namespace KTV {

// A condition that states and commands ask for.
class EnemyDecision : public engine::Asset {
 public:
  virtual bool Decide(EnemyController* enemy) = 0;  // none where something runs for no enemy in particular
};

// One that looks at the enemy; without one it is false.
class EnemyOwnDecision : public EnemyDecision {
 public:
  bool Decide(EnemyController* enemy) final { return enemy && Holds(*enemy); }

 private:
  virtual bool Holds(EnemyController& enemy) = 0;
};

}  // namespace KTV
