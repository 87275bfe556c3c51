#pragma once

#include "GCore/economy/OfferInfo.h"

namespace kvlib {

// Raises one card by several levels at once, and gives the experience of all those upgrades.
class UpgradeOffer : public BaseOffer {
 public:
  using BaseOffer::BaseOffer;
  static constexpr const char* PREF_CARD = "c";

  std::shared_ptr<QuickPurchase> purchase() override;
  std::string getOfferId() override;

  ICard* getCard();
  virtual int getUpgradeToLevel() = 0;
  int getXPForUpgrades();

 protected:
  virtual const char* getKindCode() const = 0;
  virtual bool stillHolds() = 0;  // the card stands as it did when the offer was made
  int getPriceInCrystalsForCards(ICard& card, int count);

 private:
  void grant();
};

}  // namespace kvlib
