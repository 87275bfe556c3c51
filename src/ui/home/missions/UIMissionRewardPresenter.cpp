/*
 * Checks in every frame whether the home screen is at rest, and then either shows a mission reward
 * that is waiting or asks for new ones, at most once in QUESTION_INTERVAL seconds. The helper
 * holds the waiting reward, so a frame that comes at a bad time loses nothing.
 */
#include "ui/home/missions/UIMissionRewardPresenter.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "base/Clock.h"
#include "engine/core/Type.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIFacebookRequestHelper.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/level/RewardData.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"

namespace KTV {

constexpr double QUESTION_INTERVAL = 60;

void describe(engine::Type<UIMissionRewardPresenter>& type) {
  using T = UIMissionRewardPresenter;
  type.field("homeScreen", &T::homeScreen_).fromOwnObject().required();
}
static engine::Registered<UIMissionRewardPresenter> registered;

void UIMissionRewardPresenter::onFrame() {
  const bool isAtRest = homeScreen_->IsInteractable() && !homeScreen_->WaitingForChestEndAnimation() &&
                        !openChestHelper_->IsOpeningChest() && !openChestHelper_->IsStartingChest() &&
                        uiInstanceMain_->CanShowMissionReward();
  if (!isAtRest) return;
  requestHelper_->HasPendingMissionRewards() ? Present() : Ask();
}

// Only sent when a mission is over whose rewards are still due.
void UIMissionRewardPresenter::Ask() {
  // The first question goes out at once, as nextQuestion_ starts at 0. One asked at second 100
  // allows the next at 160.
  if (base::Clock::steadySeconds() < nextQuestion_) return;
  // Set before the request, so one that fails waits its turn as well and isn't repeated in each
  // frame.
  nextQuestion_ = base::Clock::steadySeconds() + QUESTION_INTERVAL;
  kvlib::GCore::get().getFBManager().tryLoadRewards();
}

void UIMissionRewardPresenter::Present() {
  // The order counts: the reward is consumed first, and only then is the helper asked for what to
  // show. If either yields nothing, no screen opens.
  if (!requestHelper_->ConsumeMissionCycleReward() || !requestHelper_->OnShowMissionReward()) return;
  homeScreen_->ReloadSlotsData();  // the event's chest has left its place
  RewardData data;
  data.Initalize();
  data.IsClaimable = true;
  // The screen's data takes a list of chest results, so the reward goes in as a list of one.
  data.SetChestOpenResults({requestHelper_->OnShowMissionReward()});
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UINewInAppPurchaseSuccessScreen>(), data, true);
}

}  // namespace KTV
