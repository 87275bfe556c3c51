#pragma once

#include "engine/core/Math.h"
#include "engine/core/Type.h"

namespace KTV {

// How a weapon bends the hero who aims it: each bone turns by its share of the aim's angle.
struct WeaponAngleData {
  float torsoAngle = 0, shoulderAngle = 0, neckAngle = 0, weaponAngle = 0;
  engine::Vec2 averageAimPoint;  // where the aim starts, relative to the player
};
void describe(engine::Type<WeaponAngleData>& type);

// Places on the hero from which something escapes while he reloads.
enum class ReloadBoneTransformType { None = 0, Exhaust, FlamethrowerValve, MinigunCartridgeBelt, Exhaust2 };
void describe(engine::Enum<ReloadBoneTransformType>& names);

}  // namespace KTV
