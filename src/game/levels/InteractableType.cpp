/*
 * Gives each kind of target its name from the code.
 */
#include "game/levels/InteractableType.h"

#include "engine/core/EnumNames.h"

namespace KTV {

void describe(engine::Enum<InteractableType>& names) { engine::nameAsInCode(names); }

}  // namespace KTV
