#include "game/levels/CoreEnums.h"

#include "engine/core/EnumNames.h"

namespace kvlib {

void describe(engine::Enum<LevelType>& names) { engine::nameAsInCode(names); }

void describe(engine::Enum<CampaignDifficulty>& names) { engine::nameAsInCode(names); }

void describe(engine::Enum<Rarity>& names) { engine::nameAsInCode(names); }

void describe(engine::Enum<RejimManager::RejimiType>& names) { engine::nameAsInCode(names); }

}  // namespace kvlib
