/*
 * Describes the status bar states to the engine by their names.
 */
#include "ui/framework/StatsState.h"

#include "engine/core/EnumNames.h"

namespace KTV {

void describe(engine::Enum<StatsState>& names) { engine::nameAsInCode(names); }

}  // namespace KTV
