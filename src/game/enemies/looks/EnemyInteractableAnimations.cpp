/*
 * Picks the animation an enemy plays when a certain part is hit, at random among those that
 * content lists for the part.
 */
#include "game/enemies/looks/EnemyInteractableAnimations.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/framework/helpers/RandomUtils.h"

namespace KTV {

void describe(engine::Type<SkeletonMultipleAnimationData>& type) {
  type.field("type", &SkeletonMultipleAnimationData::type).required();
  type.field("animationsData", &SkeletonMultipleAnimationData::animationsData);
}
void describe(engine::Type<EnemyInteractableAnimations>& type) {
  type.field("hitAnimations", &EnemyInteractableAnimations::hitAnimations_);
}
static engine::Registered<EnemyInteractableAnimations> registered;

const EnemyAnimationData* EnemyInteractableAnimations::GetHitAnimation(InteractableType type) const {
  auto it = std::find_if(hitAnimations_.begin(), hitAnimations_.end(),
                         [type](const SkeletonMultipleAnimationData& each) { return each.type == type; });
  // No entry and an empty list both give null, so callers must check; it also keeps the random
  // choice from an empty list.
  if (it == hitAnimations_.end() || it->animationsData.empty()) return nullptr;
  // The result is not the caller's to delete.
  return &RandomUtils::GetRandomElement(it->animationsData);
}

}  // namespace KTV
