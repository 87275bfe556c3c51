#include "ui/chests_cards/chests/row/UIChestAssignSlotTemp.h"

#include <stdexcept>

#include "GCore/economy/Chest.h"
#include "GCore/economy/QuickPurchase.h"
#include "base/Log.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/chests_cards/chests/row/UIChestDataContainer.h"
#include "ui/chests_cards/chests/row/UIChestDataManager.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/store/offers/UIConvertScreen.h"

namespace KTV {

void describe(engine::Type<UIChestAssignSlotTemp>& type) {
  using T = UIChestAssignSlotTemp;
  type.base<UIChestAssignSlotBase>();
  type.field("purchaseContainer", &T::purchaseContainer_).required();
  type.field("priceText", &T::priceText_).required();
  type.field("purchaseButton", &T::purchaseButton_).required();
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.field("assignContainer", &T::assignContainer_).required();
  type.field("chestContainer", &T::chestContainer_).fromChildren().required();
  type.field("assignErrorString", &T::assignErrorString_);
  type.field("despawnSound", &T::despawnSound_);
  type.method("OnAssignSlot", &T::OnAssignSlot);
  type.method("OnPurchaseChest", &T::OnPurchaseChest);
}
static engine::Registered<UIChestAssignSlotTemp> registered;

UIChestObject* UIChestAssignSlotTemp::TempChestObj() const { return chestContainer_->UiChestObject(); }
void UIChestAssignSlotTemp::SetTempChestObj(UIChestObject* chest) { chestContainer_->SetUiChestObject(chest); }

void UIChestAssignSlotTemp::ReloadTempSlotData(UIChestObject* uiChestObject) {
  purchaseContainer_->setActive(false);
  chestContainerCanvasGroup_->setAlpha(1);
  const Chest chest = CurrentChest();
  if (!chest) return PopulateEmptyChestSlot();
  if (currentSlot_ == kvlib::ChestSlot::Temp) {
    const bool isForSale = chest->canOpenChestOnTempSlotWithCrystals();
    assignContainer_->setActive(!isForSale);
    purchaseContainer_->setActive(isForSale);
    if (isForSale) priceText_->setText("<sprite=3> " + std::to_string(chest->getTempSlotOpenPriceInCrystals()));
  }
  chestContainer_->object().setActive(true);
  chestContainer_->PopulateWithSlot(uiChestObject, currentSlot_, this, onStartCB_, onTimerEndCB_, true, false);
}

void UIChestAssignSlotTemp::PopulateEmptyChestSlot() {
  chestContainer_->DespawnChestIfNeeded();
  chestContainer_->object().setActive(false);
  assignContainer_->setActive(false);
  purchaseContainer_->setActive(false);
}

void UIChestAssignSlotTemp::OnAssignSlot() {
  if (IsBusy() || !InteractionEnabled) return;
  if (!UIChestDataManager::CanAssignSlot()) {
    return UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(assignErrorString_.get(), true);
  }
  if (!TempChestObj()) return base::Log::error("Temp Slot Obj is Null");
  assignContainer_->setActive(false);
  purchaseContainer_->setActive(false);
  TimeController::ExecuteDelayedAction(this, base::method<&UIChestAssignSlotTemp::Assign>(this));
}

void UIChestAssignSlotTemp::Assign() { onAssignCB_(); }

void UIChestAssignSlotTemp::OnPurchaseChest() {
  const Chest chest = CurrentChest();
  if (IsBusy() || !chest) return;
  askedChest_ = chest->getId();
  const int price = chest->getTempSlotOpenPriceInCrystals();
  if (userInfo_->Crystals() < price) return OnOpenChestWithCrystalsConfirm(true);
  uiInstanceMain_->Manager()->OpenScreen(
      uiInstanceMain_->Screens().Get<UIConfirmScreen>(),
      UIConfirmScreenData(
          ConfirmType::CT_CRYSTALS, [this](bool yes) { OnOpenChestWithCrystalsConfirm(yes); }, false, price,
          engine::Texts::format("chest/opened_now",
                                engine::Texts::get(UIChestObject::RarityToString(chest->getRarity())))),
      true);
}

void UIChestAssignSlotTemp::OnOpenChestWithCrystalsConfirm(bool confirm) {
  if (!confirm) return;
  const Chest chest = CurrentChest();
  // While he was asked, or paid for crystals, the progress of another device may have changed the row.
  const bool isStillHere = chest && chest->getId() == askedChest_;
  if (!isStillHere || !chest->canOpenChestOnTempSlotWithCrystals()) return slotsContainer_->ReloadData();
  UIHomeScreen* home = uiInstanceMain_->Screens().Get<UIHomeScreen>();
  home->UpdateInteractableState(false, false);
  purchaseButton_->object().setActive(false);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_PURPLE);
  openChestHelper_->StorePendingOpenChest(chest);
  home->CancelActiveOffer();
  chest->openChestWithCrystals([this, chest](bool status, const std::shared_ptr<kvlib::QuickPurchase>& purchase,
                                             const Result& result) { OnOpened(chest, status, purchase, result); });
}

