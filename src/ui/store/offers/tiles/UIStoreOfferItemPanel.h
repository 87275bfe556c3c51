#pragma once

#include "ui/store/shop/UIStoreItemPanel.h"

namespace KTV {

class UIStoreSpecialRewardDescPanel;

// What the tiles of bundles share: a price in crystals, what it saves, and a way out when the tile fills the screen.
class UIStoreOfferItemPanel : public UIStoreItemPanel {
 public:
  virtual void OnCloseButtonClick();

 protected:
  friend void describe(engine::Type<UIStoreOfferItemPanel>& type);
  using Purchase = std::shared_ptr<kvlib::QuickPurchase>;
  void ShowPrice(int price);
  void ShowDiscount(int discount);  // none: no badge
  // Asks first, and for more crystals when they don't suffice.
  void Buy(int price, std::function<Purchase()> purchase);
  virtual void OnBought(const Purchase& purchase);

  UIStoreSpecialRewardDescPanel* descPanel_ = nullptr;
  engine::Label* discountLabel_ = nullptr;  // on its badge
  engine::LocalText discountStr_;

 private:
  void OnConfirmed(const Purchase& purchase);
  engine::Object* closeButtonContainer_ = nullptr;
};
void describe(engine::Type<UIStoreOfferItemPanel>& type);

}  // namespace KTV
