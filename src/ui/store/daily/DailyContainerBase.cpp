#include "ui/store/daily/DailyContainerBase.h"

#include <utility>

#include "GCore/core/ICard.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/scenes/SceneInfoController.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/framework/OpenCardScreenBroker.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/level/RewardData.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/daily/DailyWaitTimer.h"
#include "ui/store/daily/UIClaimDailyCardPopupScreen.h"
#include "ui/store/daily/UIDailyScreen.h"

namespace KTV {

constexpr float AD_DELAY = 0.6f;

void describe(engine::Type<DailyContainerBase>& type) {
  using T = DailyContainerBase;
  type.field("rewardText", &T::rewardText_).required();
  type.field("rewardButton", &T::rewardButton_).required();
  type.field("adButton", &T::adButton_).required();
  type.field("cooldownContainer", &T::cooldownContainer_).required();
  type.field("adCooldownContainer", &T::adCooldownContainer_).required();
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.method("OnClaimButtonClick", &T::OnClaimButtonClick);
  type.method("OnClaimWithAdButtonClick", &T::OnClaimWithAdButtonClick);
}

UIDailyScreen& DailyContainerBase::Screen() const { return *uiInstanceMain_->Screens().Get<UIDailyScreen>(); }
kvlib::Daily* DailyContainerBase::DailyReward() const { return Screen().DailyReward(); }

void DailyContainerBase::Initalize() {
  if (kvlib::Daily* daily = DailyReward()) ShowFace(*daily);
}

void DailyContainerBase::ShowFace(kvlib::Daily& daily) {
  const bool withAd = daily.canClaimWithAd(Reward()), now = !withAd && daily.canClaim(Reward());
  adButton_->object().setActive(withAd);
  adCooldownContainer_->object().setActive(withAd);
  rewardButton_->object().setActive(now);
  cooldownContainer_->object().setActive(!withAd && !now);
  const Action again = [this] { Initalize(); };
  if (withAd) {
    adCooldownContainer_->StartTimerWithDailyReward(daily, Reward(), again);
  } else if (!now) {
    cooldownContainer_->StartTimerWithDailyReward(daily, Reward(), again);
  }
}

void DailyContainerBase::DespawnOnExit() {
  cooldownContainer_->StopTimer();
  adCooldownContainer_->StopTimer();
  loadingPanel_->StopLoading();
}

// --- taking it ---

void DailyContainerBase::OnClaimButtonClick() {
  kvlib::Daily* daily = DailyReward();
  if (!daily || Screen().IsWaitingForResponse) return;
  if (!daily->canClaim(Reward())) return Initalize();
  Screen().IsWaitingForResponse = true;
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_GREEN);
  rewardButton_->object().setActive(false);
  if (ClaimDelay() == 0) return Claim(false);
  Screen().UpdateInteractableState(false, false);
  claim_ = engine::callAfter(ClaimDelay(),
                             [this] {
                               Screen().UpdateInteractableState(true, false);
                               Claim(false);
                             })
               .owner(*this)
               .unscaled();
}

void DailyContainerBase::OnClaimWithAdButtonClick() {
  kvlib::Daily* daily = DailyReward();
  if (!daily || Screen().IsWaitingForResponse) return;
  if (!daily->canClaimWithAd(Reward())) return Initalize();
  Screen().IsWaitingForResponse = true;
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_BLUE);
  rewardButton_->object().setActive(false);
  adButton_->object().setActive(false);
  claim_ = engine::callAfter(AD_DELAY, [this] { Claim(true); }).owner(*this).unscaled();
}

void DailyContainerBase::Claim(bool withAd) {
  kvlib::Daily* daily = DailyReward();
  if (withAd && !daily->canClaimWithAd(Reward())) {  // too late by now
    Screen().IsWaitingForResponse = false;
    loadingPanel_->StopLoading();
    return Initalize();
  }
  const auto answer = [self = base::Ref(this), withAd](const Result& result) {
    if (self && self->sceneInfoController_->IsCurrentSceneHub()) self->OnClaimed(result, withAd);
  };
  if (withAd) {
    daily->claimWithAd(Reward(), answer);
  } else {
    daily->claim(Reward(), answer);
  }
}

