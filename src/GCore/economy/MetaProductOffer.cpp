/*
 * Keeps the life of an offer in storage, under keys of its own: whether it was initialised,
 * whether it was finalised, and when and how it was shown. isVisible is worked out from these
 * flags, the time left and an optional test at each call, so no separate visible state has to be
 * kept in step.
 */
#include "GCore/economy/MetaProductOffer.h"

#include "GCore/core/Read.h"
#include "GCore/economy/Chest.h"
#include "NativeComm/storage2/Storage2.h"
#include "base/Rounding.h"

namespace kvlib {

MetaProductOffer::MetaProductOffer(std::string id, int valueMultiplier, std::shared_ptr<StoreProduct> product,
                                   NativeComm::storage2::Storage2* st, int offerTime, GetChest onGetChest,
                                   int chestCount, int crystals, int gold, Func<bool> visibleTest)
    : MetaProduct(std::move(id), std::move(product), st, std::move(onGetChest), chestCount, crystals, gold),
      offerTime_(offerTime),
      visibleTest_(std::move(visibleTest)) {
  offerValueMultiplier = valueMultiplier;
}

bool MetaProductOffer::isVisible() {
  if (chest()) return false;
  const bool passes = !visibleTest_ || visibleTest_();
  if (!passes || isFinalized()) return false;
  // A timed offer that wasn't initialised has no start time yet, so its time left isn't asked for.
  return !isTimedOffer() || !isInitialized() || getTimeLeft() > 0;
}

void MetaProductOffer::initialize() {
  if (isTimedOffer()) saveTime();
  st_->setTimedValue(getInitKey(), true);
}

void MetaProductOffer::finalize() { st_->setTimedValue(getFinalizedKey(), true); }

// Resets the show rate too, so a caller that wants another rate must set it afterwards.
void MetaProductOffer::removeFinalize() {
  st_->setTimedValue(getShowRateKey(), 0);
  st_->setTimedValue(getFinalizedKey(), false);
}

bool MetaProductOffer::isInitialized() { return boolIn(st_->getData(), getInitKey()); }
bool MetaProductOffer::isFinalized() { return boolIn(st_->getData(), getFinalizedKey()); }

int MetaProductOffer::getShowIndex() { return intIn(st_->getData(), getShowKey(), isTimedOffer() ? 0 : -1); }

void MetaProductOffer::setShowIndex(int index) {
  st_->setTimedValue(getShowKey(), index);
  st_->commit();
}

int MetaProductOffer::getShowRate() { return intIn(st_->getData(), getShowRateKey()); }

void MetaProductOffer::setShowRate(int rate) {
  st_->setTimedValue(getShowRateKey(), rate);
  st_->commit();
}

// A discount of 25 on a price of 200 gives 150; zero or less leaves the price as it is.
int MetaProductOffer::getDiscountedPrice(int basePrice, int discount) {
  if (discount <= 0) return basePrice;
  return base::roundEven(static_cast<float>(100 - discount) / 100.0f * static_cast<float>(basePrice));
}

void MetaProductOffer::setPriceInCrystals(int price) {
  offerPriceInCrystals = price;
  // The store record holds the price as text, so it is rebuilt with each new price.
  product = std::make_shared<StoreProduct>(id, std::to_string(price),
                                           NativeComm::components::StoreProductRequestInfo::TYPE_CONSUMABLE);
}

}  // namespace kvlib
