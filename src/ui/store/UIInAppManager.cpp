#include "ui/store/UIInAppManager.h"

#include <stdexcept>

#include "GCore/economy/ProductPurchaseResult.h"
#include "engine/core/Type.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/level/RewardData.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"

namespace KTV {

void describe(engine::Type<UIInAppManager>& type) {
  type.field("uiInstanceMain", &UIInAppManager::uiInstanceMain_).onlyAsset();
}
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

void UIInAppManager::HandleInAppCB(std::shared_ptr<kvlib::ProductPurchaseResult> productPurchaseResult) {
  if (productPurchaseResult->status && !productPurchaseResult->restored) {
    inAppProducts_.push_back(std::move(productPurchaseResult));
  }
}

void UIInAppManager::OnHomeScreenReached() {
  if (inAppProducts_.empty()) throw std::logic_error("OnHomeScreenReached -> NO PRODUCTS");
  const auto result = inAppProducts_.front();
  inAppProducts_.pop_front();
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().NewInAppPurchaseSuccessScreen(), rewardsOf(*result),
                                         true);
}

}  // namespace KTV
