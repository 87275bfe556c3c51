/*
 * Presents a list of rewards one at a time, each with an entrance and an exit. An InitalizeWith
 * method fills the queue rewards_, PresetNextStage brings the front reward into view, and
 * AnimateNextStage sends it away and removes it. The caller alternates the two, going on when the
 * stage callback runs. Calling either with an empty queue runs the completion callback instead.
 * Chests differ, as they leave for the chest opening screen and the sequence resumes through
 * OnOpenChestAnimComplete.
 */
#include "ui/store/offers/SpecialOfferResultHelper.h"

#include <algorithm>

#include "GCore/core/ICard.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/level/results/rewards/UIPurchaseSuccessContainer.h"
#include "ui/store/shop/UIStoreScreen.h"
#include "ui/store/shop/UIStoreTrooperItem.h"

namespace KTV {

constexpr float SHOW_DURATION = 0.2f, HIDE_DURATION = 0.4f, COUNTER_DURATION = 0.3f, LANDING_DELAY = 0.01f;
constexpr float SOUND_SPACING = 0.5f;
constexpr int CRYSTALS_FLYING = 15, GOLD_FLYING = 20;

void describe(engine::Type<SpecialOfferResultHelper>& type) {
  using T = SpecialOfferResultHelper;
  type.field("chestCounterText", &T::chestCounterText_).required();
  type.field("chestCountCanvasGroup", &T::chestCountCanvasGroup_).required();
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("cardPlaceholder", &T::cardPlaceholder_).required();
  type.field("cardCanvasGroup", &T::cardCanvasGroup_).required();
  type.field("purchaseSuccessContainer", &T::purchaseSuccessContainer_).fromChildren().required();
  type.field("chestDropPS", &T::chestDropPS_).fromChildren().required();
  type.field("trooperItem", &T::trooperItem_).required();
  type.field("happySoundChest", &T::happySoundChest_);
  type.field("successfulBuySound", &T::successfulBuySound_);
  type.field("successfulBuyCrystalsSound", &T::successfulBuyCrystalsSound_);
  type.field("successfulBuyCardSound", &T::successfulBuyCardSound_);
  type.field("successfulBuyChestSound", &T::successfulBuyChestSound_);
  type.field("receiveGoldSound", &T::receiveGoldSound_);
  type.field("receiveCrystalsSound", &T::receiveCrystalsSound_);
}
static engine::Registered<SpecialOfferResultHelper> registered;

// --- what there is ---

void SpecialOfferResultHelper::Begin(Action onAnimationCompleteCB) {
  // Comes first because Reset clears the queue and the callbacks. For the same reason the callers
  // fill rewards_ only after Begin.
  Reset();
  onAnimationCompleteCB_ = std::move(onAnimationCompleteCB);
  purchaseSuccessContainer_->CanvasGroup()->setAlpha(0);
}

void SpecialOfferResultHelper::InitalizeWithTrooperIds(const std::vector<std::string>& trooperIds,
                                                       Action onAnimationCompleteCB) {
  Begin(std::move(onAnimationCompleteCB));
  rewards_.assign(trooperIds.begin(), trooperIds.end());
}

void SpecialOfferResultHelper::InitalizeWithCardMetas(const std::vector<kvlib::ICardMeta>& cardMetas,
                                                      Action onAnimationCompleteCB) {
  Begin(std::move(onAnimationCompleteCB));
  rewards_.assign(cardMetas.begin(), cardMetas.end());
}

void SpecialOfferResultHelper::InitalizeWithProductPurchaseResult(std::shared_ptr<kvlib::ProductPurchaseResult> result,
                                                                  Action onAnimationCompleteCB) {
  Begin(std::move(onAnimationCompleteCB));
  result_ = std::move(result);
  // Crystals and Gold are mere markers in the queue. Their amounts stay in result_, which must
  // therefore live as long as they do.
  if (result_->crystalsCount != 0) rewards_.emplace_back(Crystals{});
  if (result_->goldCount != 0) rewards_.emplace_back(Gold{});
  rewards_.insert(rewards_.end(), result_->cardsMeta.begin(), result_->cardsMeta.end());
  // Chests go last. ShowChestsLeft shows the size of the whole queue, which equals the number of
  // chests only when nothing else follows them.
  rewards_.insert(rewards_.end(), result_->chestOpenResult.begin(), result_->chestOpenResult.end());
}

void SpecialOfferResultHelper::Reset() {
  chestCountCanvasGroup_->object().setActive(false);
  cardCanvasGroup_->setAlpha(0);
  DespawnShown();
  uiChestSpawner_->Despawn(uiChestObject_.get());
  uiChestObject_ = {};
  rewards_.clear();
  result_ = nullptr;
  onAnimationCompleteCB_ = storedOpenChestCB_ = nullptr;
  animationPending_ = false;
  isFirstChest_ = true;
}

// More than a test: with an empty queue it also runs the completion callback, and does so again on
// each further call.
bool SpecialOfferResultHelper::IsOver() {
  if (!rewards_.empty()) return false;
  // Calls a copy, since the callback may start a new sequence, and Reset would then clear the
  // member while it is running.
  if (const Action call = onAnimationCompleteCB_) call();
  return true;
}

void SpecialOfferResultHelper::PlaySound(const std::string& sound) const {
  if (audioController_ && !sound.empty()) audioController_->PlayUISound(sound);
}

// --- into view ---

void SpecialOfferResultHelper::PresetNextStage(Action stageCB) {
  if (IsOver()) return;
  // Stays set through the entrance and the exit, until the action made by Gone runs or Reset is
  // called.
  animationPending_ = true;
  // Hidden for every reward. Only crystals and gold switch it on again.
  purchaseSuccessContainer_->object().setActive(false);
  std::visit([&](const auto& reward) { Present(reward, stageCB); }, rewards_.front());
}

void SpecialOfferResultHelper::Present(Crystals, const Action& stageCB) {
  PlaySound(successfulBuyCrystalsSound_);
  uiInstanceMain_->Screens().Get<UINewInAppPurchaseSuccessScreen>()->PlayHappySoundWithDelay();
  // The container has to be active again before it shows anything, as PresetNextStage has just
  // switched it off.
  purchaseSuccessContainer_->object().setActive(true);
  purchaseSuccessContainer_->ShowWithSpecialCrystalsResult(*result_, stageCB);
}

void SpecialOfferResultHelper::Present(Gold, const Action& stageCB) {
  PlaySound(successfulBuySound_);
  uiInstanceMain_->Screens().Get<UINewInAppPurchaseSuccessScreen>()->PlayHappySoundWithDelay();
  purchaseSuccessContainer_->object().setActive(true);
  purchaseSuccessContainer_->ShowWithSpecialGoldResult(*result_, stageCB);
}

void SpecialOfferResultHelper::Present(const kvlib::ICardMeta& cardMeta, const Action& stageCB) {
  PlaySound(successfulBuyCardSound_);
  kvlib::ICard& card = cardMeta.card();
  // A booster count other than 0 makes this a booster tile showing its activations. Otherwise a
  // normal card of the right rarity shows how many were received.
  if (const int activations = cardMeta.getBoosterCount(); activations != 0) {
    spawnedCard_ = &uiCardSpawner_->SpawnBoosterCard(card.getId(), cardPlaceholder_->object());
    spawnedCard_->Initialize(card, true, 0);
    spawnedCard_->InitalizeForOffer(card, activations, false);
  } else {
    spawnedCard_ = &uiCardSpawner_->SpawnCard(card.getRarity(), cardPlaceholder_->object(), false);
    spawnedCard_->InitalizeForOffer(card, cardMeta.getCount(), false);
  }
  // The bounce is passed as a function so that cards and troopers can share the fade and the
  // particles in Drop. The stage callback runs when the bounce reports its landing.
  Drop([this](Action landed) { spawnedCard_->AnimateBounce({}, std::move(landed)); }, stageCB);
}

void SpecialOfferResultHelper::Present(const std::string& trooperId, const Action& stageCB) {
  PlaySound(successfulBuyCardSound_);
  spawnedTrooperItem_ = &PoolManager::Spawn(*trooperItem_, &cardPlaceholder_->object());
  spawnedTrooperItem_->Initalize(trooperId);
  Drop([this](Action landed) { spawnedTrooperItem_->AnimateBounce(std::move(landed)); }, stageCB);
}

// Fades the card area in, and on its end starts the particles and the bounce together. The stage
// callback is left to the bounce, so the stage isn't over when the fade is.
void SpecialOfferResultHelper::Drop(std::function<void(Action)> bounce, const Action& stageCB) {
  cardCanvasGroup_->setAlpha(0);
  engine::tweenAlpha(*cardCanvasGroup_, 1, SHOW_DURATION)
      .owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, bounce = std::move(bounce), stageCB] {
        chestDropPS_->object().setActive(true);
        chestDropPS_->play();
        bounce(stageCB);
      });
}

