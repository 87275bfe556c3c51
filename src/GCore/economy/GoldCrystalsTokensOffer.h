#pragma once

#include "GCore/economy/OfferInfo.h"

namespace kvlib {

// An amount of one currency: gold and tokens for crystals, crystals for money.
class GoldCrystalsTokensOffer : public BaseOffer {
 public:
  using Currency = OfferCurrency;
  using BaseOffer::BaseOffer;
  static constexpr const char *PREF_CURRENCY = "c", *PREF_VALUE = "v", *PREF_PRODUCT_ID = "p";

  std::shared_ptr<QuickPurchase> purchase() override;
  bool initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer* prevOfferOfType,
                  OfferSlot slot) override;
  std::string getOfferId() override;

  Currency getOfferCurrency();
  int getOfferCurrencyValue();
  Text getProductId();
  void setOfferCurrencyAndValue(Currency currency, int value, const Text& productId);
  void loadMetaProduct(Action<std::shared_ptr<MetaProduct>> cb);  // with the price in money; none when it can't be had
  void grant();

 private:
  std::shared_ptr<MetaProduct> loadedProduct_;
};

}  // namespace kvlib
