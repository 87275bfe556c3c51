/*
 * Walks the player through a list of mission rewards, one per tap. ShowNext fills the widgets from
 * the first row, OnTap plays that row's animation, and GoOn removes the row and calls ShowNext
 * again until the list is empty and the screen closes. The rewards must be set before the screen
 * opens, because OnEnter already shows the first. After the exit animation the home screen follows
 * if no other screen is open or waiting.
 */
#include "ui/level/results/dormant/UIMissionCycleCompleteScreen.h"

#include "engine/render/Picture.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/AudioController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIFacebookRequestHelper.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/level/results/UIGameOverWonResultPanel.h"
#include "ui/level/results/UIGameResultContainer.h"
#include "ui/level/results/rewards/UIPurchaseSuccessContainer.h"

namespace KTV {

// Goes into GetAnimDuration to work out how long to wait after a currency tap.
constexpr int PIECES = 10;
constexpr float PAUSE = 0.1f;

void describe(engine::Type<UIMissionCycleCompleteScreen>& type) {
  using T = UIMissionCycleCompleteScreen;
  type.base<UIBaseMainScreen>();
  type.field("gameResultContainer", &T::gameResultContainer_).fromChildren().required();
  type.field("currencyContainer", &T::currencyContainer_).fromChildren().required();
  type.field("titleImage", &T::titleImage_).required();
  type.field("dailyPicture", &T::dailyPicture_).required();
  type.field("weeklyPicture", &T::weeklyPicture_).required();
  type.field("goldPicture", &T::goldPicture_).required();
  type.field("crystalsPicture", &T::crystalsPicture_).required();
  type.field("titleLabel", &T::titleLabel_).required();
  type.field("positionLabel", &T::positionLabel_).required();
  type.field("dailyTitleText", &T::dailyTitleText_);
  type.field("weeklyTitleText", &T::weeklyTitleText_);
  type.field("positionTextStr", &T::positionTextStr_);
  type.field("receiveSound", &T::receiveSound_);
  type.method("OnTap", &T::OnTap);
}
static engine::Registered<UIMissionCycleCompleteScreen> registered;

void UIMissionCycleCompleteScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  gameResultContainer_->SetParticleSystemsActive(false);
}

void UIMissionCycleCompleteScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  // Paired with OnRewardScreenExit in OnExit; keep the two calls balanced.
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnRewardScreenEnter();
  ShowNext();
}

// Drops rows without value from the front before showing anything: values 0, 0, 50 show the 50 at
// once. A zero further back is dropped when its turn comes. With nothing left the screen closes,
// also when it was opened with an empty list.
void UIMissionCycleCompleteScreen::ShowNext() {
  while (!rewards_.empty() && rewards_.front().value == 0) rewards_.erase(rewards_.begin());
  if (rewards_.empty()) return Manager()->CloseScreen(this, IsInteractable());
  const kvlib::MissionReward& reward = rewards_.front();
  const bool isDaily = reward.mType == kvlib::MissionType::Daily;
  titleImage_->setPicture(isDaily ? dailyPicture_ : weeklyPicture_);
  titleLabel_->setText((isDaily ? dailyTitleText_ : weeklyTitleText_).format(reward.cycle));
  positionLabel_->setText(positionTextStr_.format(reward.rank));
  // XP and currency have separate containers, and a row shows one of them.
  gameResultContainer_->object().setActive(reward.isXPReward);
  currencyContainer_->object().setActive(!reward.isXPReward);
  if (reward.isXPReward) {
    gameResultContainer_->Prepare(0, 0, reward.value, 0, "+{0:N0}");
    gameResultContainer_->SetupXp(true);
  } else {
    const bool isGold = reward.rewardType == kvlib::PurchaseCurrency::Gold;
    currencyContainer_->ShowWithImageAndCount(isGold ? goldPicture_ : crystalsPicture_, reward.value);
  }
}

void UIMissionCycleCompleteScreen::OnTap() {
  if (!IsInteractable() || rewards_.empty()) return;
  // Stays off until GoOn, so a second tap during the animation cannot take the same row twice.
  UpdateInteractableState(false, false);
  // A copy, because the callback reads the reward after this method has returned.
  const kvlib::MissionReward reward = rewards_.front();
  if (reward.isXPReward) {
    // The status screen gets the XP once the animation has ended, and the next row comes 0.1
    // seconds later.
    return gameResultContainer_->AnimateXP([this, reward] {
      playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->UpdateMissionRewardsXP(reward.value);
      engine::callAfter(PAUSE, [this] { GoOn(); }).owner(*this).unscaled();
    });
  }
  audioController_->PlayUISound(receiveSound_);
  engine::callAfter(currencyContainer_->GetAnimDuration(PIECES), [this] { GoOn(); }).owner(*this).unscaled();
}

void UIMissionCycleCompleteScreen::GoOn() {
  // Runs from a timer, so the screen may have closed in the meantime.
  if (!IsOpen() || rewards_.empty()) return;
  rewards_.erase(rewards_.begin());
  // Comes before ShowNext, which passes IsInteractable() to CloseScreen when the last row is gone.
  UpdateInteractableState(true, true);
  ShowNext();
}

void UIMissionCycleCompleteScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnRewardScreenExit();
  // Stops what the currency container may still be running when the screen leaves.
  currencyContainer_->CancelOnExit();
}

void UIMissionCycleCompleteScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  gameResultContainer_->ResetParticleSystemsPosition();
  gameResultContainer_->SetParticleSystemsActive(false);
  // Leaves for the home screen just when this was the last one, so that open or queued screens get
  // their turn first.
  if (Manager()->OpenScreensCount() > 0 || Manager()->EnqueuedScreensCount() > 0) return;
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnPreOpenHomeScreen();
  sceneTransitionController_->OnOpenHomeScreen();
}

}  // namespace KTV
