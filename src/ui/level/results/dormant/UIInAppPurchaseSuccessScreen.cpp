/*
 * Presents the outcome of a purchase or claim as one of four kinds: things shown one by one, an
 * upgraded weapon, a product, or daily gold. OnEnter chooses the kind and leaves its choice in
 * fields such as hasThings_ and productPurchaseResult_, by which RunStage later directs each tap.
 * RunStage runs once when the enter animation ends and then with each accepted tap; outside the
 * things, currentStep_ counts the runs. isScreenInteractable_ is the screen's own lock against
 * taps, and OnExit releases it for the next visit.
 */
#include "ui/level/results/dormant/UIInAppPurchaseSuccessScreen.h"

#include <algorithm>

#include "GCore/economy/Chest.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioController.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/UIOverallTimmer.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/level/results/rewards/UIPurchaseSuccessContainer.h"
#include "ui/level/results/rewards/UIUpgradeWeaponSuccessContainer.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/offers/SpecialOfferResultHelper.h"
#include "ui/store/shop/StoreVisualData.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

// Used for a pack of cards and gold, in place of the count by product id.
constexpr int PACK_PIECES = 10;
constexpr float SOUND_SPACING = 0.5f;
// OnExit reloads an open store when the product's id equals one of these in full.
constexpr const char* RELOADS_STORE[] = {"loc_levelup",
                                         "loc_mega_boost",
                                         "loc_epic",
                                         "loc_legendary",
                                         "loc_rare",
                                         "com.kestrova.mirewake.p_starter",
                                         "com.kestrova.mirewake.p_starter_2",
                                         "com.kestrova.mirewake.p_starter_3"};

void describe(engine::Type<UIInAppPurchaseSuccessScreen>& type) {
  using T = UIInAppPurchaseSuccessScreen;
  type.base<UIBaseMainScreen>();
  type.field("purchaseSuccessContainer", &T::purchaseSuccessContainer_).fromChildren().required();
  type.field("specialOfferResultHelper", &T::specialOfferResultHelper_).fromChildren().required();
  type.field("upgradeWeaponSuccessContainer", &T::upgradeWeaponSuccessContainer_).fromChildren().required();
  type.field("inAppProductText", &T::inAppProductText_).required();
  type.field("titleText", &T::titleText_).required();
  type.field("purchaseSuccessString", &T::purchaseSuccessString_);
  type.field("dailyGoldString", &T::dailyGoldString_);
  type.field("claimedString", &T::claimedString_);
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("chestDropPS", &T::chestDropPS_).required();
  type.field("successfulBuySound", &T::successfulBuySound_);
  type.field("successfulBuyCrystalsSound", &T::successfulBuyCrystalsSound_);
  type.field("successfulBuyChestSound", &T::successfulBuyChestSound_);
  type.field("happySoundGeneric", &T::happySoundGeneric_);
  type.field("happySoundChest", &T::happySoundChest_);
  type.field("receiveGoldSound", &T::receiveGoldSound_);
  type.field("receiveCrystalsSound", &T::receiveCrystalsSound_);
  type.field("happySoundDelay", &T::happySoundDelay_);
  type.method("OnTap", &T::OnTap);
}
static engine::Registered<UIInAppPurchaseSuccessScreen> registered;

// --- what it shows ---

void UIInAppPurchaseSuccessScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  UIOverallTimmer::Instance()->Show(ScreenTweenAnimationInfo()->ShowDurationPerItem());
  screenData_ = NeededData<UIPurchaseSuccessScreenData>(data);
  productPurchaseResult_ = nullptr;
  // hasThings_ is not cleared on exit; left true, it would send the taps of a plain purchase to
  // specialOfferResultHelper_.
  isLevelUpPack_ = hasThings_ = false;
  upgradeWeaponSuccessContainer_->object().setActive(false);
  purchaseSuccessContainer_->object().setActive(false);
  chestDropPS_->object().setActive(false);
  inAppProductText_->setText("");
  const Result& result = screenData_->purchaseResult;
  titleText_->setText(result && result->wasClaimed() ? claimedString_ : purchaseSuccessString_);
  // Cards alone are shown one by one. With gold as well, say 3 cards and 500 gold, the result goes
  // to ShowProduct and counts as a pack.
  const bool isOnlyCards =
      result && !result->cardsMeta.empty() && result->chestOpenResult.empty() && result->goldCount == 0;
  // The order of the tests decides when several fields are filled: heroes and cards win over a
  // weapon card, that over a product, and a product over daily gold.
  if (!screenData_->trooperIds.empty() || !screenData_->cards.empty() || isOnlyCards) return ShowThings();
  if (screenData_->card) {
    // Taps wait until the weapon's animation has ended and calls Unlock.
    isScreenInteractable_ = false;
    upgradeWeaponSuccessContainer_->object().setActive(true);
    upgradeWeaponSuccessContainer_->Initialize(*screenData_->card);
    return upgradeWeaponSuccessContainer_->ShowResultAnimation(Unlock());
  }
  if (result) return ShowProduct();
  if (screenData_->goldAmount <= 0) return;
  titleText_->setText(dailyGoldString_);
  purchaseSuccessContainer_->object().setActive(true);
  purchaseSuccessContainer_->ShowWithCount(screenData_->goldAmount);
  sounds_->PlayUISound(successfulBuySound_);
}

