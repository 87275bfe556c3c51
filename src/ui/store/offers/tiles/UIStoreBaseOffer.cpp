/*
 * Offers an upgrade of the home base for a price given by the caller. Initalize reads the levels
 * from the core and keeps the price; PurchaseOffer hands that price and the purchase call to Buy
 * in the base class. After a purchase the offer is closed and the base details open.
 */
#include "ui/store/offers/tiles/UIStoreBaseOffer.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/HomeBase.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIBaseDetailsPopupScreen.h"
#include "ui/store/offers/UIStoreSpecialRewardDescPanel.h"

namespace KTV {

void describe(engine::Type<UIStoreBaseOffer>& type) {
  using T = UIStoreBaseOffer;
  type.base<UIStoreOfferItemPanel>();
  type.field("titleTextStr", &T::titleTextStr_);
  type.field("descTextStr", &T::descTextStr_);
  type.field("currentLevel", &T::currentLevel_).required();
  type.field("maxLevel", &T::maxLevel_).required();
  type.method("PurchaseOffer", &T::PurchaseOffer);
}
static engine::Registered<UIStoreBaseOffer> registered;

void UIStoreBaseOffer::Initalize(int price, int discount) {
  // Kept because the button's click brings no price with it.
  price_ = price;
  kvlib::HomeBase& base = kvlib::GCore::get().getHomeBase();
  itemTitleText_->setText(titleTextStr_.format(base.getLevel()));
  currentLevel_->setText(std::to_string(base.getLevel()));
  maxLevel_->setText(std::to_string(base.getMaxLevel()));
  // There is no product here, so the description panel takes the text as given and shows no timer.
  descPanel_->Initalize(nullptr, descTextStr_.get());
  ShowPrice(price);
  ShowDiscount(discount);
}

void UIStoreBaseOffer::PurchaseOffer() {
  Buy(price_, [] { return kvlib::GCore::get().getHomeBase().offerPurchase(); });
}

void UIStoreBaseOffer::OnBought(const Purchase& purchase) {
  UIStoreOfferItemPanel::OnBought(purchase);
  // The offer is closed before the details are opened.
  OnCloseButtonClick();
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIBaseDetailsPopupScreen>(),
                                         UIHomeBaseScreenData(true), true);
}

}  // namespace KTV
