#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/framework/Types.h"

namespace KTV {

class UIChestAssignSlotBase;
class UIChestAssignTimer;

// The chest in a slot with what its timer says: runs, ready, can be started, must wait.
class UIChestDataContainer : public engine::Component {
 public:
  // `brokerChestObj` came from another screen, or none. Without `spawnChest` no new one is made; with `skipButtonInit`
  // the state isn't shown. Returns the chest that is seen now; may be none.
  UIChestObject* PopulateWithSlot(UIChestObject* brokerChestObj, kvlib::ChestSlot slot,
                                  UIChestAssignSlotBase* currentSlotContainer, Action onStartCB, Action onTimerEndCB,
                                  bool spawnChest, bool skipButtonInit);
  void DespawnChestIfNeeded();
  void DisableAllContainers();
  void ReparentChestPlaceholderIfNeeded();
  void OnContainerClick();
  void OnHomeScreenExit();
  static std::string GetChestType(kvlib::Chest& chest);

  KTV::UIChestObject* UiChestObject() const { return uiChestObject_.get(); }
  void SetUiChestObject(KTV::UIChestObject* chest) { uiChestObject_ = chest; }
  engine::UiRect* ChestPlaceholder() const { return chestPlaceholder_; }

  void onCreate() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<UIChestDataContainer>& type);
  engine::Object* StateOf(const std::shared_ptr<kvlib::Chest>& chest);
  engine::Routine ShakeWhileReady();

  engine::Only<OpenChestHelper> openChestHelper_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Label* chestTypeText_ = nullptr;  // may be none
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::UiRect* chestPlaceholder_ = nullptr;
  engine::Object *stateRunning_ = nullptr, *stateOpen_ = nullptr, *stateUnlock_ = nullptr, *stateWaiting_ = nullptr,
                 *statePending_ = nullptr;  // the last may be none
  UIChestAssignTimer* timerComponent_ = nullptr;

  kvlib::ChestSlot currentSlot_{};
  Action onStartCB_, onTimerEndCB_;
  engine::LifeRef<KTV::UIChestObject> uiChestObject_;
  UIChestAssignSlotBase* currentSlotContainer_ = nullptr;
  engine::RoutineHandle readyShake_;
};

}  // namespace KTV
