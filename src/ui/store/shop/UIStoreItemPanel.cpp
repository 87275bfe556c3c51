#include "ui/store/shop/UIStoreItemPanel.h"

#include <charconv>

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/StoreManager.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/shop/StoreVisualData.h"

namespace KTV {

void describe(engine::Type<UIStoreItemPanel>& type) {
  using T = UIStoreItemPanel;
  type.field("itemTitleText", &T::itemTitleText_);
  type.field("itemValueText", &T::itemValueText_);
  type.field("buyButtonText", &T::buyButtonText_).required();
  type.field("buyButton", &T::buyButton_).required();
  type.field("preloader", &T::preloader_).fromChildren();
  type.method("OnBuyButtonClick", &T::OnBuyButtonClick);
}

void UIStoreItemPanel::Show(engine::Object* object, bool visible) const {
  if (object) object->setActive(visible);
}

void UIStoreItemPanel::Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) {
  storeProduct_ = std::move(metaProduct);
  onPreBuyCB_ = std::move(onBuyClickCB);
  onCancelBuyCB_ = std::move(onCancelBuyCB);
  ReloadData(false);
}

static bool ParseNumber(const std::string& text, int& number) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}

int UIStoreItemPanel::PriceInCrystals() const {
  int price = 0;
  return storeProduct_->product && ParseNumber(storeProduct_->product->price, price) ? price : 0;
}

std::string UIStoreItemPanel::PriceText() const {
  if (storeProduct_->canConsumeWithoutPurchase()) return "";
  if (storeProduct_->isFree()) return engine::Texts::get("cards/free");
  if (storeProduct_->canMakeQuickPurchase()) {
    return engine::format("<sprite=3> {0:N0}", storeProduct_->offerPriceInCrystals);
  }
  int price = 0;
  const std::string text = storeProduct_->product ? storeProduct_->product->price : "";
  const bool isInCrystals = StoreVisualData::IsPriceInCrystals(storeProduct_->id) && ParseNumber(text, price);
  return isInCrystals ? engine::format("<sprite=3> {0:N0}", price) : text;
}

void UIStoreItemPanel::ReloadData(bool) {
  if (itemTitleText_) itemTitleText_->setText(storeVisualData_->GetProductNameFromId(storeProduct_->id));
  if (itemValueText_ && !storeProduct_->onGetChest && storeProduct_->product) {
    itemValueText_->setText(engine::format("{0:N0}", storeProduct_->getAmount()));
  }
  buyButtonText_->setText(PriceText());
  StopPreloader();
}

void UIStoreItemPanel::StopPreloader() {
  Show(&buyButton_->object(), true);
  if (preloader_) preloader_->StopLoading();
}

void UIStoreItemPanel::SetInputEnabled(bool enabled) {
  inputEnabled_ = enabled;
  buyButton_->setInteractable(enabled);
}

// --- buying ---

void UIStoreItemPanel::OnBuyButtonClick() {
  if (!inputEnabled_) return;
  const bool costsCrystals = !storeProduct_->canMakeQuickPurchase() && !storeProduct_->isFree() &&
                             StoreVisualData::IsPriceInCrystals(storeProduct_->id);
  if (!costsCrystals) return OnPurchaseConfirmedClick(true);
  const int price = PriceInCrystals();
  if (userInfo_->Crystals() < price) {
    const std::string text = engine::Texts::get("errors/not_enugh_crystals");
    return UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(text, true);
  }
  const auto answer = [self = base::Ref(this)](bool confirmed) {
    if (self) self->OnPurchaseConfirmedClick(confirmed);
  };
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIConfirmScreen>(),
                                         UIConfirmScreenData(ConfirmType::CT_CRYSTALS, answer, false, price,
                                                             storeVisualData_->GetProductNameFromId(storeProduct_->id)),
                                         true);
}

void UIStoreItemPanel::OnPurchaseStarts() {
  Show(&buyButton_->object(), false);
  if (preloader_) preloader_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  if (onPreBuyCB_) onPreBuyCB_();
}

void UIStoreItemPanel::OnPurchaseConfirmedClick(bool confirmed) {
  if (!confirmed) return;
  const bool isTaken = storeProduct_->isFree() && !storeProduct_->canPurchaseProduct();
  if (isTaken) return ReloadData(false);  // on another device
  OnPurchaseStarts();
  if (storeProduct_->canMakeQuickPurchase()) return QuickPurchaseProduct();
  kvlib::GCore::get().getStoreManager().purchase(storeProduct_, uiInstanceMain_->GetPurchaseLocation());
}

void UIStoreItemPanel::QuickPurchaseProduct() {
  const int price = storeProduct_->offerPriceInCrystals;
  if (userInfo_->Crystals() < price) return OnSpendCrystalsConfirmed(true);  // it asks for more
  const auto answer = [self = base::Ref(this)](bool confirmed) {
    if (self) self->OnSpendCrystalsConfirmed(confirmed);
  };
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIConfirmScreen>(),
                                         UIConfirmScreenData(ConfirmType::CT_CRYSTALS, answer, true, price,
                                                             storeVisualData_->GetProductNameFromId(storeProduct_->id)),
                                         true);
}

void UIStoreItemPanel::OnSpendCrystalsConfirmed(bool confirmed) {
  if (!confirmed) return OnFinalPurchaseSuccess(false);
  kvlib::GCore& core = kvlib::GCore::get();
  storedQuickPurchase_ = storeProduct_->purchase(core.getStoreManager(), core, uiInstanceMain_->GetPurchaseLocation());
  if (storedQuickPurchase_->hasSuccess()) return OnFinalPurchaseSuccess(true);
  const auto onChange = [self = base::Ref(this)](bool succeeded) {
    if (self) self->OnFinalPurchaseSuccess(succeeded);
  };
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIConvertScreen>(),
                                         UIConvertScreenData(storedQuickPurchase_, true, onChange, {}), true);
}

void UIStoreItemPanel::OnFinalPurchaseSuccess(bool success) {
  const std::shared_ptr<kvlib::QuickPurchase> purchase = std::exchange(storedQuickPurchase_, nullptr);
  if (!success || !purchase) {
    if (onCancelBuyCB_) onCancelBuyCB_();
    return ReloadData(false);
  }
  const std::shared_ptr<kvlib::ProductPurchaseResult> result = purchase->getProductPurchaseResult();
  UIPlayerStatusScreen& status = *uIInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>();
  if (result->crystalsCount == 0 && !result->isCrystalsProduct) status.UpdateCrystalsAmount(-1);
  if (result->goldCount == 0 && !result->isGoldProduct) status.UpdateGoldAmount(-1);
  uiInstanceMain_->UIInAppManager()->HandleInAppCB(result);
}

}  // namespace KTV
