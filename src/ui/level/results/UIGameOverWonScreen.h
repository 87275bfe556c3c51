#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class UIGameOverSequencePanel;
class UIGameResultContainer;
class UIStarsManager;
class UIStarsResultContainer;

// A won level: its banner, its stars, and what it gave, one tap after the other. A new chest jumps from here to its
// place at home. Opened with a UIGameOverWonScreenData.
class UIGameOverWonScreen : public UIBaseMainScreen {
 public:
  void OnTap();
  // After the very first level, which has no result of its own: the chest that it gave.
  void TutorialHack();

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void PerformBack() override {}  // what was won is taken along

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIGameOverWonScreen>& type);
  void OnRewardsShown(bool hasChest);
  void SpawnChest();

  engine::Only<UIChestSpawner> uIChestSpawner_;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  engine::Only<UIStarsManager> starsManager_;
  UIGameOverSequencePanel* sequencePanel_ = nullptr;
  UIGameResultContainer* gameResultContainer_ = nullptr;
  UIStarsResultContainer* starsContainer_ = nullptr;
  engine::Skeleton* hero_ = nullptr;
  engine::Label *objectiveText_ = nullptr, *titleText_ = nullptr;
  engine::LocalText objectiveDescStr_, wonStr_, actWonStr_;
  engine::Object* feast_ = nullptr;  // for who has beaten the great one of an act
  std::string chestJumpSound_;

  std::shared_ptr<kvlib::EndLevelResult> result_;
  engine::LifeRef<UIChestObject> spawnedChest_;  // until it is handed on
  bool entryAnimationCompleted_ = false;
};

}  // namespace KTV
