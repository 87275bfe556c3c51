#pragma once

#include "engine/core/Content.h"

// What a wave's entry can ask for, by family and kind. Content names them; the numbers are the game core's and the
// statistics'.
namespace KTV {

enum class SpawnType { Tiny = 0, Zombie = 1, SpecialZombie = 2, Boss = 3, Empty = 4 };
enum class SpawnSide { Random = 0, Cycle = 1, Right = 2, Left = 3, Long = 4, Short = 5, Same = 6 };
void describe(engine::Enum<SpawnSide>& names);

enum class TinyType {
  Flying01FirstEncounter = 90,
  Flying01 = 100,
  Flying02 = 200,
  Flying03 = 300,
  Flying03Follow01 = 320,
  Flying03Follow02 = 330,
  Flying03Follow03 = 340,
  Scorpio01 = 350,
  Snake01Ground = 400,
  Snake01Ceiling = 440,
  Spider01FirstEncounter = 490,
  Spider01Walking = 500,
  Spider01Jumping = 600,
  Spider01Ceiling = 700,
  Spider02 = 800,
  Woodlouse01 = 900,
  Woodlouse01FallFromSky = 950,
  Worm01Ground = 1000,
  Worm01Ceiling = 1100,
};
void describe(engine::Enum<TinyType>& names);
enum class ZombieType {
  ZombieFemaleThrow01 = 100,
  ZombieFemaleWeapon01 = 200,
  ZombieMale01FirstEncounter = 290,
  ZombieMale01Walking = 300,
  ZombieMale01CrawlingFirstEncounter = 390,
  ZombieMale01Crawling = 400,
  ZombieMale02 = 500,
  ZombieMaleWeapon01 = 600,
};
void describe(engine::Enum<ZombieType>& names);
enum class SpecialZombieType {
  ZombieSpecialFast01 = 100,
  ZombieSpecialFast02 = 200,
  ZombieSpecialFat01 = 300,
  ZombieSpecialFat01FirstBackground = 325,
  ZombieSpecialFat01FirstEncounter = 350,
  ZombieSpecialFat02 = 360,
  ZombieSpecialFat02FirstBackground = 370,
  ZombieSpecialFat02FirstEncounter = 380,
  ZombieSpecialKaboom01 = 400,
  ZombieSpecialTall01 = 600,
  ZombieSpecialTall02 = 700,
  ZombieSpecialTall03 = 800,
};
void describe(engine::Enum<SpecialZombieType>& names);
enum class BossType {
  BossFlying01 = 100,
  BossFlying01FirstEncounter = 150,
  BossFlying01SecondEncounter = 175,
  BossFlying01ThirdEncounter = 185,
  BossScorpio01 = 200,
  BossScorpio03 = 400,
  BossScorpio04 = 500,
  BossSnake01 = 600,
  BossSpider01 = 700,
  DEPRECATED_BossSpider01TutorialEncounter = 750,
  BossSpider01FirstEncounter = 800,
  BossSpider01SecondEncounter = 900,
  ZombieSpecialMega01 = 1000,
  BossWitch01_Easy = 1100,
  BossWitch01_Medium = 1200,
  BossWitch01_Hard = 1300,
  BossWitch01_Hard_Campaign = 1400,
};
void describe(engine::Enum<BossType>& names);

}  // namespace KTV
