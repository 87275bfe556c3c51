#pragma once

#include "base/Handle.h"
#include "engine/core/Math.h"
#include "engine/core/Owner.h"
#include "game/framework/Types.h"
#include "game/levels/InteractableType.h"

namespace KTV {

// An enemy's bite. Whoever is bitten hears of its end, too, whatever happens meanwhile: when the enemy turns to
// somebody else, it lets go of the one and bites the other.
class Bite {
 public:
  using Vec2 = engine::Vec2;

  explicit Bite(EnemyController& biter) : biter_(biter) {}
  void Start(InteractableType part, Vec2 position);  // goes on when it has begun
  void Update(float damage, Vec2 position);          // hurts, while it goes on
  void End();
  bool IsGoingOn() const { return isGoingOn_; }
  bool Holds(const IFriendly& friendly) const { return isGoingOn_ && bitten_ == &friendly && life_.alive(); }

 private:
  void letGo();

  EnemyController& biter_;
  bool isGoingOn_ = false;
  InteractableType part_ = InteractableType::None;
  base::Ref<IFriendly> bitten_;
  engine::Owner life_;  // of the one who is bitten
};

}  // namespace KTV
