/*
 * Runs the daily rewards screen by passing its life cycle on to the total container and the three
 * reward containers. OnEnter settles which daily data is used before it sets up the containers, as
 * they read it back from this screen. Leaving takes two steps: OnExit stops input, claims and
 * loading at once, and OnExitAnimationCompleted clears up what had to stay visible until then.
 */
#include "ui/store/daily/UIDailyScreen.h"

#include "GCore/core/GCore.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/store/daily/DailyContainerBase.h"
#include "ui/store/daily/TotalDailyContainer.h"

namespace KTV {

void describe(engine::Type<UIDailyScreen>& type) {
  using T = UIDailyScreen;
  type.base<UIBaseMainScreen>();
  type.field("totalDailyContainer", &T::totalDailyContainer_).fromChildren().required();
  type.field("dailyCardContainer", &T::dailyCardContainer_).fromChildren().required();
  type.field("dailyGoldContainer", &T::dailyGoldContainer_).fromChildren().required();
  type.field("dailyTokensContainer", &T::dailyTokensContainer_).fromChildren().required();
}
static engine::Registered<UIDailyScreen> registered;

void UIDailyScreen::InitalizeContainers() {
  totalDailyContainer_->Initalize(IsFromChestScreen);
  dailyCardContainer_->Initalize();
  dailyTokensContainer_->Initalize();
  dailyGoldContainer_->Initalize();
}

void UIDailyScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  // The data is normally fetched anew. After the chest screen the old pointer is kept, unless
  // there is none.
  if (!KeepDailyOnReturn || !dailyReward_) dailyReward_ = kvlib::GCore::get().getDailyReward();
  KeepDailyOnReturn = false;
  InitalizeContainers();
  // Cleared only after the containers have read it, so that a later resume reloads the numbers.
  IsFromChestScreen = false;
  totalDailyContainer_->SetTouchable(true);
  // Sets the chest to invisible at once, so that the next call fades it in from 0.
  UpdateChestAlphaWithDuration(0, 0);
  UpdateChestAlphaWithDuration(1, ScreenTweenAnimationInfo()->ShowDurationPerItem());
}

void UIDailyScreen::onPause(bool paused) {
  // Cooldowns may have run out while the game was paused, so the containers are set up again, but
  // only if the player is looking at this screen.
  if (!paused && IsOpen() && Manager()->IsScreenOnTop(this)) InitalizeContainers();
}

void UIDailyScreen::ReloadTotal() { totalDailyContainer_->ReloadNumberData(true); }

void UIDailyScreen::UpdateChestAlphaWithDuration(float alpha, float duration) {
  UIChestObject* chest = totalDailyContainer_->UIChestObject();
  // There is no chest between a successful claim and the next setup.
  if (chest)
    engine::tweenAlpha(chest->SkeletonGraphic(), alpha, duration).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIDailyScreen::PerformBack() {
  if (!IsInteractable()) return;
  if (dailyReward_) dailyReward_->reset();
  sceneTransitionController_->OnToggleHomeScreen(*this);
}

void UIDailyScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  totalDailyContainer_->SetTouchable(false);
  dailyCardContainer_->OnScreenExit();
  dailyGoldContainer_->OnScreenExit();
  dailyTokensContainer_->OnScreenExit();
  // Also calls off a chest claim that is still waiting for its bar to empty, as SendClaim tests
  // this flag.
  IsWaitingForResponse = false;
  kvlib::GCore::get().cancelRewardLoad();
  UpdateChestAlphaWithDuration(0, ScreenTweenAnimationInfo()->HideDurationPerItem());
}

void UIDailyScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  // The fade-out is over, and the chest is kept for the next visit, so its alpha is put back.
  UpdateChestAlphaWithDuration(1, 0);
  dailyCardContainer_->DespawnOnExit();
  dailyGoldContainer_->DespawnOnExit();
  dailyTokensContainer_->DespawnOnExit();
  totalDailyContainer_->ClearOnExit();
}

}  // namespace KTV
