#pragma once

#include "engine/core/Only.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class TutorialController;
class UIChestSlotsContainer;

// The row of chests on a screen of its own. Opened with nothing, or with the OpenChestScreenBroker* that carries a
// chest to it.
class UIChestsScreen : public UIBaseMainScreen {
 public:
  void ReloadSlotsData();
  engine::UiRect* ChestPlaceholder() const { return chestPlaceholder_; }  // where a chest lands

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void PerformBack() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIChestsScreen>& type);
  void StartTutorialIfDue();

  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::UiRect* chestPlaceholder_ = nullptr;
  UIChestSlotsContainer* slotsContainer_ = nullptr;
  TutorialController *openChestTutorialController_ = nullptr, *closeChestsScreenTutorialController_ = nullptr;
};

}  // namespace KTV
