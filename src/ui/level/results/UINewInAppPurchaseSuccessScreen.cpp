/*
 * Walks through a set of rewards one at a time and keeps taps out while something moves. OnEnter
 * copies the data and shows the first reward. ShowNextReward picks the first thing not yet marked
 * as shown; a tap sends it off through AnimateCurrentReward, which marks it and, except for the
 * single chest, comes back for the next. The callbacks handed to the containers come from Step,
 * and only the newest has an effect. When nothing is left the screen closes, and leaving it
 * reloads other open screens whose content may have changed.
 */
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"

#include "GCore/core/ICard.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"
#include "game/framework/AudioController.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/UIOverallTimmer.h"
#include "ui/framework/widgets/UIHomeInventoryContainer.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/level/results/UIGameResultContainer.h"
#include "ui/level/results/rewards/UINewPurchaseCardSuccessContainer.h"
#include "ui/level/results/rewards/UINewPurchaseChestSuccessContainer.h"
#include "ui/level/results/rewards/UINewPurchaseSuccessContainer.h"
#include "ui/level/results/rewards/UINewPurchaseTrooperContainer.h"
#include "ui/level/results/rewards/UIUpgradeWeaponSuccessContainer.h"
#include "ui/store/UIXpCacheData.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/shop/UIStoreScreen.h"
#include "ui/store/timelines/UITimelineGoldUpdater.h"
#include "ui/store/timelines/UITimelineScreen.h"

namespace KTV {

constexpr float HAPPY_SOUND_DELAY = 1, SOUND_SPACING = 0.5f;

// The containers are marked required because the code below uses them without a null check.
void describe(engine::Type<UINewInAppPurchaseSuccessScreen>& type) {
  using T = UINewInAppPurchaseSuccessScreen;
  type.base<UIBaseMainScreen>();
  type.field("titleText", &T::titleText_).required();
  type.field("purchaseSuccessString", &T::purchaseSuccessString_);
  type.field("claimedString", &T::claimedString_);
  type.field("timelineClaimedString", &T::timelineClaimedString_);
  type.field("purchaseSuccessContainer", &T::purchaseSuccessContainer_).fromChildren().required();
  type.field("purchaseChestSuccessContainer", &T::purchaseChestSuccessContainer_).fromChildren().required();
  type.field("purchaseCardSuccessContainer", &T::purchaseCardSuccessContainer_).fromChildren().required();
  type.field("purchaseTrooperContainer", &T::purchaseTrooperContainer_).fromChildren().required();
  type.field("upgradeWeaponSuccessContainer", &T::upgradeWeaponSuccessContainer_).fromChildren().required();
  type.field("gameResultContainer", &T::gameResultContainer_).fromChildren().required();
  type.field("receiveGoldSound", &T::receiveGoldSound_);
  type.field("receiveCrystalsSound", &T::receiveCrystalsSound_);
  type.field("receiveTokensSound", &T::receiveTokensSound_);
  type.field("happySoundGeneric", &T::happySoundGeneric_);
  type.method("OnTap", &T::OnTap);
}
static engine::Registered<UINewInAppPurchaseSuccessScreen> registered;

void UINewInAppPurchaseSuccessScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  gameResultContainer_->SetParticleSystemsActive(false);
}

void UINewInAppPurchaseSuccessScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  upgradeWeaponSuccessContainer_->object().setActive(false);
  UIOverallTimmer::Instance()->Show(ScreenTweenAnimationInfo()->ShowDurationPerItem());
  // The screen works on its own RewardData. The flags set in it as rewards are taken are the
  // record of progress, so each visit needs fresh data.
  screenData_ = NeededData<RewardData>(data);
  // Claimable wins if both flags are set; a plain purchase is what remains.
  titleText_->setText(screenData_.IsClaimable           ? claimedString_
                      : screenData_.IsTimelineClaimable ? timelineClaimedString_
                                                        : purchaseSuccessString_);
  // Only XP goes through this container here, hence the zeros. The currencies have
  // purchaseSuccessContainer_.
  gameResultContainer_->Prepare(0, 0, screenData_.XP(), 0, "+{0:N0}");
  gameResultContainer_->object().setActive(false);
  ShowNextReward();
}

void UINewInAppPurchaseSuccessScreen::OnTap() {
  // rewardShown_ is set when a reward's entrance ends and cleared by the tap that takes it, so a
  // second tap during the flight cannot start the same reward twice.
  if (IsInteractable() && rewardShown_) AnimateCurrentReward();
}

// Whoever taps quickly may have left a step behind before it ends: then it has no say any more.
Action UINewInAppPurchaseSuccessScreen::Step(Action end) {
  // Making the callback already locks the screen, so this belongs right before an animation
  // starts, not ahead of time.
  rewardShown_ = false;
  UpdateInteractableState(false, false);
  // The number is fixed when the callback is made. If step_ was 4, this one holds 5; a later Step
  // raises step_ to 6, and the callback with 5 then returns without unlocking or calling end.
  return [this, step = ++step_, end = std::move(end)] {
    if (step != step_) return;
    // Unlocking comes before end because end may begin a new step, as Taken does through
    // ShowNextReward. The other way round, this line would allow taps again during the next
    // reward's entrance.
    UpdateInteractableState(true, false);
    end();
  };
}

