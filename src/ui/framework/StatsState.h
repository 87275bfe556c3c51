#pragma once

#include "engine/core/Content.h"

namespace KTV {

// What the status bar shows.
enum class StatsState {
  NONE = 0,
  BARS_STATS_SETTINGS = 1,
  BACK = 2,
  BACK_STATS_SETTINGS = 3,
  STATS = 4,
  BARS_STATS = 5,
  SAME = 6,  // what it shows already
};
void describe(engine::Enum<StatsState>& names);

}  // namespace KTV
