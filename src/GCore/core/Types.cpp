#include "GCore/core/Types.h"

#include "NativeComm/storage2/Storage2.h"

namespace kvlib {

const char* nameOf(Rarity rarity) {
  constexpr const char* NAMES[] = {"Common", "Rare", "Epic", "Legendary", "Heroic"};
  return NAMES[static_cast<int>(rarity)];
}

const char* nameOf(ChestSlot slot) {
  constexpr const char* NAMES[] = {"",
                                   "Temp",
                                   "Slot1",
                                   "Slot2",
                                   "Slot3",
                                   "Slot4",
                                   "Star",
                                   "Store1",
                                   "Store2",
                                   "Store3",
                                   "Store4",
                                   "",
                                   "Daily2",
                                   "OfferStart",
                                   "OfferRarity",
                                   "OfferRarity2",
                                   "OfferRarity3",
                                   "MapSlot1",
                                   "MapSlot2",
                                   "XPSlot1",
                                   "XPSlot2",
                                   "XPSlot3",
                                   "XPSlot4",
                                   "XPSlot5",
                                   "XPSlot6",
                                   "XPSlot7",
                                   "XPSlot8",
                                   "XPSlot9",
                                   "XPSlot10",
                                   "XPSlot11",
                                   "XPSlot12",
                                   "EventSlot1",
                                   "EventSlot2",
                                   "EventSlot3",
                                   "EventSlot4",
                                   "EventSlot5",
                                   "EventSlot6",
                                   "EventSlot7",
                                   "EventSlot8",
                                   "EventSlot9",
                                   "EventSlot10",
                                   "EventSlot11",
                                   "EventSlot12",
                                   "OfferSlot1",
                                   "OfferSlot2",
                                   "OfferSlot3",
                                   "Medal"};
  static_assert(std::size(NAMES) == static_cast<size_t>(ChestSlot::Medal) + 1);
  return NAMES[static_cast<int>(slot)];
}

const char* nameOf(PurchaseCurrency currency) {
  constexpr const char* NAMES[] = {"Gold", "Crystals", "Ad", "Tokens", "Money"};
  return NAMES[static_cast<int>(currency)];
}

const char* nameOf(TimelineType type) { return type == TimelineType::XP ? "XP" : "Medals"; }

Json objectUnder(Json& document, std::string_view key) {
  Json found = document.get(key);
  if (!found.isObject()) document.set(key, found = Json::object());
  return found;
}

Json objectUnder(NativeComm::storage2::Storage2& storage, std::string_view key) {
  Json found = storage.get(key);
  if (!found.isObject()) storage.set(key, found = Json::object());
  return found;
}

}  // namespace kvlib
