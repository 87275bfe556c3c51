#include "GCore/core/LevelCompletedMapReward.h"

#include "GCore/economy/SlotsMasterInternal.h"

namespace kvlib {

std::shared_ptr<Chest> LevelCompletedMapReward::getChest() {
  if (chestResult) {
    throw std::runtime_error("Chest already opened! Use LevelCompletedMapReward.getChestOpenResult()");
  }
  return slotsMaster->getChestAtSlot(chestSlot, {.chest = chestData});
}

}  // namespace kvlib
