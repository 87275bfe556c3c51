#include "ui/store/UIInAppManager.h"

#include <stdexcept>

#include "GCore/economy/ProductPurchaseResult.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/level/RewardData.h"
#include "ui/level/UIGameplayScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/daily/UIClaimDailyCardPopupScreen.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/shop/UIStoreItemPanel.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

static engine::Registered<UIInAppManager> registered;

namespace {

RewardData rewardsOf(const kvlib::ProductPurchaseResult& result) {
  RewardData data;
  if (result.isCrystalsProduct || result.isGoldProduct || result.isTokensProduct) {
    data.InitalizeWithCrystalsAndGoldAndTokens(result.isCrystalsProduct ? result.count : 0,
                                               result.isGoldProduct ? result.count : 0,
                                               result.isTokensProduct ? result.count : 0);
  } else if (result.chest) {
    data.Initalize();
    data.SetSingleChest(result.chest);
    data.ShouldReloadStore = true;  // it can be bought again once this one is open
  } else {
    data.InitalizeWithCrystalsAndGoldAndTokens(result.crystalsCount, result.goldCount, 0);
    data.SetChestOpenResults(result.chestOpenResult);
    data.SetCards(result.cardsMeta);
    data.ShouldReloadStore = true;
    data.IsClaimable = result.claimed;
  }
  return data;
}

}  // namespace

void UIInAppManager::HandleInAppCB(Result productPurchaseResult) {
  const kvlib::ProductPurchaseResult& result = *productPurchaseResult;
  if (!uiInstanceMain_->Manager()) {  // the hub isn't there yet
    if (result.status && !result.restored) inAppProducts_.push_back(std::move(productPurchaseResult));
    return;
  }
  UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  UIChestDetailsPopupScreen* details = screens.Get<UIChestDetailsPopupScreen>();
  const bool hasDetails = manager.IsScreenOpen(details), hasStore = manager.IsScreenOpen(screens.Get<UIStoreScreen>());
  if (hasDetails) {
    details->StopLoading(true);
    details->EnableButtonInput();
  } else if (hasStore) {
    screens.Get<UIStoreScreen>()->EnableButtonInput();
  }
  if (manager.IsScreenOpen(screens.Get<UISpecialOfferScreen>())) screens.Get<UISpecialOfferScreen>()->StopLoading();
  const auto say = [](const char* term, bool isError = true) {
    UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(engine::Texts::get(term), isError);
  };
  if (!result.status) {
    if (hasDetails) details->ShowBuyButton();
    ReloadFreeTile(result.id, false);
    return result.isToCome ? say("errors/purchase_waits", false) : say("errors/error_purchase");
  }
  if (result.restored) return say("label/restore_purchase");
  if (hasDetails) manager.CloseScreen(details, true);
  if (manager.IsScreenOpen(screens.Get<UISpecialOfferScreen>()))
    manager.CloseScreen(screens.Get<UISpecialOfferScreen>(), true);
  OnInAppPurchaseSuccess(std::move(productPurchaseResult));
}

void UIInAppManager::ReloadFreeTile(const std::string& id, bool afterAdExperience) const {
  UIStoreScreen* store = uiInstanceMain_->Screens().Get<UIStoreScreen>();
  if (!uiInstanceMain_->Manager()->IsScreenOpen(store)) return;
  UIStoreFreePanel* tile = id == "d_free" ? store->StoreFreeCrystalsPanel() : nullptr;
  if (id == "g_free") tile = store->StoreFreeGoldPanel();
  if (tile) tile->ReloadData(afterAdExperience);
}

bool UIInAppManager::CanPresentNow() const {
  const UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
  const ScreenRegistry& screens = uiInstanceMain_->Screens();
  const UIScreenManagerMainPermanent* level = uIInstancePermanent_->Manager();
  const bool isInLevel = level && level->IsScreenOpen(uIInstancePermanent_->Screens().Get<UIGameplayScreen>());
  // A screen that rests and takes no input is about to open the next one, which would lie below the rewards.
  const ScreenBase* top = manager.GetScreenOnTop();
  const bool isUnderWay = top && !top->IsInteractable() && !manager.IsAnyScreenAnimating();
  return top && !isUnderWay && !isInLevel && !manager.IsScreenOpen(screens.Get<UIOpenChestScreen>()) &&
         !manager.IsScreenOpen(screens.Get<UIClaimDailyCardPopupScreen>()) &&
         !manager.IsScreenOpen(screens.Get<UIConfirmScreen>());
}

void UIInAppManager::OnInAppPurchaseSuccess(Result result) {
  UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  if (CanPresentNow()) {
    ReloadFreeTile(result->id, true);
    if (result->card) {  // one of today's
      return manager.OpenScreen(screens.Get<UIClaimDailyCardPopupScreen>(),
                                UIClaimCardScreenData(result->card, result->count), true);
    }
    if (!manager.IsScreenOpen(screens.Get<UINewInAppPurchaseSuccessScreen>())) {
      return manager.OpenScreen(screens.Get<UINewInAppPurchaseSuccessScreen>(), rewardsOf(*result), true);
    }
  }
  inAppProducts_.push_back(std::move(result));
}

bool UIInAppManager::onInAppScreenClosed() {
  const bool isInStore = uiInstanceMain_->Manager()->IsScreenOpen(uiInstanceMain_->Screens().Get<UIStoreScreen>());
  if (!HasPendingProductsToShow() || !isInStore) return false;
  OnHomeScreenReached();
  return true;
}

void UIInAppManager::OnHomeScreenReached() {
  if (inAppProducts_.empty()) throw std::logic_error("OnHomeScreenReached -> NO PRODUCTS");
  const Result result = inAppProducts_.front();
  inAppProducts_.pop_front();
  if (result->card) {
    return uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIClaimDailyCardPopupScreen>(),
                                                  UIClaimCardScreenData(result->card, result->count), true);
  }
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UINewInAppPurchaseSuccessScreen>(),
                                         rewardsOf(*result), true);
}

}  // namespace KTV
