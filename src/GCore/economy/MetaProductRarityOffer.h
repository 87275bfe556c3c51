/*
 * Declares an offer whose price comes from a fixed base and a discount held in storage.
 */
#pragma once

#include "GCore/economy/MetaProductOffer.h"

namespace kvlib {

// Several chests of one rarity with boosters, for crystals.
class MetaProductRarityOffer : public MetaProductOffer {
 public:
  MetaProductRarityOffer(GCore& core, std::string id, NativeComm::storage2::Storage2* st, GetChest onGetChest,
                         int chestCount, std::vector<ICardMeta> cards, Rarity rarity,
                         const Func<int, MetaProduct&>& calcPriceCrystals);

  void finalize() override;
  bool canPurchaseProduct() override;
  bool isVisible() override;

  // To be called again when the saved discount changes, since the price and store record aren't
  // updated by themselves.
  void initDiscountedPrice();
  int getDiscount();
  int getPriceForDiscount(int discount);
  bool isAvailable();
  std::string getDiscountKey() const { return getPrefKey() + "||ds"; }

 private:
  GCore& core_;
  // Before any discount, and not changed after construction.
  int basePriceInCrystals_;
};

}  // namespace kvlib
