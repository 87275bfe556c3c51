/*
 * Tells the engine about the weapon and gear of an objective; both stay null unless content sets
 * them.
 */
#include "game/levels/LevelObjectiveBase.h"

#include "engine/core/Type.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

void describe(engine::Type<LevelObjectiveBase>& type) {
  type.field("equipWeapon", &LevelObjectiveBase::equipWeapon_);
  type.field("equipGear", &LevelObjectiveBase::equipGear_);
}

}  // namespace KTV
