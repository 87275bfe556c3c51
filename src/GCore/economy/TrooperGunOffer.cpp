#include "GCore/economy/TrooperGunOffer.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/Troopers.h"

namespace kvlib {

bool TrooperGunOffer::initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer*, OfferSlot slot) {
  if (endedWithin(checkOldOfferAtSlot, MIN_TIME_BETWEEN_OFFERS_IN_SEC)) return false;
  setBaseOfferInfo(slot, oi, 0);
  setOfferTrooperGun(oi.tgTrooperId, *oi.tgGun);
  return isTGOfferValid();
}

Text TrooperGunOffer::getTrooperId() { return textIn(offerData_, PREF_TROOPER); }
ICard* TrooperGunOffer::getGun() { return getCore().getInventory().getCardById(textIn(offerData_, PREF_GUN)); }

void TrooperGunOffer::setOfferTrooperGun(const std::string& trooperId, ICard& gun) {
  offerData_.set(PREF_TROOPER, trooperId);
  offerData_.set(PREF_GUN, gun.getId());
}

std::string TrooperGunOffer::getOfferId() {
  return genOfferId("tg") + getTrooperId().value_or("") + "_" + textIn(offerData_, PREF_GUN).value_or("");
}

bool TrooperGunOffer::isTGOfferValid() {
  const Text trooper = getTrooperId();
  ICard* gun = getGun();
  return trooper && gun && getCore().getTroopers().isLocked(*trooper) && !gun->isAvailable();
}

bool TrooperGunOffer::isOfferValid() { return BaseOffer::isOfferValid() && isTGOfferValid(); }

std::shared_ptr<QuickPurchase> TrooperGunOffer::purchase() {
  auto self = std::static_pointer_cast<TrooperGunOffer>(shared_from_this());
  return sell(
      getTrooperId().value_or(""), [self] { return self->isTGOfferValid(); },
      [self] {
        self->setPurchased();
        self->getCore().getTroopers().unlock({*self->getTrooperId()});
        self->getGun()->upgradeToNextLevel();
      });
}

}  // namespace kvlib
