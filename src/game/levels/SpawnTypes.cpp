#include "game/levels/SpawnTypes.h"

namespace KTV {

void describe(engine::Enum<SpawnSide>& names) {
  using T = SpawnSide;
  names.value("Random", T::Random);
  names.value("Cycle", T::Cycle);
  names.value("Right", T::Right);
  names.value("Left", T::Left);
  names.value("Long", T::Long);
  names.value("Short", T::Short);
  names.value("Same", T::Same);
}

void describe(engine::Enum<TinyType>& names) {
  using T = TinyType;
  names.value("Flying01FirstEncounter", T::Flying01FirstEncounter);
  names.value("Flying01", T::Flying01);
  names.value("Flying02", T::Flying02);
  names.value("Flying03", T::Flying03);
  names.value("Flying03Follow01", T::Flying03Follow01);
  names.value("Flying03Follow02", T::Flying03Follow02);
  names.value("Flying03Follow03", T::Flying03Follow03);
  names.value("Scorpio01", T::Scorpio01);
  names.value("Snake01Ground", T::Snake01Ground);
  names.value("Snake01Ceiling", T::Snake01Ceiling);
  names.value("Spider01FirstEncounter", T::Spider01FirstEncounter);
  names.value("Spider01Walking", T::Spider01Walking);
  names.value("Spider01Jumping", T::Spider01Jumping);
  names.value("Spider01Ceiling", T::Spider01Ceiling);
  names.value("Spider02", T::Spider02);
  names.value("Woodlouse01", T::Woodlouse01);
  names.value("Woodlouse01FallFromSky", T::Woodlouse01FallFromSky);
  names.value("Worm01Ground", T::Worm01Ground);
  names.value("Worm01Ceiling", T::Worm01Ceiling);
}

void describe(engine::Enum<ZombieType>& names) {
  using T = ZombieType;
  names.value("ZombieFemaleThrow01", T::ZombieFemaleThrow01);
  names.value("ZombieFemaleWeapon01", T::ZombieFemaleWeapon01);
  names.value("ZombieMale01FirstEncounter", T::ZombieMale01FirstEncounter);
  names.value("ZombieMale01Walking", T::ZombieMale01Walking);
  names.value("ZombieMale01CrawlingFirstEncounter", T::ZombieMale01CrawlingFirstEncounter);
  names.value("ZombieMale01Crawling", T::ZombieMale01Crawling);
  names.value("ZombieMale02", T::ZombieMale02);
  names.value("ZombieMaleWeapon01", T::ZombieMaleWeapon01);
}

void describe(engine::Enum<SpecialZombieType>& names) {
  using T = SpecialZombieType;
  names.value("ZombieSpecialFast01", T::ZombieSpecialFast01);
  names.value("ZombieSpecialFast02", T::ZombieSpecialFast02);
  names.value("ZombieSpecialFat01", T::ZombieSpecialFat01);
  names.value("ZombieSpecialFat01FirstBackground", T::ZombieSpecialFat01FirstBackground);
  names.value("ZombieSpecialFat01FirstEncounter", T::ZombieSpecialFat01FirstEncounter);
  names.value("ZombieSpecialFat02", T::ZombieSpecialFat02);
  names.value("ZombieSpecialFat02FirstBackground", T::ZombieSpecialFat02FirstBackground);
  names.value("ZombieSpecialFat02FirstEncounter", T::ZombieSpecialFat02FirstEncounter);
  names.value("ZombieSpecialKaboom01", T::ZombieSpecialKaboom01);
  names.value("ZombieSpecialTall01", T::ZombieSpecialTall01);
  names.value("ZombieSpecialTall02", T::ZombieSpecialTall02);
  names.value("ZombieSpecialTall03", T::ZombieSpecialTall03);
}

void describe(engine::Enum<BossType>& names) {
  using T = BossType;
  names.value("BossFlying01", T::BossFlying01);
  names.value("BossFlying01FirstEncounter", T::BossFlying01FirstEncounter);
  names.value("BossFlying01SecondEncounter", T::BossFlying01SecondEncounter);
  names.value("BossFlying01ThirdEncounter", T::BossFlying01ThirdEncounter);
  names.value("BossScorpio01", T::BossScorpio01);
  names.value("BossScorpio03", T::BossScorpio03);
  names.value("BossScorpio04", T::BossScorpio04);
  names.value("BossSnake01", T::BossSnake01);
  names.value("BossSpider01", T::BossSpider01);
  names.value("DEPRECATED_BossSpider01TutorialEncounter", T::DEPRECATED_BossSpider01TutorialEncounter);
  names.value("BossSpider01FirstEncounter", T::BossSpider01FirstEncounter);
  names.value("BossSpider01SecondEncounter", T::BossSpider01SecondEncounter);
  names.value("ZombieSpecialMega01", T::ZombieSpecialMega01);
  names.value("BossWitch01_Easy", T::BossWitch01_Easy);
  names.value("BossWitch01_Medium", T::BossWitch01_Medium);
  names.value("BossWitch01_Hard", T::BossWitch01_Hard);
  names.value("BossWitch01_Hard_Campaign", T::BossWitch01_Hard_Campaign);
}

}  // namespace KTV
