#include <algorithm>
#include <charconv>
#include <string_view>
#include <tuple>

#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Log.h"

// What becomes of the chests of two copies of a save that were both played on.
namespace kvlib {

using Slot = SlotsMaster::Slot;

namespace {

constexpr std::string_view RECORD_PREFIX = "s_";

// The slot of a record's key; 0 when the key names none.
int slotNumberOf(std::string_view key) {
  int number = 0;
  const char* end = key.data() + key.size();
  return std::from_chars(key.data() + RECORD_PREFIX.size(), end, number).ptr == end ? number : 0;
}

// Of two chests on the same slot, the one that runs stays, and of two running ones the better.
bool isWorthMore(Chest& other, Chest& own) {
  const auto worth = [](Chest& chest) { return std::pair(chest.getRarity(), chest.getTier()); };
  if (!other.hasStartedTimer()) return false;
  return !own.hasStartedTimer() || worth(other) > worth(own);
}

}  // namespace

void SlotsMasterInternal::merge(const Json& newData) {
  Json data = getData();
  mergeDeletedChests(newData.get(PREF_DELETED_CHESTS));  // first: what was opened there takes no chest's place here
  for (const Slot s : {Slot::Store1, Slot::Store2, Slot::Store3, Slot::Store4}) {
    const Text own = textIn(data.get(getKeyFromSlot(s)), Chest::PREF_ID);
    if (own && isDealClosed(*own)) removeChest(*own);
  }
  const std::string tempKey = getKeyFromSlot(Slot::Temp);
  for (const auto& [key, value, line] : newData.entries()) {
    if (key == tempKey) continue;
    if (key.starts_with(RECORD_PREFIX)) {
      mergeChest(key, value);
    } else if (key.starts_with(PREF_SLOT_PURCHASE)) {
      if (!boolIn(newData, key, true)) data.set(key, false);
    } else if (key == PREF_STAR_CHEST_TIER) {
      NativeComm::storage2::CloudStorage2::mergeBiggerInt(data, key, value);
    } else if (key != PREF_DELETED_CHESTS) {
      data.set(key, value);
    }
  }
  mergeChest(tempKey, newData.get(tempKey));  // last: the chest that waits there here may have moved on there
}

void SlotsMasterInternal::mergeDeletedChests(const Json& other) {
  std::vector<Json> all;
  for (const auto& each : getDeletedChestsList().entries()) all.push_back(each.value);
  const size_t before = all.size();
  for (const auto& [key, entry, line] : other.entries()) {
    const Text id = textIn(entry, "i");
    if (!id || isDeleted(*id)) continue;
    all.push_back(entry);
    removeChest(*id);
  }
  if (all.size() == before) return;
  std::ranges::stable_sort(all, {}, [](const Json& entry) { return intIn(entry, "t"); });
  Json merged = Json::list();
  for (size_t i = all.size() - std::min<size_t>(all.size(), MAX_OLD_CHESTS_LIST); i < all.size(); ++i) {
    merged.push(all[i]);
  }
  getData().set(PREF_DELETED_CHESTS, merged);
}

// The list of chests that are gone is short, and another device may come back after weeks. What is known for good is
// how a chest of the store was paid, which is one change, and what followed: its content, or its price that came back.
bool SlotsMasterInternal::isDealClosed(const std::string& id) {
  return NativeComm::storage2::CloudLogStorage2::getDealChanges(st_->getData(), id) > 1;
}

void SlotsMasterInternal::mergeChest(const std::string& key, const Json& other) {
  Chest chest(other), own(getData().get(key));
  if (!chest.isValid() || isDeleted(chest.getId()) || isDealClosed(chest.getId())) return;

  const Slot s = static_cast<Slot>(slotNumberOf(key));
  if (Slot::Store1 <= s && s <= Slot::Store4) return mergeStoreChest(key, chest, own);
  if (s < Slot::Temp || s > Slot::Slot4) return;  // all others are made when they are asked for

  for (const Slot each : {Slot::Temp, Slot::Slot1, Slot::Slot2, Slot::Slot3, Slot::Slot4}) {
    Chest twin(getData().get(getKeyFromSlot(each)));
    if (each == s || !twin.isValid() || !twin.isSame(chest)) continue;
    if (s == Slot::Temp || twin.hasStartedTimer()) return;  // here it is further
  }
  if (own.isValid() && !isWorthMore(chest, own)) return;
  removeChest(chest.getId());
  getData().set(key, other);
}

// All devices choose alike, in the end by the smaller id. So they sell the same chest, and who buys it on several of
// them pays once. Of two different ones that were bought only one can wait here: the price of the other comes back.
void SlotsMasterInternal::mergeStoreChest(const std::string& key, Chest& other, Chest& own) {
  const auto isBought = [](Chest& chest) { return chest.getData().has(Chest::PREF_STORE_CHEST_READY); };
  const bool isOtherKept = std::tuple(isBought(other), other.getTier(), own.getId()) >
                           std::tuple(isBought(own), own.getTier(), other.getId());
  if (isBought(other) && isBought(own) && !other.isSame(own)) {
    Chest& spare = isOtherKept ? own : other;
    base::guarded("paying back a chest", [&] {  // its record may be damaged
      const auto deal = inventory_.onlyOnce(spare.getId());
      const int price = Cifri::chestsGetPriceInCrystalsForChest(spare.getRarity(), spare.getTier());
      inventory_.addCrystals(price, false, false, true);
    });
    deleteChest(spare);
  }
  if (isOtherKept) getData().set(key, other.getData());
}

}  // namespace kvlib
