#include "GCore/economy/GoldCrystalsTokensOffer.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/StoreManager.h"

namespace kvlib {

bool GoldCrystalsTokensOffer::initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer*,
                                         OfferSlot slot) {
  if (endedWithin(checkOldOfferAtSlot, MIN_TIME_BETWEEN_OFFERS_IN_SEC)) return false;
  setBaseOfferInfo(slot, oi, 0);
  setOfferCurrencyAndValue(oi.currency, oi.currencyValue, oi.currencyProductId);
  return true;
}

OfferCurrency GoldCrystalsTokensOffer::getOfferCurrency() {
  return static_cast<Currency>(intIn(offerData_, PREF_CURRENCY));
}
int GoldCrystalsTokensOffer::getOfferCurrencyValue() { return intIn(offerData_, PREF_VALUE); }
Text GoldCrystalsTokensOffer::getProductId() { return textIn(offerData_, PREF_PRODUCT_ID); }

void GoldCrystalsTokensOffer::setOfferCurrencyAndValue(Currency currency, int value, const Text& productId) {
  offerData_.set(PREF_CURRENCY, static_cast<int>(currency));
  offerData_.set(PREF_VALUE, value);
  if (productId) offerData_.set(PREF_PRODUCT_ID, *productId);
}

std::string GoldCrystalsTokensOffer::getOfferId() {
  const Currency currency = getOfferCurrency();
  const char* name = currency == Currency::Gold ? "Gold" : currency == Currency::Crystals ? "Crystals" : "Tokens";
  return genOfferId("c") + name + "_" + std::to_string(getOfferCurrencyValue());
}

void GoldCrystalsTokensOffer::loadMetaProduct(Action<std::shared_ptr<MetaProduct>> cb) {
  if (getOfferCurrency() != Currency::Crystals) {
    throw std::runtime_error("Method can be called for Crystals currency only");
  }
  auto self = std::static_pointer_cast<GoldCrystalsTokensOffer>(shared_from_this());
  getCore().getStoreManager().getProducts([self, cb](StoreManager::Catalogue& products, const Text& error) {
    const std::shared_ptr<MetaProduct>* found = error ? nullptr : products.find(self->getProductId().value_or(""));
    self->loadedProduct_ = found ? *found : nullptr;
    cb(self->loadedProduct_);
  });
}

void GoldCrystalsTokensOffer::grant() {
  setPurchased();
  InventoryInternal& inventory = getCore().getInventoryInternal();
  const int value = getOfferCurrencyValue();
  switch (getOfferCurrency()) {
    case Currency::Gold:
      return inventory.addGold(value, false, false, true);
    case Currency::Crystals:
      return inventory.addCrystals(value, false, false, true);
    case Currency::Tokens:
      return inventory.addTokens(value, false, false, true);
  }
}

std::shared_ptr<QuickPurchase> GoldCrystalsTokensOffer::purchase() {
  auto self = std::static_pointer_cast<GoldCrystalsTokensOffer>(shared_from_this());
  if (getOfferCurrency() != Currency::Crystals) return sell(getKey(), nullptr, [self] { self->grant(); });
  return initQP(QuickPurchase::forMoney(&getCore(), getProductId().value_or(""), getOfferId(), [self](QuickPurchase&) {
    self->grant();
    return true;
  }));
}

}  // namespace kvlib
