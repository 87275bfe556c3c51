/*
 * Shows the special chest of the daily rewards with its progress bar, and carries out its claim.
 * Initalize puts the chest in place and ReloadNumberData sets the bar, the button and the shaking
 * from the current points. A claim goes from OnClaimChest, which empties the bar, through
 * SendClaim, which asks for the reward, to OnClaimed, which hands the chest to the opening screen
 * or restores the display. UIDailyScreen owns the daily data and the IsWaitingForResponse flag,
 * which blocks a second claim and the details popup in the meantime.
 */
#include "ui/store/daily/TotalDailyContainer.h"

#include "GCore/economy/Chest.h"
#include "base/Random.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/chests_cards/chests/UIOpenChestSummarySoundPanel.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotBase.h"
#include "ui/framework/NumberAnimator.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/store/daily/UIDailyScreen.h"

namespace KTV {

using Reward = kvlib::Daily::Reward;
// In seconds. The claim is sent after the bar has emptied and the delay has passed, 0.3 + 0.2 =
// 0.5 after the tap.
constexpr float FILL_DURATION = 0.4f, EMPTY_DURATION = 0.3f, CLAIM_DELAY = 0.2f;

void describe(engine::Type<TotalDailyContainer>& type) {
  using T = TotalDailyContainer;
  type.field("chestSpawnPoint", &T::chestSpawnPoint_).required();
  type.field("fillBarImage", &T::fillBarImage_).required();
  type.field("claimButton", &T::claimButton_).required();
  type.field("soundPanel", &T::soundPanel_).fromOwnObject().required();
  type.field("dailyProgressBarNumAnimator", &T::dailyProgressBarNumAnimator_).fromChildren().required();
  type.method("OnClaimChest", &T::OnClaimChest);
}
static engine::Registered<TotalDailyContainer> registered;

void TotalDailyContainer::Initalize(bool isFromChestScreen) {
  kvlib::Daily* daily = uiInstanceMain_->Screens().Get<UIDailyScreen>()->DailyReward();
  if (!daily) return;
  // A chest that is still there from an earlier visit is used again. A new one is needed the first
  // time and after OnClaimed has given the old one away.
  if (!rewardChest_) rewardChest_ = uiChestSpawner_->Spawn(*chestSpawnPoint_, UIChestSpawner::SCALE_SMALL);
  rewardChest_->Initalize(daily->getSpecialReward().get());
  rewardChest_->PlayIdleAnimaiton();
  // Initalize runs on every entrance and resume, so without the clearing the handlers would pile
  // up on a reused chest and one tap would open the details several times.
  rewardChest_->TweenButton()->clicked().clear();
  rewardChest_->TweenButton()->clicked().add(base::method<&TotalDailyContainer::OpenDetails>(this));
  // On the way back from the chest screen the bar, the button and the shaking are left as they
  // stand.
  if (!isFromChestScreen) ReloadNumberData(false);
}

void TotalDailyContainer::SetTouchable(bool touchable) {
  if (rewardChest_) rewardChest_->ClickArea()->setActive(touchable);
}

void TotalDailyContainer::OpenDetails() {
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  const UIDailyScreen& daily = *screens.Get<UIDailyScreen>();
  // Blocks the details while a claim is under way, as the chest may be handed over at any moment.
  if (daily.IsWaitingForResponse) return;
  const ChestDetailsData data(daily.DailyReward()->getSpecialReward());
  screens.Get<UIChestDetailsPopupScreen>()->OpenAbove(daily, data);
}

// --- points ---

void TotalDailyContainer::ReloadNumberData(bool animated) {
  kvlib::Daily* daily = uiInstanceMain_->Screens().Get<UIDailyScreen>()->DailyReward();
  if (!daily) return;
  const int points = daily->getSpecialPoints(), required = daily->getRequiredSpecialPoints();
  const std::string of = engine::format(" / {0:N0}", required);
  // With 30 of 40 points this is 0.75. A requirement of 0 is divided by 1 instead.
  const float full = static_cast<float>(points) / static_cast<float>(std::max(required, 1));
  if (animated) {
    if (points > 0) soundPanel_->StartPlayingSound();
    dailyProgressBarNumAnimator_->SetNumberAnimated(points, "", of, FILL_DURATION);
    engine::tween(*fillBarImage_, &engine::Image::fillAmount, &engine::Image::setFillAmount, full, FILL_DURATION)
        .unscaled(TimeController::DevIgnoreUITimeScale)
        .onComplete([this] { soundPanel_->StopPlayingSound(); });
  } else {
    dailyProgressBarNumAnimator_->SetNumberInstant(points, "", of);
    fillBarImage_->setFillAmount(full);
  }
  // The button is hidden as well as disabled below the requirement. This also undoes the disabling
  // in OnClaimChest when a claim fails.
  claimButton_->setInteractable(points >= required);
  claimButton_->object().setActive(points >= required);
  // The old routine is stopped first, or each reload would add another one shaking the same chest.
  stop(shake_);
  if (rewardChest_) shake_ = start(ShakeWhileReady());
}

engine::Routine TotalDailyContainer::ShakeWhileReady() {
  for (;;) {
    // Waits before it looks, so the state tested below is the current one and a reward that
    // becomes ready later needs no restart.
    co_await engine::seconds(UIChestAssignSlotBase::ReadyShakeWait());
    // The chest can be gone after the wait, since rewardChest_ is emptied when it is handed over.
    if (!rewardChest_) co_return;
    UIDailyScreen* screen = uiInstanceMain_->Screens().Get<UIDailyScreen>();
    const bool isReady = screen->DailyReward() && screen->DailyReward()->canClaim(Reward::Special);
    // Holds still while another screen covers this one, but the loop goes on and shakes again once
    // it is back on top.
    if (isReady && uiInstanceMain_->Manager()->IsScreenOnTop(screen)) rewardChest_->PlayShakeAnimation({});
  }
}

// --- taking it ---

void TotalDailyContainer::OnClaimChest() {
  UIDailyScreen* screen = uiInstanceMain_->Screens().Get<UIDailyScreen>();
  if (screen->IsWaitingForResponse || !screen->DailyReward()) return;
  // Set before the animation rather than with the request, so that no other claim can start in the
  // half second between.
  screen->IsWaitingForResponse = true;
  claimButton_->setInteractable(false);
  soundPanel_->StartPlayingSound();
  dailyProgressBarNumAnimator_->SetNumberAnimated(
      0, "", engine::format(" / {0:N0}", screen->DailyReward()->getRequiredSpecialPoints()), EMPTY_DURATION);
  engine::tween(*fillBarImage_, &engine::Image::fillAmount, &engine::Image::setFillAmount, 0, EMPTY_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this] { engine::callAfter(CLAIM_DELAY, [this] { SendClaim(); }).owner(*this).unscaled(); });
}

