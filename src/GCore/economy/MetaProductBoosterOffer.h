#pragma once

#include "GCore/economy/MetaProductOffer.h"

namespace kvlib {

// Many activations of one booster at a discount, for a few hours.
class MetaProductBoosterOffer : public MetaProductOffer {
 public:
  static constexpr int OFFER_SECONDS = 14400, ACTIVATIONS = 20, DISCOUNT = 25;
  MetaProductBoosterOffer(GCore& core, std::string id, NativeComm::storage2::Storage2* st,
                          Func<int, MetaProduct&> calcPriceCrystals);

  bool isVisible() override;
  void initialize() override {}

  void initPrice();
  bool isAvailable();
  std::optional<ICardMeta> getCard(int count);  // none when no card is set
  std::string getCardKey() const { return getPrefKey() + "||ca"; }

 private:
  GCore& core_;
  Func<int, MetaProduct&> calcPriceCrystals_;
};

}  // namespace kvlib
