/*
 * Fills a bundle panel and lets the player take a bundle that needs no payment. Initalize leaves
 * the product and callbacks to the base class, then shows a part for each kind of reward the
 * product holds. A claim locks the button, starts the preloader and waits for the result, which
 * either reloads the panel or closes the offer screen and goes on to the in-app manager.
 */
#include "ui/store/offers/UIStoreSpecialItemPanel.h"

#include "engine/core/Type.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/UIStoreSpecialRewardContainer.h"
#include "ui/store/offers/UIStoreSpecialRewardDescPanel.h"

namespace KTV {

constexpr engine::Color WHITE{1, 1, 1, 1};

void describe(engine::Type<UIStoreSpecialItemPanel>& type) {
  using T = UIStoreSpecialItemPanel;
  type.base<UIStoreItemPanel>();
  type.field("descPanel", &T::descPanel_).fromChildren().required();
  type.field("crystalsItem", &T::crystalsItem_).required();
  type.field("goldItem", &T::goldItem_).required();
  type.field("chestsItem", &T::chestsItem_).required();
  type.field("crystalsStr", &T::crystalsStr_);
  type.field("goldStr", &T::goldStr_);
  type.method("OnClaimButtonClick", &T::OnClaimButtonClick);
}
static engine::Registered<UIStoreSpecialItemPanel> registered;

void UIStoreSpecialItemPanel::Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) {
  UIStoreItemPanel::Initalize(std::move(metaProduct), std::move(onBuyClickCB), std::move(onCancelBuyCB));
  // The argument was moved into the base class, so from here on the product is read back from
  // there.
  const Product& product = MetaProduct();
  Show(&crystalsItem_->object(), product->crystals > 0);
  Show(&goldItem_->object(), product->gold > 0);
  Show(&chestsItem_->object(), product->chestCount > 0);
  crystalsItem_->InitalizeWithCurrency(product->crystals, WHITE, crystalsStr_.get());
  goldItem_->InitalizeWithCurrency(product->gold, WHITE, goldStr_.get());
  // The chest part dereferences the product's chest, so it is filled only when the count is above
  // zero.
  if (product->chestCount > 0) chestsItem_->InitalizeWithMetaProduct(product, product->chestCount, WHITE);
}

void UIStoreSpecialItemPanel::ReloadData(bool) {
  UIStoreItemPanel::ReloadData(false);
  descPanel_->Initalize(MetaProduct());
}

void UIStoreSpecialItemPanel::OnClaimButtonClick() {
  if (!MetaProduct()->canConsumeWithoutPurchase()) return OnCloseButtonClick();
  buyButton_->setInteractable(false);
  if (preloader_) preloader_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  // The panel may be gone when the answer comes, so it is held by a checked reference. The in-app
  // manager is captured apart from it, and a result still reaches it without the panel.
  const auto onClaimed = [self = base::Ref(this), inApps = uiInstanceMain_->UIInAppManager()](
                             std::shared_ptr<kvlib::ProductPurchaseResult> result) {
    if (self) {
      self->buyButton_->setInteractable(true);
      self->StopPreloader();
      // No result means that nothing was taken: the button works again, the panel is reloaded and
      // the screen stays open for another try.
      if (!result) return self->ReloadData(false);
      self->OnCloseButtonClick();
    }
    if (result) inApps->HandleInAppCB(std::move(result));
  };
  MetaProduct()->consumeWithoutPurchase(uiInstanceMain_->GetPurchaseLocation(), onClaimed);
}

void UIStoreSpecialItemPanel::OnCloseButtonClick() {
  ScreenBase* screen = uiInstanceMain_->Screens().Get<UISpecialOfferScreen>();
  if (screen->IsOpen()) uiInstanceMain_->Manager()->CloseScreen(screen, true);
}

}  // namespace KTV
