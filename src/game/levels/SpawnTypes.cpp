/*
 * Gives the engine the names of spawn sides and enemy kinds, each family picked out by where KIND
 * stands among the arguments of ENEMY_KINDS.
 */
#include "game/levels/SpawnTypes.h"

#include "engine/core/EnumNames.h"

namespace KTV {

void describe(engine::Enum<SpawnSide>& names) { engine::nameAsInCode(names); }

#define SKIP(...)
#define KIND(name, ...) names.value(#name, T::name);

void describe(engine::Enum<TinyType>& names) {
  using T = TinyType;
  ENEMY_KINDS(SKIP, KIND, SKIP, SKIP, SKIP)
}

void describe(engine::Enum<ZombieType>& names) {
  using T = ZombieType;
  // The KIND after this list adds a second name for a value that the list already holds.
  ENEMY_KINDS(SKIP, SKIP, KIND, SKIP, SKIP)
  KIND(ZombieMale01CrawlingFirstEncounter)
}

void describe(engine::Enum<SpecialZombieType>& names) {
  using T = SpecialZombieType;
  ENEMY_KINDS(SKIP, SKIP, SKIP, KIND, SKIP)
}

void describe(engine::Enum<BossType>& names) {
  using T = BossType;
  ENEMY_KINDS(SKIP, SKIP, SKIP, SKIP, KIND)
  KIND(BossWitch01_Hard_Campaign)
}

}  // namespace KTV