void DailyContainerBase::OnClaimed(const Result& result, bool withAd) {
  Screen().IsWaitingForResponse = false;
  if (!UIInstanceMain::isActive) return;
  loadingPanel_->StopLoading();
  // The player does something else by now, or sees other rewards. It is his all the same.
  const UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
  const bool hasOthers = manager.IsScreenOpen(uiInstanceMain_->Screens().Get<UINewInAppPurchaseSuccessScreen>());
  if (hasOthers || (!withAd && !manager.IsScreenOnTop(&Screen()))) {
    if (Screen().IsOpen()) Initalize();
    return;
  }
  if (result.status) {
    Present(result);
  } else if (result.isTooEarly) {
    UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(engine::Texts::get("errors/too_early"), true);
  } else {
    UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
  }
  Initalize();
}

void DailyContainerBase::OpenRewards(int gold, int tokens) {
  RewardData data;
  data.InitalizeWithCrystalsAndGoldAndTokens(0, gold, tokens);
  data.IsClaimable = true;
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UINewInAppPurchaseSuccessScreen>(),
                                         std::move(data), true);
}

// --- gold and tokens ---

void describe(engine::Type<DailyGoldContainer>& type) { type.base<DailyContainerBase>(); }
static engine::Registered<DailyGoldContainer> registeredGold;
void describe(engine::Type<DailyTokensContainer>& type) { type.base<DailyContainerBase>(); }
static engine::Registered<DailyTokensContainer> registeredTokens;

void DailyGoldContainer::Initalize() {
  if (!DailyReward()) return;
  int min = 0, max = 0;
  DailyReward()->getGoldReward(min, max);
  rewardText_->setText(std::to_string(min) + " - " + std::to_string(max));
  DailyContainerBase::Initalize();
}

void DailyTokensContainer::Initalize() {
  if (!DailyReward()) return;
  int min = 0, max = 0;
  DailyReward()->getTokensReward(min, max);
  rewardText_->setText(std::to_string(min) + " - " + std::to_string(max));
  DailyContainerBase::Initalize();
}

// --- a card ---

void describe(engine::Type<DailyCardContainer>& type) {
  using T = DailyCardContainer;
  type.base<DailyContainerBase>();
  type.field("cardSpawnPoint", &T::cardSpawnPoint_).required();
}
static engine::Registered<DailyCardContainer> registeredCard;

void DailyCardContainer::Initalize() {
  if (!DailyReward()) return;
  const std::vector<kvlib::ICardMeta> offer = DailyReward()->getCardsReward();
  object().setActive(!offer.empty());
  if (offer.empty()) return;
  rewardText_->setText("x" + std::to_string(offer.front().getCount()));
  kvlib::ICard& card = offer.front().card();
  uiCardSpawner_->DespawnCard(spawnedTile_);
  spawnedTile_ = &uiCardSpawner_->SpawnCard(card.getRarity(), cardSpawnPoint_->object(), false);
  spawnedTile_->InitalizeForDailyGift(card);
  spawnedTile_->TweenButton()->clicked().clear();
  spawnedTile_->TweenButton()->clicked().add(base::method<&DailyCardContainer::OpenDetails>(this));
  DailyContainerBase::Initalize();
}

void DailyCardContainer::OpenDetails() {
  if (Screen().IsWaitingForResponse || !Screen().IsInteractable()) return;
  UICardDetailsPopupScreen* details = uiInstanceMain_->Screens().Get<UICardDetailsPopupScreen>();
  broker_->Open(uiInstanceMain_->Manager(), &Screen(), details, nullptr, details->TilePlaceholder(), spawnedTile_);
}

void DailyCardContainer::Present(const Result& result) {
  const kvlib::ICardMeta& got = result.cardsMeta.front();  // the next one may hang there by now
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIClaimDailyCardPopupScreen>(),
                                         UIClaimCardScreenData(&got.card(), got.getCount()), true);
}

void DailyCardContainer::DespawnOnExit() {
  DailyContainerBase::DespawnOnExit();
  uiCardSpawner_->DespawnCard(std::exchange(spawnedTile_, nullptr));
}

}  // namespace KTV
