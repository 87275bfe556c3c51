#include "ui/home/friends/FBLoginContainer.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/economy/QuickPurchase.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"
#include "game/levels/modes/EndlessLevelController.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/friends/FacebookLogin.h"
#include "ui/home/friends/MissionFriends.h"
#include "ui/home/leaderboard/UILeaderboardPopupScreen.h"
#include "ui/level/scores/UIGameplayScores.h"
#include "ui/store/offers/UIConvertScreen.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f;
constexpr int USUAL_PRICE = 300;  // gold

void describe(engine::Type<FBLoginContainer>& type) {
  using T = FBLoginContainer;
  type.field("canvasGroup", &T::canvasGroup_).fromChildren().required();
  type.field("loginButton", &T::loginButton_).required();
  type.field("leaderBoardButton", &T::leaderBoardButton_).required();
  type.field("playButton", &T::playButton_).required();
  type.field("playForAdButton", &T::playForAdButton_).required();
  type.field("playForGoldButton", &T::playForGoldButton_).required();
  type.field("loginDesc", &T::loginDesc_).required();
  type.field("playForGoldText", &T::playForGoldText_).required();
  type.field("loginRewardDesc", &T::loginRewardDesc_);
  type.field("playForGoldStr", &T::playForGoldStr_);
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.method("OnLeaderboardClick", &T::OnLeaderboardClick);
  type.method("OnLoginClick", &T::OnLoginClick);
  type.method("OnPlayButtonClick", &T::OnPlayButtonClick);
}
static engine::Registered<FBLoginContainer> registered;

static kvlib::FBManager& Friends() { return kvlib::GCore::get().getFBManager(); }

void FBLoginContainer::Initalize() {
  playForGoldText_->setText(playForGoldStr_.format(USUAL_PRICE));
  playForGoldButton_->setActive(false);
  playForAdButton_->setActive(false);
  playButton_->setActive(true);
  loadingPanel_->StopLoading();
  const bool canLogIn = !Friends().isFBLoggedIn() && kvlib::GCore::get().isFBBackendAvailable();
  loginButton_->setActive(canLogIn);
  leaderBoardButton_->setActive(!canLogIn);
  loginDesc_->setText(loginRewardDesc_.format(Friends().getLoginRewardInCrystals()));
  loginDesc_->object().setActive(canLogIn && !Friends().hasLoginReward());
}

void FBLoginContainer::SetMissionState(std::shared_ptr<kvlib::MissionState> missionState, bool hasPlayPrice,
                                       kvlib::PurchaseCurrency currency, int price) {
  missionState_ = std::move(missionState);
  const bool isForAd = hasPlayPrice && currency == kvlib::PurchaseCurrency::Ad;
  const bool isForGold = hasPlayPrice && !isForAd;
  if (isForGold) playForGoldText_->setText(playForGoldStr_.format(price));
  playForGoldButton_->setActive(isForGold);
  playForAdButton_->setActive(isForAd);
  playButton_->setActive(!hasPlayPrice);
}

void FBLoginContainer::OnLeaderboardClick() {
  if (!missionState_) return;
  uIInstanceMain_->Manager()->OpenScreen(uIInstanceMain_->Screens().Get<UILeaderboardPopupScreen>(), missionState_,
                                         true);
}

void FBLoginContainer::SetUsable(bool isUsable) {
  canvasGroup_->setInteractable(isUsable);
  if (isUsable) {
    engine::tweenAlpha(*canvasGroup_, 1, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
  } else {
    canvasGroup_->setAlpha(0);
  }
}

void FBLoginContainer::Wait() {
  SetUsable(false);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_BLUE);
}

void FBLoginContainer::OnLoginClick() {
  Wait();
  LoginToFacebook([self = base::Ref(this)](bool status, bool) {
    if (!self) return;
    self->loadingPanel_->StopLoading();
    if (status) self->Initalize();
    self->SetUsable(true);
  });
}

// --- off into the mission ---

void FBLoginContainer::OnPlayButtonClick() {
  if (!missionState_) return;
  Wait();
  const kvlib::MissionType missionType = missionState_->missionType;
  Friends().startMission(
      missionType,
      [self = base::Ref(this)](const std::shared_ptr<kvlib::MissionState>& missionState, const Purchase& purchase) {
        if (self) self->OnMissionStarted(missionState, purchase);
      },
      [scores = gameplayScores_, road = endlessLevelController_, missionType](std::vector<kvlib::FBScore> list) {
        OnFriendsScores(*scores, *road, missionType, std::move(list));
      });
}

void FBLoginContainer::OnMissionStarted(const std::shared_ptr<kvlib::MissionState>& missionState,
                                        const Purchase& purchase) {
  if (!missionState) {
    loadingPanel_->StopLoading();
    SetUsable(true);
    UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(engine::Texts::get("errors/no_internet"), true);
  } else if (!purchase) {  // it costs nothing
    loadingPanel_->StopLoading();
  } else if (purchase->hasSuccess()) {
    OnPaid(true);
  } else {
    Pay(purchase);
  }
}

void FBLoginContainer::Pay(const Purchase& purchase) {
  const auto paid = [self = base::Ref(this)](bool status) {
    if (self) self->OnPaid(status);
  };
  if (purchase->purchaseWillPlayAd())
    return purchase->purchaseQuickProduct(uIInstanceMain_->GetPurchaseLocation(), paid);
  SetUsable(true);
  const auto beforeStore = [self = base::Ref(this)] {
    if (!self) return;
    self->loadingPanel_->StopLoading();
    self->uIInstanceMain_->UnloadMap();
  };
  uIInstanceMain_->Manager()->OpenScreen(uIInstanceMain_->Screens().Get<UIConvertScreen>(),
                                         UIConvertScreenData(purchase, false, paid, beforeStore), true);
}

void FBLoginContainer::OnPaid(bool status) {
  loadingPanel_->StopLoading();
  if (status) {
    uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>()->UpdateGoldAmount(-1);
  } else {
    SetUsable(true);
  }
}

}  // namespace KTV
