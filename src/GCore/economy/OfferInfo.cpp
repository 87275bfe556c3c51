/*
 * Builds candidates for special offers, with one constructor for each kind of content, and checks
 * whether the player may see them. The specific constructors delegate to a general one for time,
 * price and type, then fill in the fields of their own kind. Restrictions are chained on
 * afterwards, and a candidate without any passes.
 */
#include "GCore/economy/OfferInfo.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/LevelBinder.h"

namespace kvlib {

OfferInfo::OfferInfo(int timeLeftInSeconds, int priceInCrystals, OfferType offerType)
    : priceInCrystals(priceInCrystals), offerType(offerType), timeLeftInSeconds(timeLeftInSeconds) {}

OfferInfo::OfferInfo(int timeLeftInSeconds, int priceInCrystals, OfferCurrency currency, int value)
    : OfferInfo(timeLeftInSeconds, priceInCrystals, OfferType::GoldCrystalsTokens) {
  // Crystals are sold by product id, so they need the constructor that takes one instead of a
  // crystal price.
  if (currency == OfferCurrency::Crystals) throw std::runtime_error("Use the Currency-Crystals constructor");
  this->currency = currency;
  currencyValue = value;
}

OfferInfo::OfferInfo(int timeLeftInSeconds, std::string productId, int crystals)
    : OfferInfo(timeLeftInSeconds, OfferType::GoldCrystalsTokens) {
  currency = OfferCurrency::Crystals;
  currencyValue = crystals;
  currencyProductId = std::move(productId);
}

OfferInfo::OfferInfo(int timeLeftInSeconds, int priceInCrystals, std::string trooperId, ICard* gun)
    : OfferInfo(timeLeftInSeconds, priceInCrystals, OfferType::TrooperGun) {
  tgTrooperId = std::move(trooperId);
  // A bare pointer that isn't owned here; the same goes for the weapon in wUpCard.
  tgGun = gun;
}

OfferInfo::OfferInfo(int timeLeftInSeconds, int priceInCrystals, Rarity rarity, int tier)
    : OfferInfo(timeLeftInSeconds, priceInCrystals, OfferType::Chests) {
  chestsRarity = rarity;
  chestsTier = tier;
}

OfferInfo::OfferInfo(int timeLeftInSeconds, ICard& weapon) : OfferInfo(timeLeftInSeconds, OfferType::WeaponUp) {
  wUpCard = &weapon;
}

// Returns the object itself, so that a restriction can be added within a list of candidates.
OfferInfo& OfferInfo::setMinLevelRestrictionOrMedals(std::string world, int index, int medals) {
  restrWorldName = std::move(world);
  restrLevelIndex = index;
  restrLevelOrMedals = medals;
  return *this;
}

OfferInfo& OfferInfo::setCardUnlockedRestriction(std::string cardId) {
  restrUnlockedCardId = std::move(cardId);
  return *this;
}

bool OfferInfo::checkRestrictionsOK(GCore& core) const {
  if (restrWorldName) {
    LevelBinder* level = core.findLevelByWorldAndIndex(*restrWorldName, restrLevelIndex);
    if (!level || !level->isComplete()) {
      // A level that isn't found counts as not complete. Medals can then stand in for it: if 25
      // are asked for, 25 pass and 24 don't, while a setting of 0 leaves no such way.
      return restrLevelOrMedals > 0 && core.getInventory().getMedals() >= restrLevelOrMedals;
    }
  }
  if (!restrUnlockedCardId) return true;
  ICard* card = core.getInventory().getCardById(restrUnlockedCardId);
  // Having the card in the inventory isn't enough; it must be available as well.
  return card && card->isAvailable();
}

}  // namespace kvlib
