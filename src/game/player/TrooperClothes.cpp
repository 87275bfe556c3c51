/*
 * Puts the current trooper's skin in place of other trooper skins on a figure, ahead of the
 * remaining skins, whose order is kept.
 */
#include "game/player/TrooperClothes.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/Troopers.h"
#include "engine/skeleton/Skeleton.h"

namespace KTV {

void WearTrooperClothes(engine::Skeleton& figure) {
  std::vector<std::string> worn = figure.skins();
  std::erase_if(worn, kvlib::Troopers::isTrooper);
  const std::string trooper = kvlib::GCore::get().getTroopers().getCurrentTrooper();
  const std::vector<engine::Rig::Skin>& skins = figure.rig().skins();
  const auto isHis = [&](const engine::Rig::Skin& skin) { return skin.name == trooper; };
  if (std::any_of(skins.begin(), skins.end(), isHis)) worn.insert(worn.begin(), trooper);
  // The skins are set only if the list really differs.
  if (worn != figure.skins()) figure.setSkins(std::move(worn));
}

}  // namespace KTV
