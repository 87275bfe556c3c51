#pragma once

#include "engine/core/Content.h"

namespace KTV {

enum class DamageType { Physical = 0, Fire = 1, Acid = 2, Electric = 3, BFG = 4, VehicleRam = 5, BarbedWire = 6 };
void describe(engine::Enum<DamageType>& names);

}  // namespace KTV
