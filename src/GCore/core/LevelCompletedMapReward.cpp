/*
 * Decides what special reward a level's first win shows on the map, a booster card or a chest
 * above Common, and later hands out that chest from the slots.
 */
#include "GCore/core/LevelCompletedMapReward.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinderInterface.h"
#include "GCore/economy/PuppetMaster.h"
#include "GCore/economy/SlotsMasterInternal.h"

namespace kvlib {

std::shared_ptr<LevelCompletedMapReward> LevelCompletedMapReward::ofFirstWin(LevelBinderInterface& level) {
  GCore& core = GCore::get();
  const std::optional<Rarity> rarity = core.getPuppetMaster().getSureRarity(level, true);
  if (!rarity) return nullptr;
  auto reward = std::make_shared<LevelCompletedMapReward>();
  reward->level = &level;
  // With a constant of 10, the level of total index 9 gets the booster card instead of a chest.
  if (level.getTotalIndex() + 1 == Inventory::FIRST_LEVEL_WITH_BOOSTERS) {
    reward->rewardType = RewardType::Booster;
    reward->booster = core.getInventory().getCardById(Inventory::BOOSTER_SPEED);
    return reward->booster ? reward : nullptr;
  }
  reward->chestData = {core.getPuppetMaster().filterRarityForInventoryAvailability(*rarity), core.getCurrentGameTier()};
  // Checked after the filter, so a rarity that it turns into Common gives no reward either.
  if (reward->chestData.rarity == Rarity::Common) return nullptr;
  reward->slotsMaster = &core.getSlotsMasterInternal();
  return reward;
}

// Needs a chest reward: ofFirstWin() leaves slotsMaster null for a booster.
std::shared_ptr<Chest> LevelCompletedMapReward::getChest() {
  if (chestResult) {
    throw std::runtime_error("Chest already opened! Use LevelCompletedMapReward.getChestOpenResult()");
  }
  return slotsMaster->getChestAtSlot(chestSlot, {.chest = chestData});
}

}  // namespace kvlib
