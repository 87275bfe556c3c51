#include "ui/chests_cards/chests/row/UIChestAssignSlotBase.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeScreen.h"

namespace KTV {

void describe(engine::Type<UIChestAssignSlotBase>& type) {
  using T = UIChestAssignSlotBase;
  type.field("placeholderCanvasGroup", &T::placeholderCanvasGroup_);
  type.field("chestContainerCanvasGroup", &T::chestContainerCanvasGroup_);
}

void UIChestAssignSlotBase::PopulateWithSlot(kvlib::ChestSlot slot, UIChestSlotsContainer* container, Action onAssignCB,
                                             Action onStartCB, Action onTimerEndCB, Action onOpenCB) {
  currentSlot_ = slot;
  slotsContainer_ = container;
  onAssignCB_ = std::move(onAssignCB);
  onStartCB_ = std::move(onStartCB);
  onTimerEndCB_ = std::move(onTimerEndCB);
  onOpenCB_ = std::move(onOpenCB);
  ReloadData();
}

float UIChestAssignSlotBase::ReadyShakeWait() { return READ_SHAKE_DELAY * base::sharedRandom().range(0.2f, 1.0f); }

void UIChestAssignSlotBase::Fade(UIChestObject* chest, float alpha, float duration) {
  if (!chest) return;
  engine::tweenAlpha(chest->SkeletonGraphic(), alpha, duration).unscaled(TimeController::DevIgnoreUITimeScale);
}

// Not while others come: what was just bought would cover the chest, and neither could be closed.
void UIChestAssignSlotBase::OpenDetails() {
  UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
  UIChestDetailsPopupScreen* details = uiInstanceMain_->Screens().Get<UIChestDetailsPopupScreen>();
  const bool mustWait = manager.IsScreenOpen(details) || manager.EnqueuedScreensCount() > 0;
  if (!InteractionEnabled || !CurrentChest() || mustWait) return;
  manager.OpenScreen(details, ChestDetailsData(this, currentSlot_), true);
}

bool UIChestAssignSlotBase::IsBusy() const {
  if (openChestHelper_->IsOpeningChest()) {
    UIErrorMessagePopupScreen::Instance()->OpenWithChestOpenMessage();
    return true;
  }
  if (openChestHelper_->IsStartingChest()) {
    UIErrorMessagePopupScreen::Instance()->OpenWithChestTimerMessage();
    return true;
  }
  return false;
}

UIChestAssignSlotBase::Chest UIChestAssignSlotBase::CurrentChest() const {
  return kvlib::GCore::get().getSlotsMaster().getChestAtSlot(currentSlot_);
}

void UIChestAssignSlotBase::Open(const Chest& chest) {
  InteractionEnabled = false;
  ShowOpening(true);
  openChestHelper_->StorePendingOpenChest(chest);
  uiInstanceMain_->Screens().Get<UIHomeScreen>()->CancelActiveOffer();
  chest->openChest([this, chest](bool success, const Result& result) {
    openChestHelper_->RemovePendingOpenChest(chest);
    ShowOpening(false);
    InteractionEnabled = true;
    if (success) return OpenChestWithResult(chest, result);
    UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
    ReloadData();
  });
}

void UIChestAssignSlotBase::Reveal(UIChestObject& widget, const Result& result) {
  widget.SkeletonGraphic().tracks().clear();
  UIHomeScreen* home = uiInstanceMain_->Screens().Get<UIHomeScreen>();
  UIOpenChestScreen* reveal = uiInstanceMain_->Screens().Get<UIOpenChestScreen>();
  openChestScreenBroker_->OpenScreenWithOpenedChest(uiInstanceMain_->Manager(), home, reveal, home,
                                                    reveal->ChestPlaceholder(), &widget, result);
}

}  // namespace KTV
