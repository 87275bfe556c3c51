#pragma once

#include "GCore/core/RejimManager.h"
#include "GCore/core/Types.h"
#include "engine/core/Content.h"

// The game core's kinds, as content names them.
namespace kvlib {

void describe(engine::Enum<LevelType>& names);
void describe(engine::Enum<CampaignDifficulty>& names);
void describe(engine::Enum<Rarity>& names);
void describe(engine::Enum<RejimManager::RejimiType>& names);

}  // namespace kvlib
