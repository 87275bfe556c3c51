// The kinds of ware that UIStoreItemPanel.h names beside the common one.
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/store/shop/StoreVisualData.h"
#include "ui/store/shop/UIStoreItemPanel.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

// --- a currency ---

void describe(engine::Type<UIStoreProductItemPanel>& type) {
  type.base<UIStoreItemPanel>();
  type.field("productImage", &UIStoreProductItemPanel::productImage_).required();
}
static engine::Registered<UIStoreProductItemPanel> registeredProduct;

void UIStoreProductItemPanel::Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) {
  UIStoreItemPanel::Initalize(std::move(metaProduct), std::move(onBuyClickCB), std::move(onCancelBuyCB));
  productImage_->setPicture(storeVisualData_->GetSpriteFromProductId(MetaProduct()->id));
}

// --- for an advert ---

constexpr float AFTER_AD_DELAY = 0.5f;

void describe(engine::Type<UIStoreFreePanel>& type) {
  using T = UIStoreFreePanel;
  type.base<UIStoreItemPanel>();
  type.field("countdownLabel", &T::countdownLabel_).required();
  type.field("countdown", &T::countdown_).required();
  type.field("adButton", &T::adButton_).required();
  type.field("glow", &T::glow_);
  type.field("productImage", &T::productImage_).required();
}
static engine::Registered<UIStoreFreePanel> registeredFree;

void UIStoreFreePanel::Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) {
  UIStoreItemPanel::Initalize(std::move(metaProduct), std::move(onBuyClickCB), std::move(onCancelBuyCB));
  productImage_->setPicture(storeVisualData_->GetSpriteFromProductId(MetaProduct()->id));
  stop(timer_);
  timer_ = start(CountDown());
}

// The store only covers itself: the advert needs its input.
void UIStoreFreePanel::OnPurchaseStarts() {
  UIStoreScreen::IsForAd = true;
  UIStoreItemPanel::OnPurchaseStarts();
  UIStoreScreen::IsForAd = false;
  Show(adButton_, false);
  Show(countdown_, false);
}

void UIStoreFreePanel::ReloadButtonState() {
  const Product& product = MetaProduct();
  const bool forAd = product->freeProductIsCurrentlyPurchasableByWatchingAVeryNiceAndVeryEducationalAd();
  const bool now = !forAd && product->canPurchaseProduct();
  Show(adButton_, forAd);
  Show(&buyButton_->object(), now);
  Show(countdown_, !forAd && !now);
  Show(glow_, forAd || now);
  ShowTimeLeft();
}

void UIStoreFreePanel::ShowTimeLeft() {
  const int left = static_cast<int>(MetaProduct()->getTimeLeft());
  countdownLabel_->setText(engine::format("{0:00}:{1:00}:{2:00}", left / 3600, left / 60 % 60, left % 60));
}

engine::Routine UIStoreFreePanel::CountDown() {
  for (;;) {
    ShowTimeLeft();
    if (MetaProduct()->getTimeLeft() <= 0 && inputEnabled_) StopPreloader();
    co_await engine::realSeconds(1);
  }
}

void UIStoreFreePanel::StopPreloader() {
  if (preloader_) preloader_->StopLoading();
  ReloadButtonState();
}

void UIStoreFreePanel::ReloadData(bool afterAdExperience) {
  if (!afterAdExperience) return UIStoreItemPanel::ReloadData(false);
  Show(adButton_, false);
  Show(&buyButton_->object(), false);
  Show(countdown_, false);
  engine::callAfter(AFTER_AD_DELAY,
                    [this, product = MetaProduct()] {
                      if (product == MetaProduct()) UIStoreItemPanel::ReloadData(false);
                    })
      .owner(*this)
      .unscaled();
}

// --- a chest ---

void describe(engine::Type<UIStoreChestPanel>& type) {
  using T = UIStoreChestPanel;
  type.base<UIStoreItemPanel>();
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("openButton", &T::openButton_).required();
  type.field("tierString", &T::tierString_);
  type.method("OnOpenChest", &T::OnOpenChest);
}
static engine::Registered<UIStoreChestPanel> registeredChest;

void UIStoreChestPanel::Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) {
  UIStoreItemPanel::Initalize(std::move(metaProduct), std::move(onBuyClickCB), std::move(onCancelBuyCB));
  ShowChest();
  itemValueText_->setText(tierString_.format(MetaProduct()->chest()->getTier()));
}

// One that is paid isn't for sale.
void UIStoreChestPanel::StopPreloader() {
  UIStoreItemPanel::StopPreloader();
  const bool isBought = MetaProduct()->isChestReadyForOpen();
  Show(&buyButton_->object(), !isBought);
  Show(openButton_, isBought);
}

void UIStoreChestPanel::ShowChest() {
  if (!uiChestObject_) uiChestObject_ = uiChestSpawner_->Spawn(*chestPlaceholder_, UIChestSpawner::SCALE_NORMAL);
  uiChestObject_->Initalize(MetaProduct()->chest().get());
  uiChestObject_->PlayIdleAnimaiton();
  uiChestObject_->TweenButton()->clicked().clear();
  uiChestObject_->TweenButton()->clicked().add(base::method<&UIStoreChestPanel::OnOpenChestDetails>(this));
}

void UIStoreChestPanel::OnOpenChestDetails() {
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  screens.Get<UIChestDetailsPopupScreen>()->OpenAbove(*screens.Get<UIStoreScreen>(), ChestDetailsData(MetaProduct()));
}

void UIStoreChestPanel::OnOpenChest() {
  if (openChestHelper_->IsOpeningChest()) return;
  if (!MetaProduct()->isChestReadyForOpen()) return StopPreloader();  // another device has opened it
  const std::shared_ptr<kvlib::Chest> chest = MetaProduct()->chest();
  openChestHelper_->StorePendingOpenChest(chest);
  chest->openChest([self = base::Ref(this), chest, helper = openChestHelper_](
                       bool success, const std::shared_ptr<kvlib::ChestOpenResult>& result) {
    helper->RemovePendingOpenChest(chest);
    if (!self || !self->uiChestObject_) return;  // the player has left the store
    if (!success || !result) {
      return UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
    }
    ScreenRegistry& screens = self->uiInstanceMain_->Screens();
    self->uiChestObject_->TweenButton()->clicked().clear();
    self->openChestScreenBroker_->OpenScreenWithOpenedChest(
        self->uiInstanceMain_->Manager(), screens.Get<UIStoreScreen>(), screens.Get<UIOpenChestScreen>(),
        screens.Get<UIStoreScreen>(), screens.Get<UIOpenChestScreen>()->ChestPlaceholder(), self->uiChestObject_.get(),
        result);
    self->uiChestObject_ = {};
  });
}

void UIStoreChestPanel::UpdateChestAlphaWithDuration(float alpha, float duration) {
  if (!uiChestObject_) return;
  engine::tweenAlpha(uiChestObject_->SkeletonGraphic(), alpha, duration).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIStoreChestPanel::OnDespawn() {
  openChestHelper_->CancalAllPendingOpenedChests();
  uiChestSpawner_->Despawn(uiChestObject_.get());
  uiChestObject_ = {};
}

}  // namespace KTV
