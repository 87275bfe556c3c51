/*
 * Runs one place in the chest row, from locked or empty through the timer to the opened chest.
 * ReloadData is the centre: it asks the slots master what the slot holds and shows the locked,
 * filled or empty state, and the other paths come back to it when the view may be out of date.
 * Starting a timer and watching an advert both finish in a callback, so loading is shown in the
 * meantime. The locked part sells the slot and then has the whole row reload. InteractionEnabled
 * is static, so a path that turns it off holds up the other slots too until it is turned on again.
 */
#include "ui/chests_cards/chests/row/UIChestAssignSlot.h"

#include <stdexcept>
#include <utility>

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/SlotsMaster.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/analytics/DuskmarrowAnalytics.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/chests_cards/chests/row/UIChestAssignTimer.h"
#include "ui/chests_cards/chests/row/UIChestDataContainer.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/store/offers/UIConvertScreen.h"

namespace KTV {

constexpr float MOST_SHAKING = 2;
constexpr float AD_DELAY = 1, PURCHASE_FADE = 0.4f;
using LoadingColor = LoadingPanel::LoadingColor;

static kvlib::SlotsMaster& slotsMaster() { return kvlib::GCore::get().getSlotsMaster(); }

void describe(engine::Type<UIChestAssignSlot>& type) {
  using T = UIChestAssignSlot;
  type.base<UIChestAssignSlotBase>();
  type.field("chestContainer", &T::chestContainer_).fromChildren().required();
  type.field("chestPlaceholderContainer", &T::chestPlaceholderContainer_).required();
  type.field("placeholderContainer", &T::placeholderContainer_);
  type.field("loadingPanel", &T::loadingPanel_);
  type.field("normalStateCanvasGroup", &T::normalStateCanvasGroup_).required();
  type.field("normalState", &T::normalState_).required();
  type.field("lockedState", &T::lockedState_).fromChildren().required();
  type.method("OnOpenSlot", &T::OnOpenSlot);
  type.method("OnStartSlot", &T::OnStartSlot);
}
static engine::Registered<UIChestAssignSlot> registered;

void UIChestAssignSlot::ReloadData() {
  const bool isLocked = slotsMaster().isSlotLocked(currentSlot_);
  normalState_->setActive(!isLocked);
  lockedState_->object().setActive(isLocked);
  if (isLocked) return lockedState_->Initalize(*this, currentSlot_);
  if (slotsMaster().hasChestAtSlot(currentSlot_)) {
    StopLoading(true);
    placeholderCanvasGroup_->setAlpha(0);
    chestContainerCanvasGroup_->setAlpha(1);
    chestContainer_->PopulateWithSlot(nullptr, currentSlot_, this, onStartCB_, onTimerEndCB_, true, false);
  } else {
    PopulateEmptyChestSlot();
  }
  UIChestDetailsPopupScreen* details = uiInstanceMain_->Screens().Get<UIChestDetailsPopupScreen>();
  if (uiInstanceMain_->Manager()->IsScreenOnTop(details)) details->ReloadDetailsScreen();
}

void UIChestAssignSlot::PopulateEmptyChestSlot() {
  if (placeholderContainer_) placeholderContainer_->setActive(true);
  placeholderCanvasGroup_->setAlpha(1);
  chestContainerCanvasGroup_->setAlpha(0);
  chestContainer_->DespawnChestIfNeeded();
  // Gathered first, so the child list is not being walked while despawning may change it.
  std::vector<engine::Object*> left;  // chests that flew here
  for (const auto& child : chestContainer_->ChestPlaceholder()->object().children()) left.push_back(child.get());
  for (engine::Object* each : left) PoolManager::Despawn(*each);
}

// Opens only a chest whose timer was started and has run down; with any other chest the view is
// out of date and is reloaded instead.
void UIChestAssignSlot::OnOpenSlot() {
  if (IsBusy() || !InteractionEnabled) return;
  const Chest chest = CurrentChest();
  if (!chest) return;
  if (!chest->hasStartedTimer() || chest->getTimeLeft() > 0) return ReloadData();  // another one lies here by now
  Open(chest);
}

void UIChestAssignSlot::ShowOpening(bool isOpening) {
  if (isOpening) {
    StartLoading(LoadingColor::LC_GREEN);
  } else {
    StopLoading(true);
  }
}

void UIChestAssignSlot::OpenChestWithResult(const Chest& chest, const Result& result) {
  if (!result) {
    slotsContainer_->ReloadData();
    throw std::runtime_error("Chest Has No Chest Open Result... in openChestCB");
  }
  if (!chestContainer_->UiChestObject()) {  // the row was rebuilt meanwhile
    chestContainer_->PopulateWithSlot(nullptr, currentSlot_, this, onStartCB_, onTimerEndCB_, true, true);
  }
  // The widget is looked for in steps: the container's own, filled from the slot if need be, then
  // one spawned just for the reveal, because the slot may no longer give one.
  UIChestObject* widget = chestContainer_->UiChestObject();
  if (!widget) widget = slotsContainer_->SpawnForReveal(*chestContainer_->ChestPlaceholder(), *chest);
  Reveal(*widget, result);
  chestContainer_->SetUiChestObject(nullptr);
}

// The chest shakes first and its timer is asked for afterwards. Until then the chest is stored as
// pending and input is off; OnStarted or OnScreenExit undoes both.
void UIChestAssignSlot::OnStartSlot() {
  if (IsBusy() || !InteractionEnabled) return;
  const Chest chest = CurrentChest();
  UIChestObject* widget = chestContainer_->UiChestObject();
  if (!chest || !widget) return;
  if (chest->hasStartedTimer()) return ReloadData();
  InteractionEnabled = false;
  StartLoading(LoadingColor::LC_GREEN);
  openChestHelper_->StorePendingTimerChest(chest);
  shakingChest_ = chest;
  // Both the end of the shake and the two-second limit call this. Whichever comes first takes the
  // chest out of shakingChest_ and the other finds null, so the timer is not asked for twice.
  const auto unlock = [this] {
    if (const Chest shaken = std::exchange(shakingChest_, nullptr)) Unlock(shaken);
  };
  widget->PlayShakeAnimation(unlock);
  engine::callAfter(MOST_SHAKING, unlock).owner(*this).unscaled();  // the row may have been rebuilt meanwhile
}

// A throw from startTimer is handled as a failed start, so the pending mark, the loading and the
// input lock are cleared before the exception goes on.
void UIChestAssignSlot::Unlock(const Chest& chest) {
  try {
    chest->startTimer([this, chest](bool success) { OnStarted(chest, success); });
  } catch (...) {
    OnStarted(chest, false);
    throw;
  }
}

// Both outcomes end here. A success is passed on to onStartCB_ if one is set; a failure shows a
// message and reloads the slot.
void UIChestAssignSlot::OnStarted(const Chest& chest, bool success) {
  openChestHelper_->RemovePendingTimerChest(chest);
  StopLoading(true);
  if (success) {
    if (onStartCB_) onStartCB_();
  } else {
    UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
    ReloadData();
  }
  InteractionEnabled = true;
}

void UIChestAssignSlot::WatchAd() {
  const Chest chest = CurrentChest();
  // Does nothing while the next advert is not yet due or one is already waiting in its one-second
  // delay.
  if (!chest || chest->getNextAdTimeLeft() > 0 || watchADTween_) return;
  UIChestDetailsPopupScreen* details = uiInstanceMain_->Screens().Get<UIChestDetailsPopupScreen>();
  if (uiInstanceMain_->Manager()->IsScreenOpen(details)) details->ChestTimer()->OnAdStarted();
  StartLoading(LoadingColor::LC_BLUE);
  watchADTween_ = engine::callAfter(AD_DELAY,
                                    [this, chest, details] {
                                      // From here CancelWatchAd can no longer hold the advert
                                      // back; clearing the handle also lets a later WatchAd pass
                                      // its check.
                                      watchADTween_ = {};
                                      chest->watchAd([this, details](bool watched) {
                                        if (watched) DuskmarrowAnalytics::Instance()->OnChestAdWatched();
                                        // A watched advert is reported even if the UI has gone,
                                        // but what follows uses the slot and the screen, so it
                                        // runs only while the UI is active.
                                        if (!UIInstanceMain::isActive) return;
                                        StopLoading(false);
                                        // An open details screen gets to finish first and calls
                                        // back for the reload; the UI may have gone by then, hence
                                        // the second test.
                                        if (!uiInstanceMain_->Manager()->IsScreenOpen(details)) return ReloadData();
                                        details->OnAdEnded([this] {
                                          if (UIInstanceMain::isActive) ReloadData();
                                        });
                                      });
                                    })
                      .owner(*this)
                      .unscaled();
}

// The handle is emptied as well as killed, because WatchAd refuses to start while it is set.
void UIChestAssignSlot::CancelWatchAd() {
  watchADTween_.kill();
  watchADTween_ = {};
}

// The chest is filled in before the fades. With a duration of 0.6 the placeholder is gone after
// 0.3 seconds and the chest appears from 0.3 to 0.6, with input off throughout.
void UIChestAssignSlot::TransitionToFilledState(float duration, UIChestObject*) {
  chestContainer_->PopulateWithSlot(nullptr, currentSlot_, this, onStartCB_, onTimerEndCB_, false, true);
  InteractionEnabled = false;
  engine::tweenAlpha(*placeholderCanvasGroup_, 0, duration / 2).unscaled(TimeController::DevIgnoreUITimeScale);
  engine::tweenAlpha(*chestContainerCanvasGroup_, 1, duration / 2)
      .delay(duration / 2)
      .unscaled(TimeController::DevIgnoreUITimeScale);
  engine::callAfter(duration, [] { InteractionEnabled = true; }).unscaled();  // also if another fade takes over
}

void UIChestAssignSlot::UpdateChestAlphaWithDuration(float alpha, float duration) {
  Fade(chestContainer_->UiChestObject(), alpha, duration);
}

void UIChestAssignSlot::StartLoading(LoadingColor color) {
  UIChestDetailsPopupScreen* details = uiInstanceMain_->Screens().Get<UIChestDetailsPopupScreen>();
  if (uiInstanceMain_->Manager()->IsScreenOpen(details)) details->StartLoadingWithColor(color);
  if (loadingPanel_) loadingPanel_->StartLoadingWithColor(color);
  chestContainer_->DisableAllContainers();
}

// The flag matters only to an open details screen; the slot's own panel just stops.
void UIChestAssignSlot::StopLoading(bool showCanvas) {
  UIChestDetailsPopupScreen* details = uiInstanceMain_->Screens().Get<UIChestDetailsPopupScreen>();
  if (uiInstanceMain_->Manager()->IsScreenOpen(details)) details->StopLoading(showCanvas);
  if (loadingPanel_) loadingPanel_->StopLoading();
}

void UIChestAssignSlot::OnScreenExit() {
  chestContainer_->OnHomeScreenExit();
  openChestHelper_->CancalAllPendingOpenedChests();
  // Taking the chest out keeps a late shake callback from starting its timer. OnStarted will then
  // not come for it, so the pending mark and the input lock are undone here.
  if (const Chest chest = std::exchange(shakingChest_, nullptr)) openChestHelper_->RemovePendingTimerChest(chest);
  StopLoading(true);
  InteractionEnabled = true;
}

void describe(engine::Type<UIChestAssignSlotStateLocked>& type) {
  using T = UIChestAssignSlotStateLocked;
  type.field("priceTextLabel", &T::priceTextLabel_).required();
  type.field("lockedStateCanvasGroup", &T::lockedStateCanvasGroup_).fromOwnObject().required();
  type.method("OnPurchaseSlot", &T::OnPurchaseSlot);
}
static engine::Registered<UIChestAssignSlotStateLocked> lockedRegistered;

// Called on each reload of a locked slot, so the price is read anew and the link to the slot is
// there before a purchase needs it.
void UIChestAssignSlotStateLocked::Initalize(UIChestAssignSlot& assignSlot, kvlib::ChestSlot coreSlot) {
  assignSlot_ = &assignSlot;
  coreSlot_ = coreSlot;
  priceTextLabel_->setText("<sprite=3> " + std::to_string(slotsMaster().getSlotUnlockPriceInCrystals(coreSlot)));
}

void UIChestAssignSlotStateLocked::OnPurchaseSlot() {
  if (openChestHelper_->IsOpeningChest()) return UIErrorMessagePopupScreen::Instance()->OpenWithChestOpenMessage();
  if (openChestHelper_->IsStartingChest()) return UIErrorMessagePopupScreen::Instance()->OpenWithChestTimerMessage();
  const int price = slotsMaster().getSlotUnlockPriceInCrystals(coreSlot_);
  // With too few crystals, say 300 for a price of 500, the question is skipped: the purchase is
  // tried at once, and the convert screen opens if it does not succeed.
  if (userInfo_->Crystals() < price) return OnPurchaseConfirmedClick(true);
  uiInstanceMain_->Manager()->OpenScreen(
      uiInstanceMain_->Screens().Get<UIConfirmScreen>(),
      UIConfirmScreenData(
          ConfirmType::CT_CRYSTALS, [this](bool yes) { OnPurchaseConfirmedClick(yes); }, false, price,
          engine::Texts::get("chest/another_place")),
      true);
}

void UIChestAssignSlotStateLocked::OnPurchaseConfirmedClick(bool status) {
  // Asked again, since the slot may have been unlocked while the confirm screen was open.
  if (!status || !slotsMaster().isSlotLocked(coreSlot_)) return;
  const std::shared_ptr<kvlib::QuickPurchase> purchase = slotsMaster().purchaseSlot(coreSlot_);
  if (purchase->hasSuccess()) return OnPurchaseResult(true);
  uiInstanceMain_->Manager()->OpenScreen(
      uiInstanceMain_->Screens().Get<UIConvertScreen>(),
      UIConvertScreenData(purchase, false, [this](bool success) { OnPurchaseResult(success); }, {}), true);
}

// Fades the locked view out for 0.4 seconds, reloads the row and fades the normal view in for
// another 0.4. The home screen's interactable state is off from the start until the second fade
// ends.
void UIChestAssignSlotStateLocked::OnPurchaseResult(bool success) {
  if (!success) return;
  UIHomeScreen* home = uiInstanceMain_->Screens().Get<UIHomeScreen>();
  home->UpdateInteractableState(false, false);
  const auto fade = [](engine::CanvasGroup& group, float alpha) {
    return engine::tweenAlpha(group, alpha, PURCHASE_FADE).unscaled(TimeController::DevIgnoreUITimeScale);
  };
  fade(*lockedStateCanvasGroup_, 0).onComplete([this, home, fade] {
    // Back to full opacity for the next use, since ReloadData hides the locked view by switching
    // its object off and not by fading it.
    lockedStateCanvasGroup_->setAlpha(1);
    assignSlot_->NormalStateCanvasGroup()->setAlpha(0);
    assignSlot_->SlotsContainer()->ReloadData();
    fade(*assignSlot_->NormalStateCanvasGroup(), 1).onComplete([home] { home->UpdateInteractableState(true, false); });
  });
}

void describe(engine::Type<UIChestPaidSlot>& type) {
  type.base<UIChestAssignSlot>();
  type.field("slotEnabled", &UIChestPaidSlot::slotEnabled_);
  type.field("purchaseContainer", &UIChestPaidSlot::purchaseContainer_).required();
}
static engine::Registered<UIChestPaidSlot> paidRegistered;

// While the slot is not enabled only the purchase container shows, and the slots master is not
// asked at all.
void UIChestPaidSlot::ReloadData() {
  purchaseContainer_->setActive(!slotEnabled_);
  if (slotEnabled_) return UIChestAssignSlot::ReloadData();
  chestContainerCanvasGroup_->setAlpha(0);
  placeholderCanvasGroup_->setAlpha(0);
}

}  // namespace KTV
