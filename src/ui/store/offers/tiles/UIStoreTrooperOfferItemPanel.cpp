/*
 * Sells a set of troopers as one bundle for crystals. Initalize keeps the offer and fills the
 * texts and one item per trooper. PurchaseOffer hands the offer's purchase to the base class's
 * Buy, which comes back through OnBought after success. OnBought then closes the offer and shows
 * the troopers as a reward.
 */
#include "ui/store/offers/tiles/UIStoreTrooperOfferItemPanel.h"

#include "GCore/economy/Troopers.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/offers/UIStoreSpecialRewardDescPanel.h"
#include "ui/store/shop/UIStoreTrooperItem.h"

namespace KTV {

void describe(engine::Type<UIStoreTrooperOfferItemPanel>& type) {
  using T = UIStoreTrooperOfferItemPanel;
  type.base<UIStoreOfferItemPanel>();
  type.field("troopers", &T::troopers_).required();
  type.field("titleTextStr", &T::titleTextStr_);
  type.field("descTextStr", &T::descTextStr_);
  type.method("PurchaseOffer", &T::PurchaseOffer);
}
static engine::Registered<UIStoreTrooperOfferItemPanel> registered;

void UIStoreTrooperOfferItemPanel::Initalize(std::shared_ptr<kvlib::TroopersOffer> troopersOffer) {
  troopersOffer_ = std::move(troopersOffer);
  itemTitleText_->setText(titleTextStr_);
  // There is no meta product behind this offer, so the panel gets null and the description as
  // text.
  descPanel_->Initalize(nullptr, descTextStr_.get());
  ShowPrice(troopersOffer_->getPriceInCrystals());
  ShowDiscount(troopersOffer_->getDiscountPerCent());
  const std::vector<std::string>& ids = troopersOffer_->getTroopers();
  // Ids and items pair up by index, and at() throws if the offer has more ids than the tile has
  // items: a third id with two items fails at index 2.
  for (size_t i = 0; i < ids.size(); ++i) troopers_.at(i)->Initalize(ids[i]);
}

void UIStoreTrooperOfferItemPanel::PurchaseOffer() {
  // The closure shares ownership of the offer, so it still exists when the player answers the
  // question later.
  Buy(troopersOffer_->getPriceInCrystals(), [offer = troopersOffer_] { return offer->purchase(); });
}

void UIStoreTrooperOfferItemPanel::OnBought(const Purchase& purchase) {
  // Gold and crystals are refreshed first, before any screen changes.
  UIStoreOfferItemPanel::OnBought(purchase);
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  // An open screen of skins would go on showing the state from before the purchase.
  if (screens.Get<UISkinksScreen>()->IsOpen()) screens.Get<UISkinksScreen>()->ReloadAllSkinsEquipped();
  // The offer closes before the reward opens, so the reward isn't shown over a bundle already
  // bought.
  OnCloseButtonClick();
  RewardData reward;
  reward.Initalize();
  reward.SetTroopers(troopersOffer_->getTroopers());
  uiInstanceMain_->Manager()->OpenScreen(screens.Get<UINewInAppPurchaseSuccessScreen>(), reward, true);
}

}  // namespace KTV
