#include "game/player/WeaponAngleData.h"

namespace KTV {

void describe(engine::Type<WeaponAngleData>& type) {
  type.field("torsoAngle", &WeaponAngleData::torsoAngle);
  type.field("shoulderAngle", &WeaponAngleData::shoulderAngle);
  type.field("neckAngle", &WeaponAngleData::neckAngle);
  type.field("weaponAngle", &WeaponAngleData::weaponAngle);
  type.field("averageAimPoint", &WeaponAngleData::averageAimPoint);
}

void describe(engine::Enum<ReloadBoneTransformType>& names) {
  using T = ReloadBoneTransformType;
  names.value("None", T::None).value("Exhaust", T::Exhaust).value("FlamethrowerValve", T::FlamethrowerValve);
  names.value("MinigunCartridgeBelt", T::MinigunCartridgeBelt).value("Exhaust2", T::Exhaust2);
}

}  // namespace KTV
