#pragma once

#include "GCore/economy/BaseOffer.h"

namespace kvlib {

enum class OfferCurrency { Gold = 1, Crystals = 2, Tokens = 3 };

// A candidate for a special offer: what it holds, how long it lasts, and what the player needs to see it.
struct OfferInfo {
  OfferInfo(int timeLeftInSeconds, int priceInCrystals, OfferType offerType);
  OfferInfo(int timeLeftInSeconds, int priceInCrystals, OfferCurrency currency, int value);  // of gold or tokens
  OfferInfo(int timeLeftInSeconds, std::string productId, int crystals);                     // for money
  OfferInfo(int timeLeftInSeconds, int priceInCrystals, std::string trooperId, ICard* gun);
  OfferInfo(int timeLeftInSeconds, int priceInCrystals, Rarity rarity, int tier);
  OfferInfo(int timeLeftInSeconds, ICard& weapon);
  OfferInfo(int timeLeftInSeconds, OfferType offerType) : OfferInfo(timeLeftInSeconds, 0, offerType) {}

  OfferInfo& setMinLevelRestriction(std::string world, int index) {
    return setMinLevelRestrictionOrMedals(std::move(world), index, 0);
  }
  OfferInfo& setMinLevelRestrictionOrMedals(std::string world, int index, int medals);
  OfferInfo& setCardUnlockedRestriction(std::string cardId);
  bool checkRestrictionsOK(GCore& core) const;

  int priceInCrystals;
  OfferType offerType;
  int timeLeftInSeconds;
  int priceTier = 5;
  Text restrWorldName;
  int restrLevelIndex = 0;
  int restrLevelOrMedals = 0;  // medals that may stand in for the level; 0: none
  Text restrUnlockedCardId;
  OfferCurrency currency = OfferCurrency::Gold;
  int currencyValue = 0;
  Text currencyProductId;
  std::string tgTrooperId;
  ICard* tgGun = nullptr;
  Rarity chestsRarity = Rarity::Common;
  int chestsTier = 0;
  ICard* wUpCard = nullptr;
};

}  // namespace kvlib
