/*
 * Answers two yes-or-no questions about the four timed slots by asking the game's slot data at
 * each call, so nothing is stored here that could go stale.
 */
#include "ui/chests_cards/chests/row/UIChestDataManager.h"

#include <algorithm>

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"

namespace KTV {

using kvlib::ChestSlot;
constexpr ChestSlot TIMED_SLOTS[] = {ChestSlot::Slot1, ChestSlot::Slot2, ChestSlot::Slot3, ChestSlot::Slot4};

bool UIChestDataManager::CanAssignSlot() {
  kvlib::SlotsMaster& slots = kvlib::GCore::get().getSlotsMaster();
  return std::any_of(std::begin(TIMED_SLOTS), std::end(TIMED_SLOTS),
                     [&](ChestSlot slot) { return !slots.hasChestAtSlot(slot) && !slots.isSlotLocked(slot); });
}

bool UIChestDataManager::CanStartSlot() {
  kvlib::SlotsMaster& slots = kvlib::GCore::get().getSlotsMaster();
  return std::none_of(std::begin(TIMED_SLOTS), std::end(TIMED_SLOTS), [&](ChestSlot slot) {
    // A chest whose timer has run down to 0 doesn't block another start, nor does one that wasn't
    // started yet.
    const std::shared_ptr<kvlib::Chest> chest = slots.getChestAtSlot(slot);
    return chest && chest->hasStartedTimer() && chest->getTimeLeft() > 0;
  });
}

}  // namespace KTV
