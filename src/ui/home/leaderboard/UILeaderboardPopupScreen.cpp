#include "ui/home/leaderboard/UILeaderboardPopupScreen.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/MissionState.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/friends/FBNewLoginContainer.h"
#include "ui/home/leaderboard/Leaderboard.h"
#include "ui/home/leaderboard/LeaderboardPeriodInfo.h"
#include "ui/home/leaderboard/LeaderboardPodium.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f;
constexpr float LONGEST_LOADING = 20;  // then it counts as failed, so that nobody waits for a lost answer

void describe(engine::Type<UILeaderboardPopupScreen>& type) {
  using T = UILeaderboardPopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("loadingPanel", &T::loadingPanel_).required();
  type.field("contentCanvasGroup", &T::contentCanvasGroup_).required();
  type.field("scrollCanvasGroup", &T::scrollCanvasGroup_).required();
  type.field("leaderboard", &T::leaderboard_).fromChildren().required();
  type.field("podium", &T::podium_).fromChildren().required();
  type.field("leaderboardTabs", &T::leaderboardTabs_).fromChildren().required();
  type.field("periodTabs", &T::periodTabs_).fromChildren().required();
  type.field("leaderboardPeriodInfo", &T::leaderboardPeriodInfo_).fromChildren().required();
  type.field("titleText", &T::titleText_).required();
  type.field("descText", &T::descText_).required();
  type.field("dailyTitle", &T::dailyTitle_);
  type.field("dailyDesc", &T::dailyDesc_);
  type.field("weeklyTitle", &T::weeklyTitle_);
  type.field("weeklyDesc", &T::weeklyDesc_);
  type.field("noLeaderboardText", &T::noLeaderboardText_).required();
  type.field("retryContainer", &T::retryContainer_).required();
  type.field("tabsContainer", &T::tabsContainer_).required();
  type.field("fbLoginContainer", &T::fbLoginContainer_).fromChildren().required();
  type.method("OnRetryButtonClick", &T::OnRetryButtonClick);
}
static engine::Registered<UILeaderboardPopupScreen> registered;

// --- coming and going ---

void UILeaderboardPopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  periodTabs_->OnScreenEnter();
  const auto* given = std::any_cast<std::shared_ptr<kvlib::MissionState>>(&data);
  missionState_ = given ? *given : nullptr;
  CompleteReloadData();
}

void UILeaderboardPopupScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  ++request_;
  leaderboardPeriodInfo_->OnScreenExit();
}

void UILeaderboardPopupScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  leaderboard_->OnScreenClose();
}

void UILeaderboardPopupScreen::PerformBack() {
  if (!IsOpen()) return;
  CloseSelf();
  if (Manager()->OpenScreensCount() > 0) return;  // back to the map, above which it was opened
  sceneTransitionController_->OnOpenHomeScreen();
}

void UILeaderboardPopupScreen::TakeInput() {
  if (Manager()->IsScreenOnTop(this) && !IsAnimating) UpdateInteractableState(true, false);
}

// --- scores ---

void UILeaderboardPopupScreen::CompleteReloadData() {
  leaderboardPeriodInfo_->Initialize(missionState_);
  contentCanvasGroup_->setAlpha(0);
  scrollCanvasGroup_->setAlpha(1);  // a failure may have left it unseen
  tabsContainer_->setActive(kvlib::GCore::get().getFBManager().isFBLoggedIn());
  fbLoginContainer_->Initalize({}, [this](bool) {
    if (IsOpen()) CompleteReloadData();
  });
  InitScoreRows(true);
}

void UILeaderboardPopupScreen::Fade(engine::CanvasGroup& group, float alpha) {
  engine::tweenAlpha(group, alpha, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UILeaderboardPopupScreen::InitScoreRows(bool isInital) {
  UpdateInteractableState(false, false);
  retryContainer_->setActive(false);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_BLUE);
  Fade(isInital ? *contentCanvasGroup_ : *scrollCanvasGroup_, 0);
  engine::callAfter(FADE_DURATION, [this, isInital, request = ++request_] {
    if (request == request_) LoadScores(isInital, request);
  }).owner(*this);
}

void UILeaderboardPopupScreen::LoadScores(bool isInital, int request) {
  if (!missionState_) return OnAnswer(isInital, false, {});
  const auto answer = [self = base::Ref(this), isInital, request](bool ok, const Scores& scores) {
    if (self && request == self->request_) self->OnAnswer(isInital, ok, scores);
  };
  engine::callAfter(LONGEST_LOADING, [answer] { answer(false, {}); }).owner(*this);
  kvlib::FBManager& friends = kvlib::GCore::get().getFBManager();
  const int offset = periodTabs_->SelectedTab() == LeaderboardPeriodTab::Prev ? -1 : 0;
  const bool friendsOnly = leaderboardTabs_->SelectedTab() == LeaderboardTab::Friends && friends.isFBLoggedIn();
  friends.loadScores(
      missionState_->missionType, std::max(missionState_->cycle + offset, 1), friendsOnly,
      [answer](bool ok, bool, const std::shared_ptr<kvlib::FBScore>&, const Scores& scores) { answer(ok, scores); });
}

void UILeaderboardPopupScreen::OnAnswer(bool isInital, bool ok, const Scores& scores) {
  ++request_;
  TakeInput();
  loadingPanel_->StopLoading();
  const bool isWeekly = missionState_ && missionState_->missionType == kvlib::MissionType::Weekly;
  titleText_->setText(isWeekly ? weeklyTitle_ : dailyTitle_);
  descText_->setText(isWeekly ? weeklyDesc_ : dailyDesc_);
  noLeaderboardText_->setActive(ok && scores.empty());
  retryContainer_->setActive(!ok);
  if (!ok) {
    if (isInital) {
      scrollCanvasGroup_->setAlpha(0);
      Fade(*contentCanvasGroup_, 1);
    }
    UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
    return;
  }
  Fade(isInital ? *contentCanvasGroup_ : *scrollCanvasGroup_, 1);
  std::shared_ptr<kvlib::FBScore> own;  // his best
  for (const auto& each : scores) {
    if (each->iAreMe() && (!own || each->score > own->score)) own = each;
  }
  podium_->Initalize(scores);
  leaderboard_->Initalize(scores, own);
}

}  // namespace KTV