// --- into view ---

void UINewInAppPurchaseSuccessScreen::ShowNextReward() {
  // Made before a reward is chosen, so taps are off on every path, even when nothing remains and
  // ShowOther closes the screen.
  const Action shown = Step([this] { rewardShown_ = true; });
  purchaseSuccessContainer_->object().setActive(false);
  // An upgraded weapon goes first, in a container of its own. ShowOther therefore meets an unseen
  // single card only when it is not an upgrade.
  if (screenData_.IsUpgradeWeapon && !screenData_.SingleCardShown) {
    upgradeWeaponSuccessContainer_->object().setActive(true);
    upgradeWeaponSuccessContainer_->Initialize(*screenData_.SingleCard());
    return upgradeWeaponSuccessContainer_->ShowResultAnimation(shown);
  }
  upgradeWeaponSuccessContainer_->object().setActive(false);
  // XP gets a turn here only with a weapon upgrade. This call brings it into view; the tap makes
  // the same call again to send it off.
  if (screenData_.IsUpgradeWeapon && !screenData_.XPShown) {
    gameResultContainer_->object().setActive(true);
    return gameResultContainer_->AnimateNextStage(screenData_.XP(), shown);
  }
  gameResultContainer_->object().setActive(false);
  purchaseSuccessContainer_->object().setActive(true);
  // The order of these tests is the order the player sees. AnimateCurrentReward has to find the
  // same reward when the tap comes, so a new kind needs a place in both methods.
  if (!screenData_.CrystalsShown) {
    return purchaseSuccessContainer_->InitalizeWithCrystals(screenData_.Crystals(), true, shown);
  }
  if (!screenData_.GoldShown) return purchaseSuccessContainer_->InitalizeWithGold(screenData_.Gold(), true, shown);
  if (!screenData_.TokensShown)
    return purchaseSuccessContainer_->InitalizeWithTokens(screenData_.Tokens(), true, shown);
  purchaseSuccessContainer_->object().setActive(false);
  ShowOther(shown);
}

void UINewInAppPurchaseSuccessScreen::ShowOther(const Action& shown) {
  if (!screenData_.SingleCardShown) {
    return purchaseCardSuccessContainer_->InitalizeWithICard(*screenData_.SingleCard(), shown);
  }
  // Cards, troopers and chests may take several rounds: each tap marks one as seen, and the test
  // is asked again on the next round.
  if (!screenData_.CardsShown())
    return purchaseCardSuccessContainer_->InitalizeWithCard(*screenData_.GetNextCard(), shown);
  if (!screenData_.TroopersShown()) {
    return purchaseTrooperContainer_->InitalizeWithTrooper(*screenData_.GetNextTrooperId(), shown);
  }
  if (!screenData_.ChestsShown()) {
    return purchaseChestSuccessContainer_->Initalize(screenData_.GetNextChest(), screenData_.ChestCounter(), shown);
  }
  if (!screenData_.SingleChestShown) return purchaseChestSuccessContainer_->Initalize(screenData_.SingleChest(), shown);
  CloseSelf();
}

// --- and away ---

Action UINewInAppPurchaseSuccessScreen::Taken(Action mark) {
  // The mark comes first because ShowNextReward reads it; otherwise the same reward would come up
  // again.
  return Step([this, mark = std::move(mark)] {
    mark();
    ShowNextReward();
  });
}

void UINewInAppPurchaseSuccessScreen::AnimateCurrentReward() {
  RewardData& data = screenData_;
  if (!data.CrystalsShown) return FlyCurrency(RewardType::REWARD_CRYSTALS, data.Crystals(), &RewardData::CrystalsShown);
  if (!data.GoldShown) return FlyCurrency(RewardType::REWARD_GOLD, data.Gold(), &RewardData::GoldShown);
  if (!data.TokensShown) return FlyCurrency(RewardType::REWARD_TOKENS, data.Tokens(), &RewardData::TokensShown);
  // Made before the test, so it locks taps and uses up a step number even if the card was seen
  // earlier. In that case the step made further down replaces it.
  const Action cardSeen = Taken([&data] { data.SingleCardShown = true; });
  // A weapon has no flight of its own: its callback runs at once, marks it and brings the next
  // reward.
  if (!data.SingleCardShown)
    return data.IsUpgradeWeapon ? cardSeen() : purchaseCardSuccessContainer_->Animate(cardSeen);
  if (!data.CardsShown()) return purchaseCardSuccessContainer_->Animate(Taken([&data] { data.SetCardSeen(); }));
  if (!data.TroopersShown()) return purchaseTrooperContainer_->Animate(Taken([&data] { data.SetTrooperSeen(); }));
  if (!data.XPShown) {
    return gameResultContainer_->AnimateNextStage(data.XP(), Taken([&data] { data.XPShown = true; }));
  }
  if (!data.ChestsShown()) {
    return purchaseChestSuccessContainer_->AnimateMultipleChestWithOpenChestResult(
        Taken([&data] { data.SetChestOpenResultSeen(); }));
  }
  if (!data.SingleChestShown) {
    data.SingleChestShown = true;
    // Called for its side effects: taps go off and older callbacks lapse. The returned callback is
    // dropped, so nothing from this step allows taps again.
    Step({});  // the last one
    purchaseChestSuccessContainer_->AnimateSingleChest();
  }
}