// The first one drops in. Those behind it stand there at once.
void SpecialOfferResultHelper::Present(const ChestResult& chest, const Action& stageCB) {
  PlaySound(successfulBuyChestSound_);
  uiChestObject_ = uiChestSpawner_->Spawn(*chestPlaceholder_, UIChestSpawner::SCALE_NORMAL);
  uiChestObject_->Initalize(chest.get());
  // Has to run before isFirstChest_ is cleared below, because the counter's look depends on it.
  ShowChestsLeft();
  if (!std::exchange(isFirstChest_, false)) {
    PlaySound(happySoundChest_);
    uiChestObject_->PlayIdleAnimaiton();
    // Runs the callback within this call, without any animation. With the first chest it comes
    // only after the landing.
    return stageCB();
  }
  uiChestObject_->PlayDropDownAnimation([this, stageCB] {
    engine::callAfter(LANDING_DELAY,
                      [this, stageCB] {
                        PlaySound(happySoundChest_);
                        chestDropPS_->object().setActive(true);
                        chestDropPS_->play();
                        stageCB();
                      })
        .owner(*this)
        .unscaled();
  });
}

void SpecialOfferResultHelper::ShowChestsLeft() {
  // A single chest needs no counter. With three chests it fades in at 3, then shows 2 and 1 at
  // once, and the last still counts as one of several because isFirstChest_ is false by then.
  const bool isOnlyOne = isFirstChest_ && rewards_.size() == 1;
  chestCountCanvasGroup_->object().setActive(!isOnlyOne);
  chestCounterText_->setText(std::to_string(rewards_.size()));
  if (!isFirstChest_ || isOnlyOne) return;
  chestCountCanvasGroup_->setAlpha(0);
  engine::tweenAlpha(*chestCountCanvasGroup_, 1, COUNTER_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
}

// --- and away ---

void SpecialOfferResultHelper::AnimateNextStage(Action stageCB) {
  if (IsOver()) return;
  // A copy, because a chest's Take removes the front of the queue before it returns, which would
  // leave a reference dangling.
  const Reward shown = rewards_.front();
  std::visit([&](const auto& reward) { Take(reward, stageCB); }, shown);
}

// Makes the action that ends a stage. It removes the reward before calling back, so a callback
// that presents the next stage finds the next reward at the front.
Action SpecialOfferResultHelper::Gone(const Action& stageCB) {
  return [this, stageCB] {
    animationPending_ = false;
    rewards_.pop_front();
    if (stageCB) stageCB();
  };
}

void SpecialOfferResultHelper::Take(Crystals, const Action& stageCB) {
  // The crystals fly to their counter in the player status, so its position is looked up when the
  // exit starts.
  const engine::Vec3 target = uIInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>()->GetCrystalsTextPosition();
  if (audioController_) {
    audioController_->StartRepeatingSound(receiveCrystalsSound_,
                                          purchaseSuccessContainer_->GetAnimDuration(GOLD_FLYING), SOUND_SPACING);
  }
  // The reward stays in the queue during the flight. Gone removes it when the animation reports
  // its end.
  purchaseSuccessContainer_->Animate(target, RewardType::REWARD_CRYSTALS, CRYSTALS_FLYING, Gone(stageCB), 0);
}

void SpecialOfferResultHelper::Take(Gold, const Action& stageCB) {
  const engine::Vec3 target = uIInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>()->GetGoldTextPosition();
  if (audioController_) {
    audioController_->StartRepeatingSound(receiveGoldSound_, purchaseSuccessContainer_->GetAnimDuration(GOLD_FLYING),
                                          SOUND_SPACING);
  }
  purchaseSuccessContainer_->Animate(target, RewardType::REWARD_GOLD, GOLD_FLYING, Gone(stageCB), 0);
}

void SpecialOfferResultHelper::FadeOut(const Action& stageCB) {
  engine::tweenAlpha(*cardCanvasGroup_, 0, HIDE_DURATION)
      .owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, gone = Gone(stageCB)] {
        // Comes before gone(), whose callback may spawn the next tile. The other way round, that
        // new tile would be despawned.
        DespawnShown();
        gone();
      });
}

