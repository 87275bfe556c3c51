/*
 * Lists the fields of the weapon's aiming data and the names of the reload places for the engine's
 * type descriptions, so both types can be handled by name.
 */
#include "game/player/WeaponAngleData.h"

#include "engine/core/EnumNames.h"

namespace KTV {

void describe(engine::Type<WeaponAngleData>& type) {
  type.field("torsoAngle", &WeaponAngleData::torsoAngle);
  type.field("shoulderAngle", &WeaponAngleData::shoulderAngle);
  type.field("neckAngle", &WeaponAngleData::neckAngle);
  type.field("weaponAngle", &WeaponAngleData::weaponAngle);
  type.field("averageAimPoint", &WeaponAngleData::averageAimPoint);
}

void describe(engine::Enum<ReloadBoneTransformType>& names) { engine::nameAsInCode(names); }

}  // namespace KTV
