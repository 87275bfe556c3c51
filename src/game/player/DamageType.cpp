#include "game/player/DamageType.h"

#include "engine/core/EnumNames.h"

namespace KTV {

void describe(engine::Enum<DamageType>& names) { engine::nameAsInCode(names); }

}  // namespace KTV
