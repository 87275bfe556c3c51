#include "ui/chests_cards/chests/UINotificationManager.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/Daily.h"
#include "GCore/economy/SlotsMaster.h"
#include "GCore/economy/StoreManager.h"
#include "engine/core/Type.h"

namespace KTV {

using kvlib::ChestSlot;
using kvlib::GCore;

static engine::Registered<UINotificationManager> registered;

bool UINotificationManager::ICardHasNotification(kvlib::ObjectType objectType) const {
  return GCore::get().getInventory().hasUpgradeableCardsOfType(objectType);
}

bool UINotificationManager::StoreHasNotification() const {
  return GCore::get().getStoreManager().hasStoreNotification();
}

bool UINotificationManager::DailyHasNotification() const {
  kvlib::Daily* daily = GCore::get().getDailyReward();
  return daily && daily->hasClaimableReward();
}

bool UINotificationManager::ChestHasNotification() const {
  return ChestIsReadyAtSlot(ChestSlot::Slot1) || ChestIsReadyAtSlot(ChestSlot::Slot2) ||
         ChestIsReadyAtSlot(ChestSlot::Slot3) || IsStarChestReady();
}

bool UINotificationManager::ChestIsReadyAtSlot(ChestSlot slot) {
  const std::shared_ptr<kvlib::Chest> chest = GCore::get().getSlotsMaster().getChestAtSlot(slot);
  return chest && chest->hasStartedTimer() && chest->getTimeLeft() <= 0;
}

bool UINotificationManager::IsStarChestReady() {
  const std::shared_ptr<kvlib::Chest> chest = GCore::get().getSlotsMaster().getChestAtSlot(ChestSlot::Star);
  return chest && chest->canOpenStarChest();
}

}  // namespace KTV
