#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// The player's chests, as the game layer sees them.
class SlotsMaster {
 public:
  using Slot = ChestSlot;
  static constexpr const char* N_COMMON_PARAM = "c_common";
  static constexpr const char* N_RARE_PARAM = "c_rare";
  static constexpr const char* N_EPIC_PARAM = "c_epic";
  static constexpr const char* N_LEGENDARY_PARAM = "c_legendary";

  virtual ~SlotsMaster() = default;
  virtual std::shared_ptr<Chest> moveChestOnSlot(Slot s, Chest& c) = 0;
  virtual std::shared_ptr<Chest> getChestAtSlot(Slot s) = 0;  // a new view each time; none when the slot is empty
  virtual bool hasChestAtSlot(Slot s) = 0;
  virtual bool isSlotLocked(Slot s) = 0;
  virtual int getSlotUnlockPriceInCrystals(Slot s) = 0;
  virtual std::shared_ptr<QuickPurchase> purchaseSlot(Slot s) = 0;
};

}  // namespace kvlib
