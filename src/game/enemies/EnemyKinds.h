#pragma once

// Every kind of enemy and of enemy weapon, with its number. Those that waves call stand in one of four families and
// have a second number there. Statistics and balancing tools know the numbers: they never change.
// clang-format off
#define ENEMY_KINDS(OTHER, TINY, ZOMBIE, SPECIAL, BOSS)         \
  OTHER(NONE, 0)                                              \
  OTHER(Target01Ground, 100)                                  \
  OTHER(Target01Ceiling, 150)                                 \
  OTHER(Alien01, 200)                                         \
  TINY(Flying01FirstEncounter, 290, 90)                       \
  TINY(Flying01, 300, 100)                                    \
  OTHER(Flying01Shell, 350)                                   \
  TINY(Flying02, 400, 200)                                    \
  OTHER(Flying02Shell, 450)                                   \
  TINY(Flying03, 500, 300)                                    \
  TINY(Flying03Follow01, 520, 320)                            \
  TINY(Flying03Follow02, 530, 330)                            \
  TINY(Flying03Follow03, 540, 340)                            \
  OTHER(Flying03Shell, 550)                                   \
  TINY(Scorpio01, 575, 350)                                   \
  TINY(Snake01Ground, 600, 400)                               \
  TINY(Snake01Ceiling, 640, 440)                              \
  TINY(Spider01FirstEncounter, 690, 490)                      \
  TINY(Spider01Walking, 700, 500)                             \
  TINY(Spider01Jumping, 730, 600)                             \
  TINY(Spider01Ceiling, 760, 700)                             \
  TINY(Spider02, 800, 800)                                    \
  OTHER(Spider02Shell, 850)                                   \
  TINY(Woodlouse01, 900, 900)                                 \
  TINY(Woodlouse01FallFromSky, 950, 950)                      \
  TINY(Worm01Ground, 1000, 1000)                              \
  TINY(Worm01Ceiling, 1050, 1100)                             \
  ZOMBIE(ZombieFemaleThrow01, 1100, 100)                      \
  ZOMBIE(ZombieFemaleWeapon01, 1200, 200)                     \
  ZOMBIE(ZombieMale01FirstEncounter, 1294, 290)               \
  ZOMBIE(ZombieMale01Walking, 1300, 300)                      \
  ZOMBIE(ZombieMale01CrawlFirstEncounter, 1344, 390)          \
  ZOMBIE(ZombieMale01Crawling, 1350, 400)                     \
  ZOMBIE(ZombieMale02, 1400, 500)                             \
  ZOMBIE(ZombieMaleWeapon01, 1500, 600)                       \
  SPECIAL(ZombieSpecialFast01, 1600, 100)                     \
  SPECIAL(ZombieSpecialFast02, 1700, 200)                     \
  SPECIAL(ZombieSpecialFat01, 1800, 300)                      \
  SPECIAL(ZombieSpecialFat01FirstBackground, 1825, 325)       \
  SPECIAL(ZombieSpecialFat01FirstEncounter, 1850, 350)        \
  SPECIAL(ZombieSpecialFat02, 1860, 360)                      \
  SPECIAL(ZombieSpecialFat02FirstBackground, 1870, 370)       \
  SPECIAL(ZombieSpecialFat02FirstEncounter, 1880, 380)        \
  SPECIAL(ZombieSpecialKaboom01, 1900, 400)                   \
  BOSS(ZombieSpecialMega01, 2000, 1000)                       \
  SPECIAL(ZombieSpecialTall01, 2100, 600)                     \
  SPECIAL(ZombieSpecialTall02, 2200, 700)                     \
  SPECIAL(ZombieSpecialTall03, 2250, 800)                     \
  BOSS(BossFlying01, 2300, 100)                               \
  BOSS(BossFlying01FirstEncounter, 2350, 150)                 \
  BOSS(BossFlying01SecondEncounter, 2375, 175)                \
  BOSS(BossFlying01ThirdEncounter, 2385, 185)                 \
  BOSS(BossScorpio01, 2400, 200)                              \
  BOSS(BossScorpio03, 2600, 400)                              \
  BOSS(BossScorpio04, 2700, 500)                              \
  BOSS(BossSnake01, 2800, 600)                                \
  BOSS(BossSpider01, 2900, 700)                               \
  BOSS(DEPRECATED_BossSpider01TutorialEncounter, 2950, 750)   \
  BOSS(BossSpider01FirstEncounter, 3000, 800)                 \
  BOSS(BossSpider01SecondEncounter, 3100, 900)                \
  BOSS(BossWitch01_Easy, 4000, 1100)                          \
  BOSS(BossWitch01_Medium, 4100, 1200)                        \
  BOSS(BossWitch01_Hard, 4200, 1300)                          \
  BOSS(BossWitch01_Campaign_Hard, 4300, 1400)                 \
  OTHER(WeaponFistBlast, 10000)                               \
  OTHER(WeaponGas, 10100)                                     \
  OTHER(WeaponKaboomBlast, 10200)                             \
  OTHER(WeaponKitchenKnife01, 10300)                          \
  OTHER(WeaponKitchenKnife02, 10400)                          \
  OTHER(WeaponKitchenKnife03, 10500)                          \
  OTHER(WeaponSpear01, 10600)                                 \
  OTHER(WeaponSpear02, 10700)                                 \
  OTHER(WeaponSpike01, 10800)                                 \
  OTHER(WeaponSpike01Barrier, 10835)                          \
  OTHER(DELETED_WeaponSpike01TutorialEdge, 10840)             \
  OTHER(DELETED_WeaponSpike01TutorialBig, 10845)              \
  OTHER(WeaponSpikeBall01, 10900)                             \
  OTHER(WeaponWormStrike01, 11000)                            \
  OTHER(WeaponWormStrike01PickupTruck, 11100)                 \
  OTHER(WeaponWormStrike01BigSelfDestruct, 11500)             \
  OTHER(ExternalWeaponBarrel2, 100000)                        \
  OTHER(ExternalWeaponBarrel3, 100100)                        \
  OTHER(ExternalWeaponBarrel7, 100200)                        \
  OTHER(ExternalWeaponRollingBarrel, 100250)                  \
  OTHER(ExternalWeaponHighwaySpike, 100300)                   \
  OTHER(ExternalWeaponHighwaySpikeNoCollider, 100400)
// clang-format on