// Heroes, or cards: one by one.
void UIInAppPurchaseSuccessScreen::ShowThings() {
  hasThings_ = true;
  ScreenRegistry& screens = uiInstance_->Screens();
  // Heroes win over cards. The helper is given a callback that closes the screen, since RunStage
  // itself never closes it for things.
  if (!screenData_->trooperIds.empty()) {
    return specialOfferResultHelper_->InitalizeWithTrooperIds(screenData_->trooperIds, [this, &screens] {
      if (Manager()->IsScreenOpen(screens.Get<UISkinksScreen>()))
        screens.Get<UISkinksScreen>()->ReloadAllSkinsEquipped();
      CloseSelf();
    });
  }
  // No cards here means OnEnter found them in a purchase result, so that result is not null. They
  // are copied before the temporary lets go of it, and having them in screenData_->cards is what
  // later makes OnExit reload the store.
  if (screenData_->cards.empty()) screenData_->cards = std::exchange(screenData_->purchaseResult, nullptr)->cardsMeta;
  specialOfferResultHelper_->InitalizeWithCardMetas(screenData_->cards, [this, &screens] {
    if (Manager()->IsScreenOpen(screens.Get<UIBoostersScreen>())) screens.Get<UIBoostersScreen>()->ReloadData();
    CloseSelf();
  });
}

void UIInAppPurchaseSuccessScreen::ShowProduct() {
  productPurchaseResult_ = screenData_->purchaseResult;
  const kvlib::ProductPurchaseResult& result = *productPurchaseResult_;
  const bool isChest = StoreVisualData::IsChestProduct(result.id);
  purchaseSuccessContainer_->CanvasGroup()->setAlpha(1);
  // A chest product is shown by a chest object or by the helper, so the usual container stays off.
  purchaseSuccessContainer_->object().setActive(!isChest);
  isLevelUpPack_ = !result.cardsMeta.empty() && result.goldCount > 0;
  // The contents of an opened chest go to the helper, and hasThings_ makes the taps follow them
  // there instead of to StageProduct.
  if (!result.chestOpenResult.empty()) {
    hasThings_ = true;
    specialOfferResultHelper_->InitalizeWithProductPurchaseResult(productPurchaseResult_, [this] {
      uiInstance_->Screens().Get<UIStoreScreen>()->ReloadData();
      CloseSelf();
    });
  } else if (isLevelUpPack_) {
    purchaseSuccessContainer_->ShowWithResult(result, *storeVisualData_);
  } else {
    // Chest contents and packs never get here, so their name stays as blank as OnEnter left it.
    inAppProductText_->setText(storeVisualData_->GetProductNameFromId(result.id));
    purchaseSuccessContainer_->ShowWithResult(result, *storeVisualData_);
    if (isChest) DropChest();
  }
  sounds_->PlayUISound(isChest                    ? successfulBuyChestSound_
                       : result.isCrystalsProduct ? successfulBuyCrystalsSound_
                                                  : successfulBuySound_);
  // A dropped chest plays its own happy sound in DropChest, when its fall ends.
  if (isChest) return;
  engine::callAfter(happySoundDelay_, [this] { sounds_->PlayUISound(happySoundGeneric_); }).owner(*this).unscaled();
}

void UIInAppPurchaseSuccessScreen::DropChest() {
  // The chest object is kept until OnExitAnimationCompleted despawns it, so it stays in view while
  // the screen leaves.
  uiChestObject_ = uiChestSpawner_->Spawn(*chestPlaceholder_, UIChestSpawner::SCALE_NORMAL);
  uiChestObject_->Initalize(productPurchaseResult_->chest.get());
  uiChestObject_->PlayDropDownAnimation([this] {
    playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->UpdateCrystalsAmount(-1);
    sounds_->PlayUISound(happySoundChest_);
    chestDropPS_->object().setActive(true);
    chestDropPS_->play();
  });
}

// --- tap by tap ---

void UIInAppPurchaseSuccessScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  // The first run comes without a tap, so step 0 belongs to the arrival and the first tap finds
  // step 1.
  currentStep_ = 0;
  RunStage();
}

void UIInAppPurchaseSuccessScreen::OnTap() {
  if (IsInteractable() && isScreenInteractable_) RunStage();
}

Action UIInAppPurchaseSuccessScreen::Unlock() {
  return [this] { isScreenInteractable_ = true; };
}

