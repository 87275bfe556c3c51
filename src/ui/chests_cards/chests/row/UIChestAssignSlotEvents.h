#pragma once

#include "ui/chests_cards/chests/row/UIChestAssignSlotBase.h"

namespace KTV {

class UIChestDataContainer;

// The chest of the event under way. Medals that were won online fly into it.
class UIChestAssignSlotEvents : public UIChestAssignSlotBase {
 public:
  void ReloadEventSlotData(UIChestObject* uIChestObject);
  void PopulateEmptyChestSlot() override;
  void TransitionToEmptySlot(float duration);
  void UpdateChestAlphaWithDuration(float alpha, float duration) override;
  void OnScreenExit();
  void OnAnimateChestMedals();

  UIChestDataContainer* ChestContainer() const { return chestContainer_; }
  UIChestObject* Chest() const;

 private:
  friend void describe(engine::Type<UIChestAssignSlotEvents>& type);
  void OnMedalArrived(engine::ParticleSystem& medal, bool isLast);
  UIChestDataContainer* chestContainer_ = nullptr;
  engine::ParticleSystem* medalParticle_ = nullptr;  // the template
  engine::UiRect *startPoint_ = nullptr, *endPoint_ = nullptr;
};

}  // namespace KTV
