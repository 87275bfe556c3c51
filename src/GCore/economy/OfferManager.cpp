/*
 * Chooses the special offer for each of two slots and keeps it until it stops being valid. The
 * saved offer of the slot is loaded and updated first. If it can't be shown, the candidates for
 * the slot are filtered by their restrictions and drawn at random until one initialises. A slot
 * stores only the type of its offer, while the offer's data is stored once for each type, so both
 * must be written before the commit.
 */
#include "GCore/economy/OfferManager.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/OfferInfo.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Troopers.h"
#include "NativeComm/storage2/CloudLogStorage2.h"

namespace kvlib {

using NativeComm::storage2::Storage2;

// The flag passed to cb is false for an offer that was already there and true for a new one.
void OfferManager::getOfferAtSlot(OfferSlot slot, Action<std::shared_ptr<BaseOffer>, bool> cb) {
  const OfferType shownType = getSlotOfferType(slot);
  const std::shared_ptr<BaseOffer> shown = loadOfferOfType(shownType);
  if (shown) {
    // The update comes before the validity check, so its changes are committed even if the offer
    // then turns out to be invalid.
    if (shown->updateExistingOffer()) commit();
    if (shown->isOfferValid()) return cb(shown, false);
  }
  // Captures by reference, which works because tryCreateNewOffer calls back before it returns and
  // doesn't keep the function.
  tryCreateNewOffer(slot, shownType, shown, [&](std::shared_ptr<BaseOffer> offer) {
    // The offer's data, its slot and the show event all come before the single commit, and cb runs
    // only after it.
    setOfferDataForType(offer->getOfferType(), offer->getOfferData());
    setSlotOfferType(slot, offer->getOfferType());
    tallyforge_.addEvent(ProgressEventType::OfferShow, 0, 0, base::writeJson(offer->getEventParams()),
                         offer->getOfferId());
    commit();
    cb(offer, true);
  });
}

void OfferManager::tryCreateNewOffer(OfferSlot slot, OfferType checkedOfferType,
                                     std::shared_ptr<BaseOffer> checkOfferAtSlot,
                                     const Action<std::shared_ptr<BaseOffer>>& cb) {
  auto offer = tryInitializeOffer(slot, checkOffersRestrictions(findOfferInfoForSlot(slot)),
                                  std::move(checkOfferAtSlot), checkedOfferType);
  // If no candidate initialises, cb isn't called, and the slot keeps its old type and data.
  if (offer) cb(std::move(offer));
}

std::vector<OfferInfo> OfferManager::checkOffersRestrictions(std::vector<OfferInfo> list) {
  std::erase_if(list, [this](const OfferInfo& each) { return !each.checkRestrictionsOK(core_); });
  return list;
}

// Builds the list anew at each call, because prices depend on the player's current tier and a
// pending weapon request replaces the whole list of the second slot.
std::vector<OfferInfo> OfferManager::findOfferInfoForSlot(OfferSlot slot) {
  constexpr int TWO_HOURS = 7200, ONE_HOUR = 3600, TEN_MINUTES = 600;
  constexpr int MEDALS = 25;  // show that a player is far enough, too
  Inventory& inventory = core_.getInventory();
  if (slot == OfferSlot::HomeSlot1) {
    const int tier = core_.getCurrentGameTier();
    // Twice the price that Cifri gives for the rarity and tier: 100 there makes 200 here.
    const auto chestsPrice = [&](Rarity rarity) { return 2 * Cifri::chestsGetPriceInCrystalsForChest(rarity, tier); };
    return {
        OfferInfo(TWO_HOURS, 750, OfferCurrency::Gold, 25000).setMinLevelRestriction(GCore::WORLD_3_ID, 1),
        OfferInfo(TWO_HOURS, 450, OfferCurrency::Tokens, 10000)
            .setMinLevelRestrictionOrMedals(GCore::WORLD_3_ID, 1, MEDALS),
        OfferInfo(TWO_HOURS, chestsPrice(Rarity::Epic), Rarity::Epic, tier)
            .setCardUnlockedRestriction(Inventory::GEAR_MOLOTOV),
        OfferInfo(TWO_HOURS, chestsPrice(Rarity::Legendary), Rarity::Legendary, tier)
            .setCardUnlockedRestriction(Inventory::WEAPON_AK47),
        OfferInfo(TWO_HOURS, std::string(StoreManager::PRODUCT_DEFFERED_PACK_CRYSTALS), 1200)
            .setMinLevelRestrictionOrMedals(GCore::WORLD_3_ID, 1, MEDALS),
    };
  }
  if (slot != OfferSlot::HomeSlot2) throw std::runtime_error("Unknown slot: " + std::to_string(static_cast<int>(slot)));

  // A weapon noted by askWeaponUp goes before the usual offers of this slot and is then the only
  // candidate.
  if (ICard* weapon = getWeaponUpCard()) {
    Json data = getData();
    // The request is cleared as soon as it is turned into a candidate, so it is tried once even if
    // the offer doesn't initialise.
    Storage2::setTimedValue(data, PREF_WEAPON_UP, nullptr);
    return {OfferInfo(TEN_MINUTES, *weapon)};
  }
  const auto trooperGun = [&](const char* trooper, const char* gun, int price) {
    return OfferInfo(TWO_HOURS, price, std::string(trooper), inventory.getCardById(Text(gun)))
        .setMinLevelRestrictionOrMedals(GCore::WORLD_3_ID, 1, MEDALS);
  };
  return {
      trooperGun(Troopers::TROOPER_K47, Inventory::WEAPON_MINIGUN, 5000),
      trooperGun(Troopers::TROOPER_VASKA, Inventory::WEAPON_TESLAGUN, 2500),
      trooperGun(Troopers::TROOPER_RAM, Inventory::WEAPON_BFG, 3750),
      OfferInfo(ONE_HOUR, OfferType::LevelUp).setMinLevelRestriction(GCore::WORLD_2_ID, 4),
  };
}

// Draws without putting back, so a candidate that refuses to initialise isn't tried again and the
// loop must end. The result is null when the list runs out, or was empty from the start.
std::shared_ptr<BaseOffer> OfferManager::tryInitializeOffer(OfferSlot slot, std::vector<OfferInfo> list,
                                                            std::shared_ptr<BaseOffer> checkOfferAtSlot,
                                                            OfferType checkedOfferType) {
  while (!list.empty()) {
    const int index = list.size() == 1 ? 0 : core_.getRand().range(0, static_cast<int>(list.size()));
    // Moved out first, because the erase destroys or overwrites that element.
    const OfferInfo candidate = std::move(list[index]);
    list.erase(list.begin() + index);

    std::shared_ptr<BaseOffer> previousOfType;
    // An offer of the same type as the candidate is handed to initialize as the previous one. The
    // object that getOfferAtSlot loaded is reused where it fits; other types than the slot's last
    // one get null.
    if (checkOfferAtSlot && checkOfferAtSlot->getOfferType() == candidate.offerType) {
      previousOfType = checkOfferAtSlot;
    } else if (candidate.offerType == checkedOfferType) {
      previousOfType = loadOfferOfType(checkedOfferType);
    }
    auto offer = BaseOffer::createNewOffer(*this, candidate.offerType);
    if (offer->initialize(candidate, checkOfferAtSlot.get(), previousOfType.get(), slot)) return offer;
  }
  return {};
}

// Only notes the card id; the offer itself is made when the second slot next needs a new one.
// There is one place for the note, so a later request replaces an earlier one. Cards that aren't
// weapons, and common weapons, are ignored.
void OfferManager::askWeaponUp(ICard& card) {
  if (card.getObjectType() != ObjectType::Weapon || card.getRarity() == Rarity::Common) return;
  Json data = getData();
  Storage2::setTimedValue(data, PREF_WEAPON_UP, card.getId());
}

ICard* OfferManager::getWeaponUpCard() { return core_.getInventory().getCardById(textIn(getData(), PREF_WEAPON_UP)); }

// --- the saved state ---

Json OfferManager::getData() { return objectUnder(core_.getTransactionsLog(), PREF_OFFER_MANAGER); }

Json OfferManager::getSlotData(OfferSlot slot) {
  Json data = getData();
  return objectUnder(data, getSlotKey(slot));
}

OfferType OfferManager::getSlotOfferType(OfferSlot slot) {
  return static_cast<OfferType>(intIn(getSlotData(slot), PREF_SLOT_OFFER_TYPE));
}

// Doesn't call commit(), nor does setOfferDataForType, so that a caller can group several changes
// into one.
void OfferManager::setSlotOfferType(OfferSlot slot, OfferType type) {
  Json slotData = getSlotData(slot);
  Storage2::setTimedValue(slotData, PREF_SLOT_OFFER_TYPE, static_cast<int>(type));
}

// The key has the type but not the slot: type 3 is stored under "od_3", and a newer offer of that
// type takes its place.
std::string OfferManager::getOfferDataKey(OfferType type) {
  return PREF_OFFER_DATA + std::to_string(static_cast<int>(type));
}

Json OfferManager::getOfferDataForType(OfferType type) { return getData().get(getOfferDataKey(type)); }

void OfferManager::setOfferDataForType(OfferType type, Json offer) {
  Json data = getData();
  Storage2::setTimedValue(data, getOfferDataKey(type), std::move(offer));
}

std::shared_ptr<BaseOffer> OfferManager::loadOfferOfType(OfferType type) {
  // None stands for a slot without an offer, so there is no data to look up.
  return type == OfferType::None ? nullptr : BaseOffer::loadOffer(*this, getOfferDataForType(type));
}

void OfferManager::commit() { core_.getTransactionsLog().commit(); }

}  // namespace kvlib
