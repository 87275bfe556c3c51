/*
 * Gives each enemy kind its own identifier as its text name.
 */
#include "game/enemies/EnemyAssetType.h"

namespace KTV {

void describe(engine::Enum<EnemyAssetType>& names) {
#define KIND(name, ...) names.value(#name, EnemyAssetType::name);
  ENEMY_KINDS(KIND)
#undef KIND
}

}  // namespace KTV
