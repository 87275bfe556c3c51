#pragma once

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// How a weapon moves once it has left its owner's hand. Any number of weapons share one.
class EnemyWeaponDynamicBehaviour : public engine::Asset {
 public:
  virtual void Initialize(EnemyWeaponController& weapon) = 0;  // the weapon still knows its owner
  virtual bool OnUpdate(EnemyWeaponController& weapon) = 0;    // each frame; false: done
  virtual void Release(EnemyWeaponController& weapon) = 0;     // done, or the weapon is gone
};

}  // namespace KTV
