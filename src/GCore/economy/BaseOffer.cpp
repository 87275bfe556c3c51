#include "GCore/economy/BaseOffer.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/ChestsOffer.h"
#include "GCore/economy/GoldCrystalsTokensOffer.h"
#include "GCore/economy/LevelUpOffer.h"
#include "GCore/economy/LocalStamp.h"
#include "GCore/economy/OfferInfo.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/TrooperGunOffer.h"
#include "GCore/economy/WeaponUpOffer.h"

namespace kvlib {

std::shared_ptr<BaseOffer> BaseOffer::loadOffer(OfferManager& m, const Json& offerData) {
  switch (static_cast<OfferType>(intIn(offerData, PREF_OFFER_TYPE))) {
    case OfferType::GoldCrystalsTokens:
      return std::make_shared<GoldCrystalsTokensOffer>(m, offerData);
    case OfferType::Chests:
      return std::make_shared<ChestsOffer>(m, offerData);
    case OfferType::TrooperGun:
      return std::make_shared<TrooperGunOffer>(m, offerData);
    case OfferType::WeaponUp:
      return std::make_shared<WeaponUpOffer>(m, offerData);
    case OfferType::LevelUp:
      return std::make_shared<LevelUpOffer>(m, offerData);
    default:
      return {};
  }
}

std::shared_ptr<BaseOffer> BaseOffer::createNewOffer(OfferManager& m, OfferType ot) {
  return loadOffer(m, Json::object({{PREF_OFFER_TYPE, static_cast<int>(ot)}}));
}

GCore& BaseOffer::getCore() { return manager_.getCore(); }

OfferType BaseOffer::getOfferType() { return static_cast<OfferType>(intIn(offerData_, PREF_OFFER_TYPE)); }
int BaseOffer::getPriceInCrystals() { return intIn(offerData_, PREF_PRICE_IN_CRYSTALS); }
bool BaseOffer::isPurchased() { return boolIn(offerData_, PREF_PURCHASED); }

double BaseOffer::getOfferEndTime() { return timeIn(offerData_, PREF_OFFER_TIME).value_or(base::Clock::unixSeconds()); }

Seconds BaseOffer::getTimeLeft() {
  const double end = getOfferEndTime();
  return isToCome(end - LONGEST_TIME_IN_SEC) ? 0 : std::max(end - base::Clock::unixSeconds(), 0.0);
}

double BaseOffer::getPurchaseTime() {
  if (!isPurchased()) throw std::runtime_error("Offer not purchased yet!");
  return timeIn(offerData_, PREF_PURCHASED_TIME).value_or(0);
}

double BaseOffer::getEndTime() { return isPurchased() ? getPurchaseTime() : getOfferEndTime(); }

bool BaseOffer::isOfferValid() { return !isPurchased() && getTimeLeft() > 0; }

bool BaseOffer::endedWithin(BaseOffer* offer, int seconds) {
  // One that lost its time always ends now, and would keep all others away forever.
  if (!offer || !timeIn(offer->offerData_, offer->isPurchased() ? PREF_PURCHASED_TIME : PREF_OFFER_TIME)) return false;
  // One that no longer holds may still have time left.
  const double end = offer->getEndTime(), begin = offer->isPurchased() ? end : end - LONGEST_TIME_IN_SEC;
  return !isToCome(begin) && base::Clock::unixSeconds() - end < seconds;
}

void BaseOffer::setBaseOfferInfo(OfferSlot slot, const OfferInfo& oi, int overridePriceInCrystals) {
  offerSlot_ = slot;
  priceTier_ = oi.priceTier;
  setPriceInCrystals(overridePriceInCrystals > 0 ? overridePriceInCrystals : oi.priceInCrystals, true);
  setTimeLeft(oi.timeLeftInSeconds);
}

void BaseOffer::setPriceInCrystals(int price, bool round) {
  offerData_.set(PREF_PRICE_IN_CRYSTALS, round ? StoreManager::getRoundedCrystalsPrice(price) : price);
}

void BaseOffer::setTimeLeft(int seconds) {
  offerData_.set(PREF_OFFER_TIME, localStamp(base::Clock::unixSeconds() + seconds));
}

void BaseOffer::setPurchased() {
  offerData_.set(PREF_PURCHASED, true);
  offerData_.set(PREF_PURCHASED_TIME, localStamp(base::Clock::unixSeconds()));
  manager_.getTallyforge().addEvent(ProgressEventType::OfferPurchase, 0, 0, base::writeJson(getEventParams()),
                                    getOfferId());
}

Json BaseOffer::getEventParams() {
  Inventory& inventory = getCore().getInventory();
  return Json::object({{"x", inventory.getXP()},
                       {"m", inventory.getMedals()},
                       {"p", getPriceInCrystals()},
                       {"s", static_cast<int>(offerSlot_)},
                       {"t", static_cast<int>(getOfferType())},
                       {"e", priceTier_},
                       {"d", getDiscount()}});
}

std::string BaseOffer::genOfferId(const std::string& kindCode) {
  return "off_" + kindCode + "_" + std::to_string(static_cast<int>(offerSlot_)) + "_0_";
}

std::shared_ptr<QuickPurchase> BaseOffer::initQP(std::shared_ptr<QuickPurchase> qp) {
  qp->setBaseOffer(shared_from_this());
  return qp;
}

std::string BaseOffer::getKey() {
  return std::to_string(static_cast<int>(getOfferType())) + "_" + base::writeJson(offerData_.get(PREF_OFFER_TIME));
}

std::shared_ptr<QuickPurchase> BaseOffer::sell(const std::string& thing, Func<bool> stillHolds, Action<> grant) {
  const std::string id = getOfferId();
  const auto pay = [self = shared_from_this(), id, thing, stillHolds, grant](QuickPurchase&) {
    if (self->isPurchased() || (stillHolds && !stillHolds())) return false;
    InventoryInternal& inventory = self->getCore().getInventoryInternal();
    const auto deal = inventory.onlyOnce("offer_" + thing);
    return inventory.spendCrystals(self->getPriceInCrystals(), id, true, grant);
  };
  return initQP(QuickPurchase::create(&getCore(), getPriceInCrystals(), PurchaseCurrency::Crystals, id, pay));
}

}  // namespace kvlib
