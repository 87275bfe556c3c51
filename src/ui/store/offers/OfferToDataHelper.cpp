#include "ui/store/offers/OfferToDataHelper.h"

#include "GCore/economy/ChestsOffer.h"
#include "GCore/economy/GoldCrystalsTokensOffer.h"
#include "GCore/economy/TrooperGunOffer.h"
#include "GCore/economy/UpgradeOffer.h"
#include "ui/store/UIXpCacheData.h"

namespace KTV {

OfferToDataHelper::Currencies OfferToDataHelper::GetOfferCurrencies(kvlib::BaseOffer& offer) {
  auto* currencies = dynamic_cast<kvlib::GoldCrystalsTokensOffer*>(&offer);
  if (!currencies) return {};
  const int value = currencies->getOfferCurrencyValue();
  switch (currencies->getOfferCurrency()) {
    case kvlib::OfferCurrency::Gold:
      return {.gold = value};
    case kvlib::OfferCurrency::Crystals:
      return {.crystals = value};
    case kvlib::OfferCurrency::Tokens:
      return {.tokens = value};
  }
  return {};
}

OfferToDataHelper::Upgrade OfferToDataHelper::GetUpgradeOffer(kvlib::BaseOffer& offer) {
  auto* upgrade = dynamic_cast<kvlib::UpgradeOffer*>(&offer);
  if (upgrade) return {upgrade->getCard(), upgrade->getUpgradeToLevel(), upgrade->getXPForUpgrades()};
  return {};
}

kvlib::ICard* OfferToDataHelper::GetUpgradeOfferReward(kvlib::BaseOffer& offer) {
  auto* upgrade = dynamic_cast<kvlib::UpgradeOffer*>(&offer);
  return upgrade ? upgrade->getCard() : nullptr;
}

RewardData OfferToDataHelper::GetRewardDataFromOffer(kvlib::BaseOffer& offer, UIXpCacheData& xpCacheData) {
  // Also what an offer left there that was looked at, but not bought.
  const int xp = xpCacheData.GetCacheXP();
  xpCacheData.OnRewardReceivedComplete();

  RewardData data;
  const Currencies currencies = GetOfferCurrencies(offer);
  data.InitalizeWithCrystalsAndGoldAndTokens(currencies.crystals, currencies.gold, currencies.tokens);
  if (auto* chests = dynamic_cast<kvlib::ChestsOffer*>(&offer)) {
    data.SetChestOpenResults(chests->getChestsOpenResult());
  } else if (auto* gun = dynamic_cast<kvlib::TrooperGunOffer*>(&offer)) {
    data.SetTroopers({gun->getTrooperId().value_or("")});
    data.SetCard(gun->getGun(), -1);
  } else if (kvlib::ICard* card = GetUpgradeOfferReward(offer)) {
    data.SetXP(xp);
    data.SetCard(card, -1);
    data.IsUpgradeWeapon = true;
  }
  return data;
}

}  // namespace KTV
