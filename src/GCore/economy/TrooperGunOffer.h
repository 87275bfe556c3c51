#pragma once

#include "GCore/economy/OfferInfo.h"

namespace kvlib {

// A trooper with a gun of his own.
class TrooperGunOffer : public BaseOffer {
 public:
  using BaseOffer::BaseOffer;
  static constexpr const char *PREF_TROOPER = "t", *PREF_GUN = "g";

  std::shared_ptr<QuickPurchase> purchase() override;
  bool initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer* prevOfferOfType,
                  OfferSlot slot) override;
  std::string getOfferId() override;
  bool isOfferValid() override;

  Text getTrooperId();
  ICard* getGun();
  void setOfferTrooperGun(const std::string& trooperId, ICard& gun);
  bool isTGOfferValid();  // he is locked and his gun isn't available
};

}  // namespace kvlib
