/*
 * Gives the values of both weapon enumerations the names they have in code.
 */
#include "game/enemies/weapons/EnemyWeaponType.h"

#include "engine/core/EnumNames.h"

namespace KTV {

void describe(engine::Enum<EnemyWeaponBehaviour>& names) { engine::nameAsInCode(names); }

void describe(engine::Enum<EnemyWeaponType>& names) { engine::nameAsInCode(names); }

}  // namespace KTV
