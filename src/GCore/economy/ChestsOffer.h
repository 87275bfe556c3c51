#pragma once

#include "GCore/economy/OfferInfo.h"

namespace kvlib {

// Three chests of one rarity, opened at once.
class ChestsOffer : public BaseOffer {
 public:
  using BaseOffer::BaseOffer;
  static constexpr const char *PREF_RARITY = "r", *PREF_TIER = "t";

  std::shared_ptr<QuickPurchase> purchase() override;
  bool initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer* prevOfferOfType,
                  OfferSlot slot) override;
  std::string getOfferId() override;

  Rarity getRarity();
  int getTier();
  void setRarityTier(Rarity rarity, int tier);
  std::vector<std::shared_ptr<Chest>> getChests();
  const std::vector<std::shared_ptr<ChestOpenResult>>& getChestsOpenResult();  // after a purchase of this very object

 private:
  std::vector<std::shared_ptr<ChestOpenResult>> openResult_;
};

}  // namespace kvlib
