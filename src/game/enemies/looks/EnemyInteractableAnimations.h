#pragma once

#include <vector>

#include "engine/core/Asset.h"
#include "game/enemies/looks/EnemyAnimationData.h"
#include "game/levels/InteractableType.h"

namespace KTV {

struct SkeletonMultipleAnimationData {
  InteractableType type = InteractableType::EnemyCore;
  std::vector<EnemyAnimationData> animationsData;
};
void describe(engine::Type<SkeletonMultipleAnimationData>& type);

// How an enemy flinches, by the part that was hit.
class EnemyInteractableAnimations : public engine::Asset {
 public:
  const EnemyAnimationData* GetHitAnimation(InteractableType type) const;  // one of them; none for other parts

 private:
  friend void describe(engine::Type<EnemyInteractableAnimations>& type);
  std::vector<SkeletonMultipleAnimationData> hitAnimations_;
};

}  // namespace KTV