void TotalDailyContainer::SendClaim() {
  soundPanel_->StopPlayingSound();
  UIDailyScreen* screen = uiInstanceMain_->Screens().Get<UIDailyScreen>();
  // UIDailyScreen::OnExit clears the flag, which is how leaving during the animation calls off the
  // claim.
  if (!screen->IsWaitingForResponse) return;  // he has left meanwhile
  // The reward is tested again because time has passed since the tap. If it can't be claimed, the
  // emptied bar is set back to the real points.
  if (!screen->DailyReward()->canClaim(Reward::Special)) {
    screen->IsWaitingForResponse = false;
    return ReloadNumberData(false);
  }
  // The answer may come after this object is gone, so the callback holds a Ref and tests it
  // instead of capturing a bare pointer.
  screen->DailyReward()->claim(Reward::Special, [self = base::Ref(this)](const kvlib::DailyRewardClaimResult& result) {
    if (self) self->OnClaimed(result);
  });
}

void TotalDailyContainer::OnClaimed(const kvlib::DailyRewardClaimResult& result) {
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  UIDailyScreen* screen = screens.Get<UIDailyScreen>();
  screen->IsWaitingForResponse = false;
  if (!result.status) {
    UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
    // Passing false reloads the numbers, which refills the bar, enables the button if the points
    // still suffice and starts the shaking again.
    return Initalize(false);
  }
  // Both flags are read by the next UIDailyScreen::OnEnter: the first leaves the bar alone, the
  // second keeps the same daily data instead of fetching it again.
  UIDailyScreen::IsFromChestScreen = true;
  screen->KeepDailyOnReturn = true;
  stop(shake_);
  openChestScreenBroker_->OpenScreenWithOpenedChest(
      uiInstanceMain_->Manager(), screen, screens.Get<UIOpenChestScreen>(), screen->IsOpen() ? screen : nullptr,
      screens.Get<UIOpenChestScreen>()->ChestPlaceholder(), rewardChest_.get(), result.chestOpenResult);
  // Emptied so that the next Initalize spawns a new chest rather than setting up the one that was
  // handed over.
  rewardChest_ = {};
}

}  // namespace KTV
