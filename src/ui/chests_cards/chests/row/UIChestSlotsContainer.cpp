/*
 * Keeps the row's views in step with the slot data: a reload binds all six places again and hands
 * them callbacks that lead back to a reload or to OnAssignCB. An assignment takes the chest from
 * the waiting place, picks a free slot, starts the widget's jump and then moves the chest in the
 * game data. The landing ends in another reload. Touch and the screen's exit are passed on to the
 * chests and slots from here.
 */
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"

#include <array>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlot.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotEvents.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotTemp.h"
#include "ui/chests_cards/chests/row/UIChestDataContainer.h"
#include "ui/chests_cards/chests/row/UIChestObjectMoveAnimator.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeScreen.h"

namespace KTV {

using kvlib::ChestSlot;
// The order must match that of the views in ReloadData and FreeSlot, which are paired with it by
// index: TIMED[2] is Slot3 and goes with slot3_.
constexpr std::array TIMED{ChestSlot::Slot1, ChestSlot::Slot2, ChestSlot::Slot3, ChestSlot::Slot4};

void describe(engine::Type<UIChestSlotsContainer>& type) {
  using T = UIChestSlotsContainer;
  type.field("slot1", &T::slot1_).required();
  type.field("slot2", &T::slot2_).required();
  type.field("slot3", &T::slot3_).required();
  type.field("slot4", &T::slot4_).required();
  type.field("tempSlot", &T::tempSlot_).fromChildren().required();
  type.field("eventsSlot", &T::eventsSlot_).fromChildren().required();
}
static engine::Registered<UIChestSlotsContainer> registered;

// The last game may have ended while a chest flew.
void UIChestSlotsContainer::onCreate() { UIChestAssignSlotBase::InteractionEnabled = true; }

void UIChestSlotsContainer::PopulateWithSlotData(UIChestObject* tempSlotChest, UIChestObject* eventSlotChest) {
  ReloadData(tempSlotChest, eventSlotChest);
}

void UIChestSlotsContainer::ReloadData(UIChestObject* tempSlotChest, UIChestObject* eventSlotChest) {
  // While the home screen waits for a chest's end animation the row stays as it is, and the two
  // chests passed in are not used.
  if (uiInstanceMain_->Screens().Get<UIHomeScreen>()->WaitingForChestEndAnimation()) return;
  const auto bind = [this](UIChestAssignSlotBase& view, ChestSlot slot) {
    // Reloads without arguments, since brought chests count only for the call that brings them.
    const Action reload = [this] { ReloadData(); };
    view.PopulateWithSlot(
        slot, this, [this] { OnAssignCB(); }, reload, reload, reload);
  };
  const std::array views{slot1_, slot2_, slot3_, slot4_};
  for (size_t i = 0; i < views.size(); ++i) bind(*views[i], TIMED[i]);
  bind(*tempSlot_, ChestSlot::Temp);
  tempSlot_->ReloadTempSlotData(tempSlotChest);
  bind(*eventsSlot_, ChestSlot::Medal);
  eventsSlot_->ReloadEventSlotData(eventSlotChest);
  UIChestDetailsPopupScreen* details = uiInstanceMain_->Screens().Get<UIChestDetailsPopupScreen>();
  if (uiInstanceMain_->Manager()->IsScreenOpen(details)) details->ReloadDetailsScreen();
}

void UIChestSlotsContainer::OnScreenExit() {
  SetRaycastersEnabled(false);
  tempSlot_->OnScreenExit();
  for (UIChestAssignSlot* slot : {slot1_, slot2_, slot3_, slot4_}) slot->OnScreenExit();
  eventsSlot_->OnScreenExit();
}

std::vector<UIChestObject*> UIChestSlotsContainer::Chests() const {
  std::vector<UIChestObject*> chests{tempSlot_->TempChestObj()};
  for (const UIChestAssignSlot* slot : {slot1_, slot2_, slot3_, slot4_}) {
    chests.push_back(slot->ChestContainer()->UiChestObject());
  }
  chests.push_back(eventsSlot_->Chest());
  std::erase(chests, nullptr);
  return chests;
}

// Reaches only the chests that are shown at the moment of the call; a chest without a canvas is
// passed over.
void UIChestSlotsContainer::SetRaycastersEnabled(bool enabled) {
  for (UIChestObject* chest : Chests()) {
    if (chest->Canvas()) chest->Canvas()->setTouchable(enabled);
  }
}

void UIChestSlotsContainer::UpdateChestsAlpha(float alpha, float duration) {
  tempSlot_->UpdateChestAlphaWithDuration(alpha, 0);
  for (UIChestAssignSlot* slot : {slot1_, slot2_, slot3_}) slot->UpdateChestAlphaWithDuration(alpha, duration);
  eventsSlot_->UpdateChestAlphaWithDuration(alpha, duration);
}

void UIChestSlotsContainer::OnAssignCB() {
  kvlib::SlotsMaster& slots = kvlib::GCore::get().getSlotsMaster();
  const std::shared_ptr<kvlib::Chest> chest = slots.getChestAtSlot(ChestSlot::Temp);
  if (!chest) return;
  UIChestAssignSlot* slot = FreeSlot();
  if (!slot) throw std::logic_error("No Available Slots -> Assign Button Should Not Be Visible");
  // The widget is optional: without one nothing flies, but the chest is still moved below.
  if (UIChestObject* widget = tempSlot_->TempChestObj()) {
    widget->object().get<UIChestObjectMoveAnimator>()->MoveTempChestToSlot(*slot, tempSlot_);
  }
  // Has to come after FreeSlot, which passes over a slot that already has a chest. `chest` shares
  // ownership, so the object stays valid while it changes slots.
  slots.moveChestOnSlot(slot->CurrentSlot(), *chest);
}

// Takes the first slot that is empty and not locked, the same test as in
// UIChestDataManager::CanAssignSlot. With Slot1 full, Slot2 locked and Slot3 empty and unlocked,
// the result is slot3_.
UIChestAssignSlot* UIChestSlotsContainer::FreeSlot() const {
  kvlib::SlotsMaster& slots = kvlib::GCore::get().getSlotsMaster();
  const std::array views{slot1_, slot2_, slot3_, slot4_};
  for (size_t i = 0; i < views.size(); ++i) {
    if (!slots.hasChestAtSlot(TIMED[i]) && !slots.isSlotLocked(TIMED[i])) return views[i];
  }
  return nullptr;
}

// The row keeps no reference to this widget, so Chests() doesn't list it and the caller has to
// look after it.
UIChestObject* UIChestSlotsContainer::SpawnForReveal(engine::UiRect& place, kvlib::Chest& chest) const {
  UIChestObject* widget = uiChestSpawner_->Spawn(place, UIChestSpawner::SCALE_HOME);
  widget->Initalize(&chest);
  return widget;
}

}  // namespace KTV
