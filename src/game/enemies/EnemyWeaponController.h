#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace KTV {

// A weapon or trap of an enemy that stands or flies by itself.
class EnemyWeaponController : public engine::Component {
 public:
  virtual bool IsAlive() const { return isActive(); }
  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }

 protected:
  friend void describe(engine::Type<EnemyWeaponController>& type);
  engine::Skeleton* skeletonAnimation_ = nullptr;
};

}  // namespace KTV
