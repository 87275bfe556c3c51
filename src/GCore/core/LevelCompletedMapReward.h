#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// A reward shown on the world map after a level.
class LevelCompletedMapReward {
 public:
  enum class RewardType { Chest = 0, Gold = 1, Crystals = 2, Booster = 3 };
  // Describes a chest that the slots make on demand: for the map, the store and offers.
  struct MapRewardChestData {
    Rarity rarity = Rarity::Common;
    int tier = 0;
  };

  // What the first win of a campaign level is sure to bring, beside what all of them do; none: nothing special. It only
  // tells: the level itself gives it.
  static std::shared_ptr<LevelCompletedMapReward> ofFirstWin(LevelBinderInterface& level);

  std::shared_ptr<Chest> getChest();  // fails once it was opened
  std::shared_ptr<ChestOpenResult> getChestOpenResult() const { return chestResult; }

  RewardType rewardType = RewardType::Chest;
  int count = 0;
  ICard* booster = nullptr;
  SlotsMasterInternal* slotsMaster = nullptr;
  ChestSlot chestSlot = ChestSlot::MapSlot1;
  MapRewardChestData chestData;
  std::shared_ptr<ChestOpenResult> chestResult;
  LevelBinderInterface* level = nullptr;
};

}  // namespace kvlib
