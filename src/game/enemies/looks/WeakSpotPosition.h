#pragma once

#include "engine/core/Content.h"

namespace KTV {

// Where a weak spot sits. Those at Default are on every enemy, the others where the spawner wants them.
enum class WeakSpotPosition { Default = 0, Leg = 1, Face = 2, Head = 3, Body = 4 };
void describe(engine::Enum<WeakSpotPosition>& names);

}  // namespace KTV
