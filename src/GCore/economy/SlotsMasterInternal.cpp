#include "GCore/economy/SlotsMasterInternal.h"

#include <algorithm>
#include <stdexcept>

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/core/WorldBinder.h"
#include "GCore/economy/PuppetMaster.h"
#include "GCore/economy/QuickPurchase.h"
#include "NativeComm/storage2/CloudStorage2.h"
#include "base/Crypto.h"

// Which chest is where.
namespace kvlib {

using Slot = SlotsMaster::Slot;

namespace {

constexpr int STARS_OF_A_LEVEL = 3;
constexpr Slot PLAYER_SLOTS[] = {Slot::Slot1, Slot::Slot2, Slot::Slot3, Slot::Slot4};

// A damaged record must not leave a chest that never opens, or one that opens again and again.
void mend(Slot s, Json chest) {
  if (textIn(chest, Chest::PREF_ID).value_or("").empty()) {
    chest.set(Chest::PREF_ID, base::newUuid());
    chest.remove(Chest::PREF_START_TIME);  // the game server only knew the old one
  }
  if (s < Slot::Temp || s > Slot::Slot4) return;  // all others have kinds and tiers of their own
  if (const int tier = intIn(chest, Chest::PREF_TIER); tier < 1 || tier > 4) chest.set(Chest::PREF_TIER, 1);
  if (rarityOf(chest.get(Chest::PREF_RARITY)) > Rarity::Legendary) chest.set(Chest::PREF_RARITY, 0);
}

}  // namespace

SlotsMasterInternal::SlotsMasterInternal(bool isEditorContext, GCore& core, NativeComm::storage2::CloudStorage2* st,
                                         Tallyforge& tallyforge, InventoryInternal& inventory,
                                         Action<std::string> onNotifScheduledCB)
    : isEditorContext_(isEditorContext),
      core_(core),
      st_(st),
      editorData_(Json::object()),
      tallyforge_(tallyforge),
      inventory_(inventory),
      onNotifScheduledCB_(std::move(onNotifScheduledCB)) {}

SlotsMasterInternal::~SlotsMasterInternal() = default;

Json SlotsMasterInternal::getData() { return isEditorContext_ ? editorData_ : objectUnder(*st_, PREF_SLOTS); }
void SlotsMasterInternal::commit() {
  if (canCommit()) st_->commit();
}

void SlotsMasterInternal::openInDeal(const Action<>& openChests) {
  struct Deal {
    bool& isOn;
    bool before = std::exchange(isOn, true);
    ~Deal() { isOn = before; }  // also when a chest fails
  } deal{isInDeal_};
  openChests();
}

std::string SlotsMasterInternal::getKeyFromSlot(Slot s) { return "s_" + std::to_string(static_cast<int>(s)); }
bool SlotsMasterInternal::isStoreOfferSlot(Slot s) {
  return (Slot::OfferStart <= s && s <= Slot::OfferRarity3) || (Slot::OfferSlot1 <= s && s <= Slot::OfferSlot3);
}
bool SlotsMasterInternal::isXPSlot(Slot s) { return Slot::XPSlot1 <= s && s <= Slot::XPSlot12; }
bool SlotsMasterInternal::isMedalsSlot(Slot s) { return Slot::EventSlot1 <= s && s <= Slot::EventSlot12; }

int SlotsMasterInternal::getTotalStars() { return inventory_.getTotalStars(); }
int SlotsMasterInternal::getMostStars() {
  size_t levels = 0;
  for (const auto& world : core_.getWorlds()) levels += world->isCampaignWorld() ? world->getLevels().size() : 0;
  return static_cast<int>(levels) * STARS_OF_A_LEVEL;
}
bool SlotsMasterInternal::isRarityAvailable(Rarity rarity) { return inventory_.isRarityAvailable(rarity); }
std::vector<ChestDistribution> SlotsMasterInternal::getChestDistributions(Chest& c) {
  return puppetMaster_->getChestDistributions(c);
}

// --- the chest of a slot ---

std::shared_ptr<Chest> SlotsMasterInternal::getChestAtSlot(Slot s, const ChestDescription& userData) {
  if (const auto& shown = shownTutorialChest()) return s == Slot::Slot1 ? shown : nullptr;
  if (!hasChestAtSlot(s, userData)) return nullptr;
  if (s == Slot::Medal) return std::make_shared<Chest>(s, core_.getFBManager());
  return std::make_shared<Chest>(*this, s, userData);
}

bool SlotsMasterInternal::hasChestAtSlot(Slot s, const ChestDescription& userData) {
  if (shownTutorialChest()) return s == Slot::Slot1;
  if (s == Slot::Medal) return core_.getFBManager().hasMedalsData();
  return !getSlotData(s, userData).isNull();
}

std::shared_ptr<Chest> SlotsMasterInternal::storedChest(Slot s) {
  return getData().get(getKeyFromSlot(s)).isObject() ? std::make_shared<Chest>(*this, s) : nullptr;
}

Json SlotsMasterInternal::getSlotData(Slot s, const ChestDescription& userData) {
  const Json found = getData().get(getKeyFromSlot(s));
  const Json stored = found.isObject() ? found : Json();  // anything else is damaged
  if (!stored.isNull()) mend(s, stored);
  if (s == Slot::Star) return getStarChestData(stored);
  if ((Slot::Store1 <= s && s <= Slot::Store4) || isStoreOfferSlot(s) || s == Slot::MapSlot1 || s == Slot::MapSlot2) {
    return getStoreChestData(s, stored, userData);
  }
  if (!stored.isNull()) return stored;

  Json made;
  if (s == Slot::Daily2) {
    made = store(s, puppetMaster_->createDailyChestData(userData.previousRarity));
  } else if (isXPSlot(s)) {
    made = store(s, puppetMaster_->createXPChestData(getXPChestLevelFromSlot(s)));
  } else if (isMedalsSlot(s)) {
    made = store(s, puppetMaster_->createEventChestData(getEventChestLevelFromSlot(s)));
  } else {
    return nullptr;
  }
  commit();
  return made;
}

Json SlotsMasterInternal::getStarChestData(const Json& stored) {
  const int opened = getOpenedStarChestTier();
  if (intIn(stored, Chest::PREF_TIER) > opened) return stored;
  if (opened >= MAX_STAR_CHEST_TIER) {
    if (!stored.isNull()) getData().set(getKeyFromSlot(Slot::Star), nullptr);
    return nullptr;
  }
  const Json made = store(Slot::Star, puppetMaster_->createStarChestData(opened + 1));
  commit();
  return made;
}

Json SlotsMasterInternal::getStoreChestData(Slot s, const Json& stored, const ChestDescription& userData) {
  if (!userData.chest) throw std::runtime_error(std::string("No description of the chest at slot: ") + nameOf(s));
  const auto [rarity, tier] = *userData.chest;
  Chest chest(stored);
  // A chest that was paid for waits until it is opened, also when the player's tier has risen since.
  if (chest.isValid() &&
      ((chest.getRarity() == rarity && chest.getTier() == tier) || stored.has(Chest::PREF_STORE_CHEST_READY))) {
    return stored;
  }
  if (isStoreOfferSlot(s)) return store(s, puppetMaster_->createOfferStartChestData(rarity, tier));
  const bool isOnMap = s == Slot::MapSlot1 || s == Slot::MapSlot2;
  const Json made = store(
      s, isOnMap ? puppetMaster_->createMapChestData(rarity, tier) : puppetMaster_->createStoreChestData(rarity, tier));
  commit();
  return made;
}

Json SlotsMasterInternal::store(Slot s, const Chest::Contents& contents) {
  const Json made = Chest::createChestData(contents, false, false);
  getData().set(getKeyFromSlot(s), made);
  return made;
}

bool SlotsMasterInternal::isChestOnSlot(Slot s, Chest& c) {
  const auto chest = getChestAtSlot(s);
  return chest && chest->isSame(c);
}

bool SlotsMasterInternal::checkAllSlotsHaveChests() {
  return std::ranges::all_of(PLAYER_SLOTS, [this](Slot s) { return isSlotLocked(s) || hasChestAtSlot(s, {}); });
}

// --- from a level to the player's slots ---

std::shared_ptr<Chest> SlotsMasterInternal::createChestAtTempSlot(const Chest::Contents& contents,
                                                                  bool firstLevelTutorial, bool isFirstChestFromLevel) {
  settleTutorialChest();
  Chest::Contents withoutCrystals = contents;
  withoutCrystals.crystals = 0;
  getData().set(getKeyFromSlot(Slot::Temp),
                Chest::createChestData(withoutCrystals, firstLevelTutorial, isFirstChestFromLevel));
  auto chest = std::make_shared<Chest>(*this, Slot::Temp);
  tallyforge_.addEvent(ProgressEventType::CreateChest, static_cast<int>(contents.rarity), contents.tier, {},
                       chest->getId());
  return chest;
}

// None once its record is gone: it was opened, or the save of another player came.
const std::shared_ptr<Chest>& SlotsMasterInternal::shownTutorialChest() {
  if (tmpTutorialChest_ &&
      textIn(getData().get(getKeyFromSlot(Slot::Temp)), Chest::PREF_ID) != tmpTutorialChest_->getId()) {
    tmpTutorialChest_ = nullptr;
  }
  return tmpTutorialChest_;
}

// The chest that the tutorial shows on Slot1 is still kept on Temp. Before the next one takes its place there, it
// really moves. Its timer begins again, because the server knows nothing of it.
void SlotsMasterInternal::settleTutorialChest() {
  const std::shared_ptr<Chest> chest = shownTutorialChest();
  if (!chest) return;
  tmpTutorialChest_ = nullptr;
  const auto free = std::ranges::find_if(PLAYER_SLOTS, [this](Slot s) { return !isSlotLocked(s) && !storedChest(s); });
  if (free == std::end(PLAYER_SLOTS)) return;
  Json record = chest->getData();
  record.remove(Chest::PREF_START_TIME);
  getData().set(getKeyFromSlot(*free), record);
}

std::shared_ptr<Chest> SlotsMasterInternal::moveChestOnSlot(Slot s, Chest& c) {
  const std::string slotName = nameOf(s);
  if (s == c.getSlot()) throw std::runtime_error("Chest is already on requested slot: " + slotName);
  if (isSlotLocked(s)) throw std::runtime_error("Slot " + slotName + " is locked");
  if (hasChestAtSlot(s, {})) throw std::runtime_error("There is already a chest at slot: " + slotName);
  if (c.getSlot() != Slot::Temp || !c.isValid()) throw std::runtime_error("Chest is not at Temp slot");

  const Json record = c.getData();
  if (record.has(Chest::PREF_TUTORIAL_CHEST)) {  // only that of the lesson: nothing else can be touched meanwhile
    return tmpTutorialChest_ = std::make_shared<Chest>(*this, Slot::Slot1, ChestDescription(), record);
  }
  getData().remove(getKeyFromSlot(Slot::Temp));
  getData().set(getKeyFromSlot(s), record);
  commit();
  return getChestAtSlot(s, {});
}

// --- chests that are gone ---

void SlotsMasterInternal::deleteChest(Chest& c) {
  if (!c.isValid() || c.isRankUpChest()) return;
  const std::string id = c.getId();
  const bool isFromLevel = !c.isStarChest() && !c.isHandedOut();
  const bool wasBought = c.getData().has(Chest::PREF_STORE_CHEST_READY);

  if (!c.isChestCopy()) removeChest(id);
  if (!isFromLevel && !wasBought) return;

  Json deleted = getDeletedChestsList();
  deleted.push(Json::object({{"i", id}, {"t", Tallyforge::getTimeSinceEpoch()}}));
  while (deleted.size() > MAX_OLD_CHESTS_LIST) deleted.removeAt(0);
}

void SlotsMasterInternal::removeChest(const std::string& id) {
  Json data = getData();
  std::vector<std::string> keys;
  for (const auto& [key, value, line] : data.entries()) {
    if (textIn(value, Chest::PREF_ID) == id) keys.push_back(key);
  }
  for (const std::string& key : keys) data.remove(key);
}

Json SlotsMasterInternal::getDeletedChestsList() {
  Json deleted = getData().get(PREF_DELETED_CHESTS);
  if (!deleted.isList()) getData().set(PREF_DELETED_CHESTS, deleted = Json::list());
  return deleted;
}

bool SlotsMasterInternal::isDeleted(const std::string& id) {
  return std::ranges::any_of(getDeletedChestsList().entries(),
                             [&](const Json::Entry& each) { return textIn(each.value, "i") == id; });
}

bool SlotsMasterInternal::isChestInDeletedChests(Chest& c) { return isDeleted(c.getId()); }
int SlotsMasterInternal::getOpenedStarChestTier() { return intIn(getData(), PREF_STAR_CHEST_TIER); }

// --- slots for sale ---

bool SlotsMasterInternal::isSlotLocked(Slot s) {
  if (s != Slot::Slot3 && s != Slot::Slot4) return false;
  return boolIn(getData(), PREF_SLOT_PURCHASE + std::to_string(static_cast<int>(s)), true);
}

int SlotsMasterInternal::getSlotUnlockPriceInCrystals(Slot s) {
  if (s == Slot::Slot3) return 50;
  if (s == Slot::Slot4) return 650;
  throw std::runtime_error(std::string("Slot ") + nameOf(s) + " IS NOT FOR SALE!!!");
}

std::shared_ptr<QuickPurchase> SlotsMasterInternal::purchaseSlot(Slot s) {
  if (!isSlotLocked(s)) throw std::runtime_error(std::string("Slot ") + nameOf(s) + " can not be purchased");
  const int price = getSlotUnlockPriceInCrystals(s);
  const std::string number = std::to_string(static_cast<int>(s)), item = "purchase_slot_" + number;
  return QuickPurchase::create(&core_, price, PurchaseCurrency::Crystals, item, [=, this](auto&) {
    if (!isSlotLocked(s)) return false;  // another purchase was faster
    const auto deal = inventory_.onlyOnce(item);
    return inventory_.spendCrystals(price, item, true, [&] {
      getData().set(PREF_SLOT_PURCHASE + number, false);
      tallyforge_.addEvent(ProgressEventType::PurchaseSlot, static_cast<int>(s), 0);
    });
  });
}

}  // namespace kvlib
