#include "game/levels/CoreEnums.h"

namespace kvlib {

void describe(engine::Enum<LevelType>& names) {
  using T = LevelType;
  names.value("Normal", T::Normal).value("Boss", T::Boss).value("Challenge", T::Challenge).value("Arena", T::Arena);
  names.value("TryWeapon", T::TryWeapon).value("TryTrooper", T::TryTrooper);
  names.value("Endless", T::Endless).value("Defense", T::Defense);
}

void describe(engine::Enum<CampaignDifficulty>& names) {
  using T = CampaignDifficulty;
  names.value("Normal", T::Normal).value("Hard", T::Hard).value("Insane", T::Insane);
}

void describe(engine::Enum<Rarity>& names) {
  using T = Rarity;
  names.value("Common", T::Common).value("Rare", T::Rare).value("Epic", T::Epic);
  names.value("Legendary", T::Legendary).value("Heroic", T::Heroic);
}

void describe(engine::Enum<RejimManager::RejimiType>& names) {
  using T = RejimManager::RejimiType;
  names.value("Campaign", T::Campaign).value("EnemyTerritories", T::EnemyTerritories);
  names.value("DefendYourHome", T::DefendYourHome);
}

}  // namespace kvlib
