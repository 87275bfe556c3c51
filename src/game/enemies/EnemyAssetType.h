#pragma once

#include "engine/core/Content.h"
#include "game/enemies/EnemyKinds.h"

namespace KTV {

#define KIND(name, number, ...) name = number,
enum class EnemyAssetType { ENEMY_KINDS(KIND, KIND, KIND, KIND, KIND) };
#undef KIND
void describe(engine::Enum<EnemyAssetType>& names);

}  // namespace KTV
