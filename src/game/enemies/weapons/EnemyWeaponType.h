#pragma once

#include "engine/core/Content.h"

namespace KTV {

// Where an enemy's weapon lives.
enum class EnemyWeaponBehaviour {
  Static = 0,    // it stays where it was put
  Attached = 1,  // it follows a bone of its owner
  Dynamic = 2,   // a dynamic behaviour moves it, or physics alone
  AttachedToPlayer = 3,
};
void describe(engine::Enum<EnemyWeaponBehaviour>& names);

// The two places in which an enemy holds weapons.
enum class EnemyWeaponType { Primary = 0, Secondary = 1 };
void describe(engine::Enum<EnemyWeaponType>& names);

}  // namespace KTV
