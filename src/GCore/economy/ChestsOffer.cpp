#include "GCore/economy/ChestsOffer.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/Read.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMasterInternal.h"

namespace kvlib {

bool ChestsOffer::initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer*, OfferSlot slot) {
  if (endedWithin(checkOldOfferAtSlot, MIN_TIME_BETWEEN_OFFERS_IN_SEC)) return false;
  setBaseOfferInfo(slot, oi, 0);
  setRarityTier(oi.chestsRarity, oi.chestsTier);
  return true;
}

Rarity ChestsOffer::getRarity() { return rarityOf(offerData_.get(PREF_RARITY)); }
int ChestsOffer::getTier() { return intIn(offerData_, PREF_TIER); }

void ChestsOffer::setRarityTier(Rarity rarity, int tier) {
  offerData_.set(PREF_RARITY, static_cast<int>(rarity));
  offerData_.set(PREF_TIER, tier);
}

std::string ChestsOffer::getOfferId() {
  return genOfferId("ch") + nameOf(getRarity()) + "_" + std::to_string(getTier());
}

std::vector<std::shared_ptr<Chest>> ChestsOffer::getChests() {
  // Not asked for at their slots: the first chest of the game hides all others while it is shown, but what was paid for
  // must be given.
  SlotsMasterInternal& slots = getCore().getSlotsMasterInternal();
  std::vector<std::shared_ptr<Chest>> chests;
  for (ChestSlot slot : {ChestSlot::OfferSlot1, ChestSlot::OfferSlot2, ChestSlot::OfferSlot3}) {
    chests.push_back(std::make_shared<Chest>(slots, slot, ChestDescription{.chest = {{getRarity(), getTier()}}}));
  }
  return chests;
}

const std::vector<std::shared_ptr<ChestOpenResult>>& ChestsOffer::getChestsOpenResult() {
  if (openResult_.empty()) throw std::runtime_error("Offer not purchased yet");
  return openResult_;
}

std::shared_ptr<QuickPurchase> ChestsOffer::purchase() {
  auto self = std::static_pointer_cast<ChestsOffer>(shared_from_this());
  return sell(getKey(), nullptr, [self] {
    self->setPurchased();
    self->getCore().getSlotsMasterInternal().openInDeal([&] {
      for (const auto& chest : self->getChests()) {
        chest->openChest([&](bool opened, std::shared_ptr<ChestOpenResult> result) {  // answers at once
          if (!opened) throw std::runtime_error("WTF?? Chest should have opened.");
          self->openResult_.push_back(std::move(result));
        });
      }
    });
  });
}

}  // namespace kvlib
