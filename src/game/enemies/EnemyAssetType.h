/*
 * Keeps the kinds of enemies and enemy weapons in one list, from which all else is made.
 * ENEMY_KINDS takes the name of another macro and applies it to each pair of name and number, so
 * the enum below and the table of names in the source file come from the same rows and can't drift
 * apart. Whoever expands the list defines KIND for the purpose first and undefines it afterwards,
 * which leaves the name free for the next use. A new kind needs one new row here, with a number
 * that no other row has; both places then pick it up.
 */
#pragma once

#include "engine/core/Content.h"

namespace KTV {

// Every kind of enemy and of enemy weapon. Statistics and balancing tools know the numbers: they never change.
// clang-format off
#define ENEMY_KINDS(KIND)                               \
  KIND(NONE, 0)                                         \
  KIND(Target01Ground, 100)                             \
  KIND(Target01Ceiling, 150)                            \
  KIND(Alien01, 200)                                    \
  KIND(Flying01FirstEncounter, 290)                     \
  KIND(Flying01, 300)                                   \
  KIND(Flying01Shell, 350)                              \
  KIND(Flying02, 400)                                   \
  KIND(Flying02Shell, 450)                              \
  KIND(Flying03, 500)                                   \
  KIND(Flying03Follow01, 520)                           \
  KIND(Flying03Follow02, 530)                           \
  KIND(Flying03Follow03, 540)                           \
  KIND(Flying03Shell, 550)                              \
  KIND(Scorpio01, 575)                                  \
  KIND(Snake01Ground, 600)                              \
  KIND(Snake01Ceiling, 640)                             \
  KIND(Spider01FirstEncounter, 690)                     \
  KIND(Spider01Walking, 700)                            \
  KIND(Spider01Jumping, 730)                            \
  KIND(Spider01Ceiling, 760)                            \
  KIND(Spider02, 800)                                   \
  KIND(Spider02Shell, 850)                              \
  KIND(Woodlouse01, 900)                                \
  KIND(Woodlouse01FallFromSky, 950)                     \
  KIND(Worm01Ground, 1000)                              \
  KIND(Worm01Ceiling, 1050)                             \
  KIND(ZombieFemaleThrow01, 1100)                       \
  KIND(ZombieFemaleWeapon01, 1200)                      \
  KIND(ZombieMale01FirstEncounter, 1294)                \
  KIND(ZombieMale01Walking, 1300)                       \
  KIND(ZombieMale01CrawlFirstEncounter, 1344)           \
  KIND(ZombieMale01Crawling, 1350)                      \
  KIND(ZombieMale02, 1400)                              \
  KIND(ZombieMaleWeapon01, 1500)                        \
  KIND(ZombieSpecialFast01, 1600)                       \
  KIND(ZombieSpecialFast02, 1700)                       \
  KIND(ZombieSpecialFat01, 1800)                        \
  KIND(ZombieSpecialFat01FirstBackground, 1825)         \
  KIND(ZombieSpecialFat01FirstEncounter, 1850)          \
  KIND(ZombieSpecialFat02, 1860)                        \
  KIND(ZombieSpecialFat02FirstBackground, 1870)         \
  KIND(ZombieSpecialFat02FirstEncounter, 1880)          \
  KIND(ZombieSpecialKaboom01, 1900)                     \
  KIND(ZombieSpecialMega01, 2000)                       \
  KIND(ZombieSpecialTall01, 2100)                       \
  KIND(ZombieSpecialTall02, 2200)                       \
  KIND(ZombieSpecialTall03, 2250)                       \
  KIND(BossFlying01, 2300)                              \
  KIND(BossFlying01FirstEncounter, 2350)                \
  KIND(BossFlying01SecondEncounter, 2375)               \
  KIND(BossFlying01ThirdEncounter, 2385)                \
  KIND(BossScorpio01, 2400)                             \
  KIND(BossScorpio03, 2600)                             \
  KIND(BossScorpio04, 2700)                             \
  KIND(BossSnake01, 2800)                               \
  KIND(BossSpider01, 2900)                              \
  KIND(DEPRECATED_BossSpider01TutorialEncounter, 2950)  \
  KIND(BossSpider01FirstEncounter, 3000)                \
  KIND(BossSpider01SecondEncounter, 3100)               \
  KIND(BossWitch01_Easy, 4000)                          \
  KIND(BossWitch01_Medium, 4100)                        \
  KIND(BossWitch01_Hard, 4200)                          \
  KIND(BossWitch01_Campaign_Hard, 4300)                 \
  KIND(WeaponFistBlast, 10000)                          \
  KIND(WeaponGas, 10100)                                \
  KIND(WeaponKaboomBlast, 10200)                        \
  KIND(WeaponKitchenKnife01, 10300)                     \
  KIND(WeaponKitchenKnife02, 10400)                     \
  KIND(WeaponKitchenKnife03, 10500)                     \
  KIND(WeaponSpear01, 10600)                            \
  KIND(WeaponSpear02, 10700)                            \
  KIND(WeaponSpike01, 10800)                            \
  KIND(WeaponSpike01Barrier, 10835)                     \
  KIND(DELETED_WeaponSpike01TutorialEdge, 10840)        \
  KIND(DELETED_WeaponSpike01TutorialBig, 10845)         \
  KIND(WeaponSpikeBall01, 10900)                        \
  KIND(WeaponWormStrike01, 11000)                       \
  KIND(WeaponWormStrike01PickupTruck, 11100)            \
  KIND(WeaponWormStrike01BigSelfDestruct, 11500)        \
  KIND(ExternalWeaponBarrel2, 100000)                   \
  KIND(ExternalWeaponBarrel3, 100100)                   \
  KIND(ExternalWeaponBarrel7, 100200)                   \
  KIND(ExternalWeaponRollingBarrel, 100250)             \
  KIND(ExternalWeaponHighwaySpike, 100300)              \
  KIND(ExternalWeaponHighwaySpikeNoCollider, 100400)
// clang-format on

#define KIND(name, number) name = number,
// Each row becomes an enumerator with its number written out: KIND(Alien01, 200) turns into
// "Alien01 = 200,", and the comma after the last one is allowed. Since no number follows from a
// row's position, rows can be inserted or moved without changing the others. The compiler accepts
// the same number twice, but the two kinds would then be equal, also as keys of sets and maps. The
// numbers have gaps, such as from 200 to 290, so they don't serve as array indices or for counting
// through the kinds. NONE is 0, which makes it the value of an EnemyAssetType initialised with {}.
enum class EnemyAssetType { ENEMY_KINDS(KIND) };
#undef KIND
// Lets engine::Enum give the name of a kind, as the loader does with nameOf() in its messages. The
// text is the enumerator itself, so renaming a row changes it too: Alien01 is entered as
// "Alien01".
void describe(engine::Enum<EnemyAssetType>& names);

}  // namespace KTV
