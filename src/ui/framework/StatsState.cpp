#include "ui/framework/StatsState.h"

namespace KTV {

void describe(engine::Enum<StatsState>& names) {
  names.value("NONE", StatsState::NONE)
      .value("BARS_STATS_SETTINGS", StatsState::BARS_STATS_SETTINGS)
      .value("BACK", StatsState::BACK)
      .value("BACK_STATS_SETTINGS", StatsState::BACK_STATS_SETTINGS)
      .value("STATS", StatsState::STATS)
      .value("BARS_STATS", StatsState::BARS_STATS)
      .value("SAME", StatsState::SAME);
}

}  // namespace KTV