// The last parameter points at the flag to set in RewardData, which lets one method serve three
// currencies.
void UINewInAppPurchaseSuccessScreen::FlyCurrency(RewardType type, int amount, bool RewardData::*shown) {
  UIPlayerStatusScreen& bar = *playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
  // Whatever is neither gold nor crystals is treated as tokens, in target and sound alike.
  const bool isGold = type == RewardType::REWARD_GOLD, isCrystals = type == RewardType::REWARD_CRYSTALS;
  const engine::Vec3 target = isGold       ? bar.GetGoldTextPosition()
                              : isCrystals ? bar.GetCrystalsTextPosition()
                                           : bar.GetTokensTextPosition();
  // Worked out once, as the length of the sound and the flight itself both depend on it and have
  // to agree.
  const int particles = purchaseSuccessContainer_->GetParticleCount(amount, type);
  sounds_->StartRepeatingSound(isGold       ? receiveGoldSound_
                               : isCrystals ? receiveCrystalsSound_
                                            : receiveTokensSound_,
                               purchaseSuccessContainer_->GetAnimDuration(particles), SOUND_SPACING);
  const bool isOfTimeline = isGold && screenData_.TimelineGoodie;
  // Only gold with a TimelineGoodie asks the updater for a figure, and isOfTimeline also guards
  // the dereference. Other rewards pass 0.
  const int countTo = isOfTimeline ? timelineGoldUpdater_->GetGoldWithPendingGoodie(*screenData_.TimelineGoodie) : 0;
  purchaseSuccessContainer_->Animate(target, type, particles, Taken([this, shown] { screenData_.*shown = true; }),
                                     countTo);
}

void UINewInAppPurchaseSuccessScreen::OnChestAnimationComplete() {
  purchaseChestSuccessContainer_->OnOpenChestAnimComplete();
}

void UINewInAppPurchaseSuccessScreen::PlayHappySoundWithDelay() {
  engine::callAfter(HAPPY_SOUND_DELAY, [this] { sounds_->PlayUISound(happySoundGeneric_); }).owner(*this).unscaled();
}

// --- leaving ---

void UINewInAppPurchaseSuccessScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  // Retires the current step: a container that answers after this neither unlocks the screen nor
  // brings up another reward.
  ++step_;
  xpCacheData_->OnRewardReceivedComplete();
  UIOverallTimmer::Instance()->Hide(ScreenTweenAnimationInfo()->HideDurationPerItem());
  upgradeWeaponSuccessContainer_->OnScreenExit();
  purchaseSuccessContainer_->CancelOnExit();
  ScreenRegistry& screens = uiInstance_->Screens();
  const auto isOpen = [this](const ScreenBase* screen) { return Manager()->IsScreenOpen(screen); };
  if (screenData_.ShouldReloadStore && isOpen(screens.Get<UIStoreScreen>())) screens.Get<UIStoreScreen>()->ReloadData();
  if (screenData_.ShouldReloadTroopers && isOpen(screens.Get<UISkinksScreen>()))
    screens.Get<UISkinksScreen>()->ReloadAllSkinsEquipped();
  if (screenData_.HasBoosterInCards() && isOpen(screens.Get<UIBoostersScreen>()))
    screens.Get<UIBoostersScreen>()->ReloadData();
  if (isOpen(screens.Get<UIHomeScreen>())) screens.Get<UIHomeScreen>()->HomeInventoryContainer()->ReloadData();
}

void UINewInAppPurchaseSuccessScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  // Left until the exit animation is over, so nothing jumps back while still in view.
  gameResultContainer_->ResetParticleSystemsPosition();
  gameResultContainer_->SetParticleSystemsActive(false);
  ScreenRegistry& screens = uiInstance_->Screens();
  // With no screen open or waiting, the player would be left with none, so home opens. The return
  // skips only checks that need an open daily or timeline screen.
  if (Manager()->OpenScreensCount() == 0 && Manager()->EnqueuedScreensCount() == 0) {
    return Manager()->OpenScreen(screens.Get<UIHomeScreen>(), {}, true);
  }
  if (Manager()->IsScreenOpen(screens.Get<UIDailyScreen>())) screens.Get<UIDailyScreen>()->ReloadTotal();
  const bool isFromTimeline =
      screenData_.IsTimelineClaimable && Manager()->IsScreenOpen(screens.Get<UITimelineScreen>());
  if (isFromTimeline) screens.Get<UITimelineScreen>()->OnRewardClosed();
}

}  // namespace KTV
