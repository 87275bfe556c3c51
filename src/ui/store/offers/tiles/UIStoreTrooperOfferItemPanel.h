/*
 * Declares the bundle tile that is filled from a TroopersOffer instead of a meta product.
 */
#pragma once

#include <vector>

#include "ui/store/offers/tiles/UIStoreOfferItemPanel.h"

namespace kvlib {
class TroopersOffer;
}

namespace KTV {

class UIStoreTrooperItem;

// Several heroes at once.
class UIStoreTrooperOfferItemPanel : public UIStoreOfferItemPanel {
 public:
  using UIStoreOfferItemPanel::Initalize;
  // An overload, not an override. The using line above keeps the inherited Initalize visible,
  // which this one would otherwise hide.
  void Initalize(std::shared_ptr<kvlib::TroopersOffer> troopersOffer);
  void PurchaseOffer();

 protected:
  void OnBought(const Purchase& purchase) override;

 private:
  friend void describe(engine::Type<UIStoreTrooperOfferItemPanel>& type);
  // Filled by index, so there must be at least as many items as the offer has troopers.
  std::vector<UIStoreTrooperItem*> troopers_;
  engine::LocalText titleTextStr_, descTextStr_;
  std::shared_ptr<kvlib::TroopersOffer> troopersOffer_;
};

}  // namespace KTV
