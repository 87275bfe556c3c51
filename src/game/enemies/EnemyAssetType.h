#pragma once

#include "engine/core/Content.h"

namespace KTV {

// Every kind of enemy and of enemy weapon. Content and statistics know the numbers.
enum class EnemyAssetType {
  NONE = 0, Target01Ground = 100, Target01Ceiling = 150, Alien01 = 200, Flying01FirstEncounter = 290, Flying01 = 300,
  Flying01Shell = 350, Flying02 = 400, Flying02Shell = 450, Flying03 = 500, Flying03Follow01 = 520,
  Flying03Follow02 = 530, Flying03Follow03 = 540, Flying03Shell = 550, Scorpio01 = 575, Snake01Ground = 600,
  Snake01Ceiling = 640, Spider01FirstEncounter = 690, Spider01Walking = 700, Spider01Jumping = 730,
  Spider01Ceiling = 760, Spider02 = 800, Spider02Shell = 850, Woodlouse01 = 900, Woodlouse01FallFromSky = 950,
  Worm01Ground = 1000, Worm01Ceiling = 1050, ZombieFemaleThrow01 = 1100, ZombieFemaleWeapon01 = 1200,
  ZombieMale01FirstEncounter = 1294, ZombieMale01Walking = 1300, ZombieMale01CrawlFirstEncounter = 1344,
  ZombieMale01Crawling = 1350, ZombieMale02 = 1400, ZombieMaleWeapon01 = 1500, ZombieSpecialFast01 = 1600,
  ZombieSpecialFast02 = 1700, ZombieSpecialFat01 = 1800, ZombieSpecialFat01FirstBackground = 1825,
  ZombieSpecialFat01FirstEncounter = 1850, ZombieSpecialFat02 = 1860, ZombieSpecialFat02FirstBackground = 1870,
  ZombieSpecialFat02FirstEncounter = 1880, ZombieSpecialKaboom01 = 1900, ZombieSpecialMega01 = 2000,
  ZombieSpecialTall01 = 2100, ZombieSpecialTall02 = 2200, ZombieSpecialTall03 = 2250, BossFlying01 = 2300,
  BossFlying01FirstEncounter = 2350, BossFlying01SecondEncounter = 2375, BossFlying01ThirdEncounter = 2385,
  BossScorpio01 = 2400, BossScorpio03 = 2600, BossScorpio04 = 2700, BossSnake01 = 2800, BossSpider01 = 2900,
  DEPRECATED_BossSpider01TutorialEncounter = 2950, BossSpider01FirstEncounter = 3000,
  BossSpider01SecondEncounter = 3100, BossWitch01_Easy = 4000, BossWitch01_Medium = 4100, BossWitch01_Hard = 4200,
  BossWitch01_Campaign_Hard = 4300, WeaponFistBlast = 10000, WeaponGas = 10100, WeaponKaboomBlast = 10200,
  WeaponKitchenKnife01 = 10300, WeaponKitchenKnife02 = 10400, WeaponKitchenKnife03 = 10500, WeaponSpear01 = 10600,
  WeaponSpear02 = 10700, WeaponSpike01 = 10800, WeaponSpike01Barrier = 10835,
  DELETED_WeaponSpike01TutorialEdge = 10840, DELETED_WeaponSpike01TutorialBig = 10845, WeaponSpikeBall01 = 10900,
  WeaponWormStrike01 = 11000, WeaponWormStrike01PickupTruck = 11100, WeaponWormStrike01BigSelfDestruct = 11500,
  ExternalWeaponBarrel2 = 100000, ExternalWeaponBarrel3 = 100100, ExternalWeaponBarrel7 = 100200,
  ExternalWeaponRollingBarrel = 100250, ExternalWeaponHighwaySpike = 100300,
  ExternalWeaponHighwaySpikeNoCollider = 100400,
};
void describe(engine::Enum<EnemyAssetType>& names);

}  // namespace KTV