void UIChestAssignSlotTemp::OnOpened(const Chest& chest, bool status,
                                     const std::shared_ptr<kvlib::QuickPurchase>& purchase, const Result& result) {
  openChestHelper_->RemovePendingOpenChest(chest);
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  screens.Get<UIHomeScreen>()->UpdateInteractableState(true, false);
  purchaseButton_->object().setActive(true);
  loadingPanel_->StopLoading();
  if (purchase && !purchase->hasSuccess()) {
    slotsContainer_->ReloadData();
    uiInstanceMain_->Manager()->OpenScreen(
        screens.Get<UIConvertScreen>(),
        UIConvertScreenData(purchase, false, [this](bool done) { OnOpenChestWithCrystalsConfirm(done); }, {}), true);
    return;
  }
  if (!status) {
    UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
    return slotsContainer_->ReloadData();
  }
  if (!result) return slotsContainer_->ReloadData();
  UIPlayerStatusScreen& bar = *uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>();
  bar.UpdateGoldAmount(-1);
  bar.UpdateCrystalsAmount(-1);
  UIChestObject* widget = TempChestObj();
  if (!widget) widget = slotsContainer_->SpawnForReveal(*chestContainer_->ChestPlaceholder(), *chest);
  openChestScreenBroker_->OpenScreenWithOpenedChest(
      uiInstanceMain_->Manager(), screens.Get<UIHomeScreen>(), screens.Get<UIOpenChestScreen>(), nullptr,
      screens.Get<UIOpenChestScreen>()->ChestPlaceholder(), widget, result);
  SetTempChestObj(nullptr);
  purchaseContainer_->setActive(false);
}

void UIChestAssignSlotTemp::TransitionToEmptySlot(float duration) {
  engine::tweenAlpha(*chestContainerCanvasGroup_, 0, duration / 2).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIChestAssignSlotTemp::UpdateChestAlphaWithDuration(float alpha, float duration) {
  Fade(TempChestObj(), alpha, duration);
}

void UIChestAssignSlotTemp::SpawnChestWithTierAndRarity(kvlib::Rarity rarity, int tier) {
  engine::UiRect& place = *chestContainer_->ChestPlaceholder();
  chestContainer_->object().setActive(true);
  place.object().setActive(true);
  oldTempChestObject_ = uiChestSpawner_->Spawn(place, UIChestSpawner::SCALE_HOME);
  oldTempChestObject_->Initalize(rarity, tier);
  oldTempChestObject_->PlayIdleAnimaiton();
}

void UIChestAssignSlotTemp::UpdateDespawnChestAlphaWithDuration(float alpha, float duration) {
  Fade(oldTempChestObject_.get(), alpha, duration);
}

void UIChestAssignSlotTemp::OnDestryOldTempChest(Action completeCB) {
  if (!oldTempChestObject_) throw std::logic_error("Destroy Old Temp Object Didn't Exit");
  if (audioController_) audioController_->PlayUISound(despawnSound_);
  oldTempChestObject_->PlayDespawnAnimation([this, completeCB = std::move(completeCB)] {
    uiChestSpawner_->Despawn(oldTempChestObject_.get());
    oldTempChestObject_ = {};
    if (completeCB) completeCB();
  });
}

void UIChestAssignSlotTemp::OnScreenExit() {
  openChestHelper_->CancalAllPendingOpenedChests();
  purchaseButton_->object().setActive(true);
  loadingPanel_->StopLoading();
  uiChestSpawner_->Despawn(oldTempChestObject_.get());  // it was still to be driven away
  oldTempChestObject_ = {};
}

}  // namespace KTV