// Empties each pointer as it gives the object back, so Reset can call this after FadeOut without
// returning the same tile twice.
void SpecialOfferResultHelper::DespawnShown() {
  uiCardSpawner_->DespawnCard(std::exchange(spawnedCard_, nullptr));
  if (spawnedTrooperItem_) PoolManager::Despawn(std::exchange(spawnedTrooperItem_, nullptr)->object());
}

void SpecialOfferResultHelper::Take(const ChestResult& chest, const Action& stageCB) {
  chestDropPS_->stop();
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  ScreenAnimated* from = screens.Get<UIHomeScreen>();
  // The chest screen is opened from the store if that is open, and otherwise from the home screen.
  if (screens.Get<UIStoreScreen>()->IsOpen()) from = screens.Get<UIStoreScreen>();
  openChestScreenBroker_->OpenScreenWithOpenedChest(uiInstanceMain_->Manager(), from, screens.Get<UIOpenChestScreen>(),
                                                    nullptr, screens.Get<UIOpenChestScreen>()->ChestPlaceholder(),
                                                    uiChestObject_.get(), chest);
  // With the reference kept, the next Reset would despawn a chest that the broker is still using.
  uiChestObject_ = {};  // it is the broker's now
  // Removes the chest from the queue now, but with no callback, as the stage isn't over until the
  // chest has been opened.
  Gone({})();
  // If this was the last reward, IsOver has just run the completion callback and stageCB is
  // dropped. Otherwise it waits for OnOpenChestAnimComplete.
  if (!IsOver()) storedOpenChestCB_ = stageCB;
}

void SpecialOfferResultHelper::OnOpenChestAnimComplete() {
  // The stored callback is taken out before it runs, so it runs once and a new one stored during
  // the call isn't wiped. With none stored nothing happens.
  if (const Action call = std::exchange(storedOpenChestCB_, nullptr)) call();
}

}  // namespace KTV
