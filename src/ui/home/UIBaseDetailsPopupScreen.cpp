#include "ui/home/UIBaseDetailsPopupScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/QuickPurchase.h"
#include "engine/core/Time.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/UIOverallTimmer.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/framework/widgets/UIAsset.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/home/base/UIBaseActionsContainer.h"
#include "ui/home/base/UIBaseContainer.h"
#include "ui/store/offers/UIConvertScreen.h"

namespace KTV {

constexpr float MOST_WAITING = 3;  // seconds, for the picture

void describe(engine::Type<UIBaseDetailsPopupScreen>& type) {
  using T = UIBaseDetailsPopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("baseActionsContainer", &T::baseActionsContainer_).fromChildren().required();
  type.field("assetLoaderBase", &T::assetLoaderBase_).fromChildren().required();
  type.method("OnPurchaseClick", &T::OnPurchaseClick);
}
static engine::Registered<UIBaseDetailsPopupScreen> registered;

static kvlib::HomeBase& HomeBase() { return kvlib::GCore::get().getHomeBase(); }

void UIBaseDetailsPopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  const auto* screenData = std::any_cast<UIHomeBaseScreenData>(&data);
  afterPurchase_ = screenData && screenData->afterPurchase && HomeBase().getLevel() > 1;
  baseContainer_ = {};
  assetLoaderBase_->OnScreenEnter(uiInstance_, this, UIAssetType::BASE_CONTAINER, [this](UIAsset* asset) {
    baseContainer_ = asset->get<UIBaseContainer>();
    baseContainer_->InitalizeWithLevel(HomeBase().getLevel() - (afterPurchase_ ? 1 : 0), false, {});
  });
  UIOverallTimmer::Instance()->Hide(0.1f);
  ShowLevel();
}

void UIBaseDetailsPopupScreen::ShowLevel() {
  const int level = HomeBase().getLevel() - (afterPurchase_ ? 1 : 0);
  const bool hasNext = !HomeBase().isMaxLevel() && !afterPurchase_;
  baseActionsContainer_->InitalizeWithLevel(level, hasNext ? HomeBase().getNextUpgradePriceInCrystals() : 0);
  baseActionsContainer_->SetBuying(false);
  baseActionsContainer_->PurchaseButton()->setInteractable(true);
}

void UIBaseDetailsPopupScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  if (afterPurchase_) start(ShowWhatWasBought());
}

engine::Routine UIBaseDetailsPopupScreen::ShowWhatWasBought() {
  UpdateInteractableState(false, false);
  for (float waited = 0; !baseContainer_ && waited < MOST_WAITING; waited += engine::Time::realDelta()) {
    co_await engine::nextFrame();
  }
  afterPurchase_ = false;
  AnimateUpgrade();
  UpdateInteractableState(true, true);
}

// Back from buying crystals, however that ended.
void UIBaseDetailsPopupScreen::OnFocusGained() {
  UIBaseMainScreen::OnFocusGained();
  baseActionsContainer_->SetBuying(false);
}

void UIBaseDetailsPopupScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  if (baseContainer_) baseContainer_->CancelUpgradeAnimation();
  baseActionsContainer_->CancelAnimateChange();
  baseActionsContainer_->SetBuying(false);
  assetLoaderBase_->OnScreenExit();
}

// --- the next level ---

void UIBaseDetailsPopupScreen::OnPurchaseClick() {
  if (!IsInteractable() || HomeBase().isMaxLevel()) return;
  const int price = HomeBase().getNextUpgradePriceInCrystals();
  if (userInfo_->Crystals() < price) return OnPurchaseConfirmedClick(true);  // it asks for more
  const auto answer = [self = base::Ref(this)](bool confirm) {
    if (self) self->OnPurchaseConfirmedClick(confirm);
  };
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIConfirmScreen>(),
                        UIConfirmScreenData(ConfirmType::CT_CRYSTALS, answer, false, price,
                                            engine::Texts::format("base/next", HomeBase().getLevel() + 1)),
                        true);
}

void UIBaseDetailsPopupScreen::OnPurchaseConfirmedClick(bool confirm) {
  if (!confirm) return;
  baseActionsContainer_->SetBuying(true);
  std::shared_ptr<kvlib::QuickPurchase> purchase = HomeBase().purchaseUpgrade();
  if (purchase->hasSuccess()) return OnFinalPurchaseSuccess(true);
  const auto onChange = [self = base::Ref(this)](bool succeeded) {
    if (self) self->OnFinalPurchaseSuccess(succeeded);
  };
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIConvertScreen>(),
                        UIConvertScreenData(std::move(purchase), false, onChange, {}), true);
}

void UIBaseDetailsPopupScreen::OnFinalPurchaseSuccess(bool success) {
  baseActionsContainer_->SetBuying(false);
  if (!success) return;
  UIPlayerStatusScreen& status = *playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
  status.UpdateCrystalsAmount(-1);
  status.UpdateGoldAmount(-1);
  AnimateUpgrade();
}

void UIBaseDetailsPopupScreen::AnimateUpgrade() {
  if (!baseContainer_) return ShowLevel();
  baseActionsContainer_->PurchaseButton()->setInteractable(false);
  baseContainer_->UpgradeLevel([this] {
    baseContainer_->InitalizeWithLevel(HomeBase().getLevel(), true,
                                       [this] { baseActionsContainer_->AnimateChange([this] { ShowLevel(); }, {}); });
  });
}

}  // namespace KTV
