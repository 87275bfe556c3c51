/*
 * Connects four fixed booster ids with their tiles and passes requests on to them.
 * InitializeBoostersInfo() gives the tiles their cards from the inventory, and the unlock
 * animation later finds its tile through those cards. Availability is asked of the inventory
 * directly and needs no tile.
 */
#include "ui/chests_cards/cards/BoostersComponent.h"

#include <algorithm>
#include <array>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/core/Type.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"

namespace KTV {

// The order has to match the tiles in InitializeBoostersInfo(), which pairs both by index: IDS[2],
// the drone, goes to boosterDroneTile_.
constexpr std::array IDS{kvlib::Inventory::BOOSTER_SPEED, kvlib::Inventory::BOOSTER_VEST,
                         kvlib::Inventory::BOOSTER_DRONE, kvlib::Inventory::BOOSTER_TURRET};

void describe(engine::Type<BoostersComponent>& type) {
  using T = BoostersComponent;
  type.field("boosterSpeedTile", &T::boosterSpeedTile_).required();
  type.field("boosterVestTile", &T::boosterVestTile_).required();
  type.field("boosterDroneTile", &T::boosterDroneTile_).required();
  type.field("boosterTurretTile", &T::boosterTurretTile_).required();
}
static engine::Registered<BoostersComponent> registered;

void BoostersComponent::InitializeBoostersInfo() {
  const std::array tiles{boosterSpeedTile_, boosterVestTile_, boosterDroneTile_, boosterTurretTile_};
  for (size_t i = 0; i < tiles.size(); ++i) {
    tiles[i]->Initialize(*kvlib::GCore::get().getInventory().getCardById(IDS[i]), false, 0);
  }
}

void BoostersComponent::UpdateBoostersInfoAnimated() {
  for (BoosterAccessTile* tile : {boosterDroneTile_, boosterTurretTile_, boosterSpeedTile_, boosterVestTile_}) {
    tile->UpdateBoosterLayoutAnimated();
  }
}

void BoostersComponent::AnimateSingleBoosterUnlock(const kvlib::ICard& card) {
  for (BoosterAccessTile* tile : {boosterSpeedTile_, boosterVestTile_, boosterDroneTile_, boosterTurretTile_}) {
    // Compares ids, not addresses, and skips a tile that has no card yet; a card that no tile
    // holds changes nothing.
    if (tile->CardInfo && tile->CardInfo->getId() == card.getId()) tile->AnimateBoosterUnlock();
  }
}

bool BoostersComponent::IsAnyBoosterAvailable() {
  return std::any_of(IDS.begin(), IDS.end(),
                     [](const char* id) { return kvlib::GCore::get().getInventory().getCardById(id)->isAvailable(); });
}

}  // namespace KTV
