#pragma once

#include "engine/core/Content.h"
#include "game/enemies/EnemyKinds.h"

// What a wave's entry can ask for, by family and kind.
namespace KTV {

enum class SpawnType { Tiny = 0, Zombie = 1, SpecialZombie = 2, Boss = 3, Empty = 4 };
enum class SpawnSide { Random = 0, Cycle = 1, Right = 2, Left = 3, Long = 4, Short = 5, Same = 6 };
void describe(engine::Enum<SpawnSide>& names);

#define SKIP(...)
#define KIND(name, number, numberInFamily) name = numberInFamily,
enum class TinyType { ENEMY_KINDS(SKIP, KIND, SKIP, SKIP, SKIP) };
enum class ZombieType {
  ENEMY_KINDS(SKIP, SKIP, KIND, SKIP, SKIP)  // and as waves call him:
  ZombieMale01CrawlingFirstEncounter = ZombieMale01CrawlFirstEncounter,
};
enum class SpecialZombieType { ENEMY_KINDS(SKIP, SKIP, SKIP, KIND, SKIP) };
enum class BossType {
  ENEMY_KINDS(SKIP, SKIP, SKIP, SKIP, KIND)  // and as waves call her:
  BossWitch01_Hard_Campaign = BossWitch01_Campaign_Hard,
};
#undef KIND
#undef SKIP
void describe(engine::Enum<TinyType>& names);
void describe(engine::Enum<ZombieType>& names);
void describe(engine::Enum<SpecialZombieType>& names);
void describe(engine::Enum<BossType>& names);

}  // namespace KTV
