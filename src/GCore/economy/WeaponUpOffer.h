#pragma once

#include "GCore/economy/UpgradeOffer.h"

namespace kvlib {

// Raises a weapon that was just unlocked.
class WeaponUpOffer : public UpgradeOffer {
 public:
  using UpgradeOffer::UpgradeOffer;

  bool initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer* prevOfferOfType,
                  OfferSlot slot) override;
  bool isOfferValid() override;

  ICard* getWUPCard() { return getCard(); }
  void setWUPCard(ICard& card);
  int getUpgradeToLevelForCard(ICard& card);
  int getUpgradeToLevel() override;
  int getCardsCountForUpgrades(ICard& card);
  int getPriceInCrystalsForUpgrades(ICard& card);
  bool isWUPOfferValid();  // the card is still at its first level

 protected:
  const char* getKindCode() const override { return "wup"; }
  bool stillHolds() override { return isWUPOfferValid(); }
};

}  // namespace kvlib
