/*
 * Carries a bundle's purchase from the press to the refreshed balances, and writes the price and
 * discount. Buy takes the purchase itself as a function, so a derived tile decides what is bought.
 * Control then goes to OnConfirmed and, after success, to OnBought, with a confirm or convert
 * screen in between where one is needed.
 */
#include "ui/store/offers/tiles/UIStoreOfferItemPanel.h"

#include "GCore/economy/QuickPurchase.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/UIStoreSpecialRewardDescPanel.h"

namespace KTV {

void describe(engine::Type<UIStoreOfferItemPanel>& type) {
  using T = UIStoreOfferItemPanel;
  type.base<UIStoreItemPanel>();
  type.field("descPanel", &T::descPanel_).fromChildren().required();
  type.field("discountLabel", &T::discountLabel_);
  type.field("discountStr", &T::discountStr_);
  type.field("closeButtonContainer", &T::closeButtonContainer_).required();
  type.method("OnCloseButtonClick", &T::OnCloseButtonClick);
}

void UIStoreOfferItemPanel::ShowPrice(int price) {
  buyButtonText_->setText(engine::format("<sprite=3> {0:N0}", price));
  Show(closeButtonContainer_, uiInstanceMain_->Screens().Get<UISpecialOfferScreen>()->IsOpen());
}

void UIStoreOfferItemPanel::ShowDiscount(int discount) {
  // The label's parent is switched, so the badge goes with the text: 0 hides it, 30 shows it.
  Show(discountLabel_->object().parent(), discount != 0);
  discountLabel_->setText(discountStr_.format(discount));
}

void UIStoreOfferItemPanel::Buy(int price, std::function<Purchase()> purchase) {
  // Too few crystals skip the question: with 300 against a price of 500 the purchase runs at once,
  // and OnConfirmed opens the convert screen if it had no success. Exactly 500 is enough and asks
  // first.
  if (userInfo_->Crystals() < price) return OnConfirmed(purchase());
  // The answer can come after the panel is gone, hence the check of self.
  const auto answer = [self = engine::LifeRef(this), purchase = std::move(purchase)](bool confirmed) {
    if (self && confirmed) self->OnConfirmed(purchase());
  };
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIConfirmScreen>(),
                                         UIConfirmScreenData(ConfirmType::CT_CRYSTALS, answer, true, price), true);
}

void UIStoreOfferItemPanel::OnConfirmed(const Purchase& purchase) {
  if (purchase->hasSuccess()) return OnBought(purchase);
  // The closure shares ownership of the purchase while the convert screen is open. Success there
  // leads straight to OnBought, without running the purchase function again.
  const auto onChange = [self = engine::LifeRef(this), purchase](bool succeeded) {
    if (self && succeeded) self->OnBought(purchase);
  };
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIConvertScreen>(),
                                         UIConvertScreenData(purchase, true, onChange, {}), true);
}

void UIStoreOfferItemPanel::OnBought(const Purchase&) {
  UIPlayerStatusScreen& status = *uIInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>();
  status.UpdateGoldAmount(-1);
  status.UpdateCrystalsAmount(-1);
}

void UIStoreOfferItemPanel::OnCloseButtonClick() {
  ScreenBase* screen = uiInstanceMain_->Screens().Get<UISpecialOfferScreen>();
  // With that screen closed nothing happens, so a tile inside the store can call this too.
  if (screen->IsOpen()) uiInstanceMain_->Manager()->CloseScreen(screen, true);
}

}  // namespace KTV
