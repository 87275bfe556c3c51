/*
 * Reads names, amounts and rewards out of an offer whose concrete kind is found by dynamic_cast.
 * The small getters return empty values for an offer of another kind, so GetOfferName and
 * GetRewardDataFromOffer can try one kind after another. A new kind of offer has to be added to
 * both of them.
 */
#include "ui/store/offers/OfferToDataHelper.h"

#include "GCore/core/ICard.h"
#include "GCore/economy/ChestsOffer.h"
#include "GCore/economy/GoldCrystalsTokensOffer.h"
#include "GCore/economy/TrooperGunOffer.h"
#include "GCore/economy/UpgradeOffer.h"
#include "engine/core/Texts.h"
#include "ui/store/UIXpCacheData.h"

namespace KTV {

OfferToDataHelper::Currencies OfferToDataHelper::GetOfferCurrencies(kvlib::BaseOffer& offer) {
  // The cast gives null for any other kind of offer, and all three amounts then stay 0.
  auto* currencies = dynamic_cast<kvlib::GoldCrystalsTokensOffer*>(&offer);
  if (!currencies) return {};
  const int value = currencies->getOfferCurrencyValue();
  switch (currencies->getOfferCurrency()) {
    case kvlib::OfferCurrency::Gold:
      // One offer carries one currency, so the other two amounts keep their default of 0.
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

std::string OfferToDataHelper::GetOfferName(kvlib::BaseOffer& offer) {
  using engine::Texts;
  const Currencies money = GetOfferCurrencies(offer);
  // Amounts of 0 fall through to the kinds below, and an offer that matches none of them gets an
  // empty name.
  if (money.crystals > 0) return Texts::format("offers/crystals", money.crystals);
  if (money.gold > 0) return Texts::format("offers/gold", money.gold);
  if (money.tokens > 0) return Texts::format("offers/tokens", money.tokens);
  if (auto* chests = dynamic_cast<kvlib::ChestsOffer*>(&offer)) {
    return Texts::get(chests->getRarity() == kvlib::Rarity::Legendary ? "offers/legendary_chests"
                                                                      : "offers/epic_chests");
  }
  if (auto* gun = dynamic_cast<kvlib::TrooperGunOffer*>(&offer)) {
    // The trooper's id is part of the text key. Without an id the key is "offers/_gun".
    return Texts::get("offers/" + gun->getTrooperId().value_or("") + "_gun");
  }
  const Upgrade upgrade = GetUpgradeOffer(offer);
  if (!upgrade.card) return "";
  return Texts::get("cards/" + upgrade.card->getId()) + "\n" +
         Texts::format("offers/levels", upgrade.card->getLevel(), upgrade.toLevel);
}

RewardData OfferToDataHelper::GetRewardDataFromOffer(kvlib::BaseOffer& offer, UIXpCacheData& xpCacheData) {
  // Also what an offer left there that was looked at, but not bought.
  const int xp = xpCacheData.GetCacheXP();
  // Has to come after the amount is read. It runs for every kind of offer, though only an upgrade
  // passes the amount on.
  xpCacheData.OnRewardReceivedComplete();

  RewardData data;
  const Currencies currencies = GetOfferCurrencies(offer);
  // Called for all offers. Those without a currency set three zeros here and add their own content
  // below.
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
