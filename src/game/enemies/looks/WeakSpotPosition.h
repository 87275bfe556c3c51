#pragma once

namespace KTV {

// Where a weak spot sits. Those at Default open on every enemy, the others where the spawner wants them.
enum class WeakSpotPosition { Default = 0, Leg = 1, Face = 2, Head = 3, Body = 4 };

}  // namespace KTV