void UIInAppPurchaseSuccessScreen::RunStage() {
  if (hasThings_) return StageNextThing();
  if (screenData_->card) {
    if (currentStep_++ > 0) CloseSelf();
    return;
  }
  if (productPurchaseResult_) return StageProduct();
  if (screenData_->goldAmount <= 0) return;
  // The arrival leaves the count at 1, the first tap plays the sound and leaves 2, and the second
  // tap closes.
  if (currentStep_ == 1) PlayCurrency(receiveGoldSound_, DAILY_PARTICLE_COUNT);
  if (currentStep_++ > 1) CloseSelf();
}

void UIInAppPurchaseSuccessScreen::StageNextThing() {
  // The lock holds through both halves: what is on show goes away, then the next thing appears,
  // and only then does Unlock run. With nothing to send off, the second half starts at once.
  isScreenInteractable_ = false;
  const Action next = [this] { specialOfferResultHelper_->PresetNextStage(Unlock()); };
  specialOfferResultHelper_->ShouldStartAnimation() ? specialOfferResultHelper_->AnimateNextStage(next) : next();
}

// After its sound there is nothing left to see: one more tap leads on.
void UIInAppPurchaseSuccessScreen::StageProduct() {
  // The value before counting: 0 on arrival, 1 at the first tap, 2 at the second. A chest product
  // opens its chest at the first tap, so only other products are closed by the second.
  const int step = currentStep_++;
  const kvlib::ProductPurchaseResult& result = *productPurchaseResult_;
  if (step == 0) return;
  if (StoreVisualData::IsChestProduct(result.id)) return OpenChest();
  if (step > 1) return CloseSelf();
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->UpdateCrystalsAmount(-1);
  PlayCurrency(result.isCrystalsProduct ? receiveCrystalsSound_ : receiveGoldSound_,
               isLevelUpPack_ ? PACK_PIECES : storeVisualData_->GetParticleCountFromProductID(result.id));
}

void UIInAppPurchaseSuccessScreen::PlayCurrency(const std::string& sound, int pieces) {
  // The number of pieces sets how long the sound goes on repeating, not how often per unit of
  // time.
  sounds_->StartRepeatingSound(sound, purchaseSuccessContainer_->GetAnimDuration(pieces), SOUND_SPACING);
}

void UIInAppPurchaseSuccessScreen::OpenChest() {
  // A second tap must not open the same chest again while the answer is pending.
  isScreenInteractable_ = false;
  // The answer may come when the screen is gone or already closed, hence the Ref and the IsOpen
  // test. The bool is not read, so the screen closes however the opening went.
  productPurchaseResult_->chest->openChest([self = base::Ref(this)](bool, const auto&) {
    if (self && self->IsOpen()) self->CloseSelf();
  });
}

// --- and away ---

void UIInAppPurchaseSuccessScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  UIOverallTimmer::Instance()->Hide(ScreenTweenAnimationInfo()->HideDurationPerItem());
  // OpenChest and StageNextThing can leave the lock set when the screen closes; without this line
  // the next visit would ignore taps.
  isScreenInteractable_ = true;
  // Empties the member for the next visit, yet keeps the result alive for the id test below.
  const Result result = std::exchange(productPurchaseResult_, nullptr);
  // With a product, the list of ids decides. Cards shown one by one have no product here, so their
  // presence asks for the reload instead.
  const bool mustReload = result ? std::count(std::begin(RELOADS_STORE), std::end(RELOADS_STORE), result->id) > 0
                                 : isLevelUpPack_ || !screenData_->cards.empty();
  UIStoreScreen* store = uiInstance_->Screens().Get<UIStoreScreen>();
  if (mustReload && Manager()->IsScreenOpen(store)) store->ReloadData();
  purchaseSuccessContainer_->CancelOnExit();
}

void UIInAppPurchaseSuccessScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  specialOfferResultHelper_->Reset();
  upgradeWeaponSuccessContainer_->OnScreenExit();
  // Gets null when no chest was dropped. The handle is cleared afterwards so that the next exit
  // does not despawn this chest again.
  uiChestSpawner_->Despawn(uiChestObject_.get());
  uiChestObject_ = {};
  // A visit with heroes ends here: the in-app manager is not told, and neither the daily nor the
  // home screen is touched.
  if (!screenData_->trooperIds.empty()) return;
  ScreenRegistry& screens = uiInstance_->Screens();
  uiInstance_->UIInAppManager()->onInAppScreenClosed();
  if (Manager()->IsScreenOpen(screens.Get<UIDailyScreen>())) screens.Get<UIDailyScreen>()->ReloadTotal();
  // Home opens only if no other screen is open or queued, so it does not push in front of one that
  // is.
  if (Manager()->OpenScreensCount() == 0 && Manager()->EnqueuedScreensCount() == 0) {
    Manager()->OpenScreen(screens.Get<UIHomeScreen>(), {}, true);
  }
}

}  // namespace KTV
