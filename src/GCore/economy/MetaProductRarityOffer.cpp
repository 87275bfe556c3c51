/*
 * Prices a pack of chests once, when it is constructed, and takes a saved discount off that base
 * price. The offer shows only in the session whose index was stored as its show index, and only
 * while its level is unlocked and it isn't finalised. Buying it reports the discounted price to
 * the group test.
 */
#include "GCore/economy/MetaProductRarityOffer.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/StoreManager.h"
#include "NativeComm/storage2/Storage2.h"

namespace kvlib {

MetaProductRarityOffer::MetaProductRarityOffer(GCore& core, std::string id, NativeComm::storage2::Storage2* st,
                                               GetChest onGetChest, int chestCount, std::vector<ICardMeta> cards,
                                               Rarity rarity, const Func<int, MetaProduct&>& calcPriceCrystals)
    : MetaProductOffer(std::move(id), 0, nullptr, st, 0, std::move(onGetChest), chestCount, 0, 0, nullptr),
      core_(core) {
  cardsMeta = std::move(cards);
  offerRarity = rarity;
  // The price function is given this object, so the cards and the rarity must be set before the
  // call.
  basePriceInCrystals_ = calcPriceCrystals(*this);
  initDiscountedPrice();
}

// Starts from the base price each time, so repeated calls don't add up discounts.
void MetaProductRarityOffer::initDiscountedPrice() {
  offerDiscount = getDiscount();
  setPriceInCrystals(getPriceForDiscount(offerDiscount));
}

int MetaProductRarityOffer::getDiscount() { return intIn(st_->getData(), getDiscountKey()); }

int MetaProductRarityOffer::getPriceForDiscount(int discount) {
  // Rounding comes last, so that the discounted price is a rounded one too.
  return StoreManager::getRoundedCrystalsPrice(getDiscountedPrice(basePriceInCrystals_, discount));
}

bool MetaProductRarityOffer::isAvailable() { return StoreManager::isLevelUnlocked(core_, GCore::WORLD_5_ID, 0); }

bool MetaProductRarityOffer::isVisible() {
  const int shown = getShowIndex();
  return isAvailable() && shown > 0 && !isFinalized() && shown == core_.getNewSessIndex();
}

bool MetaProductRarityOffer::canPurchaseProduct() { return core_.getInventory().getCrystals() >= offerPriceInCrystals; }

void MetaProductRarityOffer::finalize() {
  const char* name = offerRarity == Rarity::Rare        ? "rare"
                     : offerRarity == Rarity::Epic      ? "epic"
                     : offerRarity == Rarity::Legendary ? "leg"
                                                        : nullptr;
  // Thrown before anything is reported or saved, so the offer isn't finalised.
  if (!name) throw std::runtime_error("Unknown rarity for offer: " + id);
  core_.getGT().reward(std::string("rarity_offer_discount_r_") + name,
                       Json::object({{"crystals", offerPriceInCrystals}}));
  MetaProductOffer::finalize();
}

}  // namespace kvlib
