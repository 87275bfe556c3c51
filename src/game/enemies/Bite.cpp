/*
 * Passes an enemy's bite on to its target as started, updated and ended calls, and changes over
 * when the enemy has turned to another target.
 */
#include "game/enemies/Bite.h"

#include "game/enemies/EnemyController.h"
#include "game/player/IFriendly.h"

namespace KTV {

// Without a target nothing changes: a bite that goes on keeps the one it has.
void Bite::Start(InteractableType part, Vec2 position) {
  IFriendly* target = biter_.CurrentFriendlyTarget();
  if (!target || Holds(*target)) return;
  letGo();
  isGoingOn_ = true;
  part_ = part;
  bitten_ = target;
  life_ = engine::Owner(dynamic_cast<const base::Referable*>(target));
  target->OnBiteStarted(*biter_.EnemyAsset(), part, position, false);
}

void Bite::Update(float damage, Vec2 position) {
  if (!isGoingOn_) return;
  Start(part_, position);  // with the one to whom it has turned
  if (!bitten_) return;
  bitten_->OnBiteUpdate(*biter_.EnemyAsset(), part_, damage, position, biter_.object().worldPosition().xy());
}

// letGo() comes first, as it tells the bitten one only while isGoingOn_ is set.
void Bite::End() {
  letGo();
  isGoingOn_ = false;
}

void Bite::letGo() {
  if (isGoingOn_ && bitten_ && life_.alive()) bitten_->OnBiteEnded(*biter_.EnemyAsset(), false);
  bitten_ = nullptr;
}

}  // namespace KTV
