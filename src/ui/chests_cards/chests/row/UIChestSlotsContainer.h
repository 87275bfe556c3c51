#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class UIChestAssignSlot;
class UIChestAssignSlotEvents;
class UIChestAssignSlotTemp;

// The home screen's row of chests: four slots in which their time runs, the place where a won chest waits, and the
// chest of the event. It is built anew after every change.
class UIChestSlotsContainer : public engine::Component {
 public:
  void onCreate() override;
  void PopulateWithSlotData(UIChestObject* tempSlotChest, UIChestObject* eventSlotChest);
  // The chests that another screen brought; both may be none.
  void ReloadData(UIChestObject* tempSlotChest = nullptr, UIChestObject* eventSlotChest = nullptr);
  void OnScreenEnter() { SetRaycastersEnabled(true); }
  void OnScreenExit();
  void SetRaycastersEnabled(bool enabled);
  void UpdateChestsAlpha(float alpha, float duration);
  void OnAssignCB();
  UIChestAssignSlot* FreeSlot() const;  // for the next chest; may be none

  UIChestObject* SpawnForReveal(engine::UiRect& place, kvlib::Chest& chest) const;  // of a slot that shows none

  UIChestAssignSlot* Slot1() const { return slot1_; }
  UIChestAssignSlot* Slot2() const { return slot2_; }
  UIChestAssignSlot* Slot3() const { return slot3_; }
  UIChestAssignSlot* Slot4() const { return slot4_; }
  UIChestAssignSlotTemp* TempSlot() const { return tempSlot_; }
  UIChestAssignSlotEvents* EventsSlot() const { return eventsSlot_; }

 private:
  friend void describe(engine::Type<UIChestSlotsContainer>& type);
  std::vector<UIChestObject*> Chests() const;

  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  UIChestAssignSlot *slot1_ = nullptr, *slot2_ = nullptr, *slot3_ = nullptr, *slot4_ = nullptr;
  UIChestAssignSlotTemp* tempSlot_ = nullptr;
  UIChestAssignSlotEvents* eventsSlot_ = nullptr;
};

}  // namespace KTV
