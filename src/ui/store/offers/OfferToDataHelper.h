#pragma once

#include "GCore/economy/BaseOffer.h"
#include "ui/level/RewardData.h"

namespace KTV {

class UIXpCacheData;

// What an offer of the home screen gives.
class OfferToDataHelper {
 public:
  struct Currencies {
    int crystals = 0, gold = 0, tokens = 0;
  };
  struct Upgrade {
    kvlib::ICard* card = nullptr;  // none: the offer raises no card
    int toLevel = 0, xp = 0;
  };
  static std::string GetOfferName(kvlib::BaseOffer& offer);
  static Currencies GetOfferCurrencies(kvlib::BaseOffer& offer);
  static Upgrade GetUpgradeOffer(kvlib::BaseOffer& offer);
  static kvlib::ICard* GetUpgradeOfferReward(kvlib::BaseOffer& offer);
  // Once it is bought. Takes the experience that it gave from the cache.
  static RewardData GetRewardDataFromOffer(kvlib::BaseOffer& offer, UIXpCacheData& xpCacheData);
};

}  // namespace KTV
