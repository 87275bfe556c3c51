#pragma once

#include "ui/store/offers/tiles/UIStoreOfferItemPanel.h"

namespace KTV {

// All that the home base still lacks, at once.
class UIStoreBaseOffer : public UIStoreOfferItemPanel {
 public:
  using UIStoreOfferItemPanel::Initalize;
  void Initalize(int price, int discount);
  void PurchaseOffer();

 protected:
  void OnBought(const Purchase& purchase) override;

 private:
  friend void describe(engine::Type<UIStoreBaseOffer>& type);
  engine::LocalText titleTextStr_;  // takes the level
  engine::LocalText descTextStr_;
  engine::Label *currentLevel_ = nullptr, *maxLevel_ = nullptr;
  int price_ = 0;
};

}  // namespace KTV
