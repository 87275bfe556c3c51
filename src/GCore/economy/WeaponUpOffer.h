#pragma once

#include "GCore/economy/OfferInfo.h"

namespace kvlib {

// Raises a weapon that was just unlocked by several levels.
class WeaponUpOffer : public BaseOffer {
 public:
  using BaseOffer::BaseOffer;
  static constexpr const char* PREF_CARD = "c";

  std::shared_ptr<QuickPurchase> purchase() override;
  bool initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer* prevOfferOfType,
                  OfferSlot slot) override;
  bool isOfferValid() override;
  std::string getOfferId() override;

  ICard* getWUPCard();
  void setWUPCard(ICard& card);
  int getUpgradeToLevelForCard(ICard& card);
  int getUpgradeToLevel();
  int getCardsCountForUpgrades(ICard& card);
  int getPriceInCrystalsForUpgrades(ICard& card);
  int getXPForUpgrades();
  bool isWUPOfferValid();  // the card is still at its first level
};

}  // namespace kvlib
