#pragma once

#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

// The hub: from here the player goes into the next level and to all other screens. A new player is led to some of them.
// Still without chests and offers.
class UIHomeScreen : public UIBaseMainScreen {
 public:
  void OnWeaponsButtonPressed();
  void OnGearButtonPressed();
  void OnSkinsButtonPressed();
  void OnStoreButtonPressed();
  void OnDailyButtonPressed();
  void OnShortPlayButtonClick();
  void OnBaseButtonClick();
  void OnModesButtonClick();
  void OnMapButtonClick();
  void OpenSettings();
  void PerformBack() override;

  static World* GetReachedWorld();
  static Level* GetReachedLevelInWorld(const World& world);
  void StartMission();

  engine::UiRect* HomeOfferContainerPos() const { return homeOfferContainerPos_; }  // where an offer is shown
  bool IsTutorialRunning() const;
  void ReloadSlotsData() {}
  void SpecialOfferHandler() {}
  void UpdateChestAlphaWithDuration(float alpha, float duration) { (void)alpha, (void)duration; }

  void onStart() override;
  void onFrame() override;
  void OnFocusGained() override;
  void OnFocusLost() override;

 private:
  friend void describe(engine::Type<UIHomeScreen>& type);
  void StartDueTutorial();
  bool IsWaitingForChest() const;  // and says so
  void Toggle(ScreenBase* screen, std::any data = {});

  OpenChestHelper* openChestHelper_ = nullptr;
  SceneTransitionController* sceneTransitionController_ = nullptr;
  engine::Skeleton* hero_ = nullptr;
  engine::UiRect* homeOfferContainerPos_ = nullptr;
  RunningTutorialsInfo* runningTutorialsInfo_ = nullptr;
  TutorialController *playSecondLeveltutorialController_ = nullptr, *openModesTutorialController_ = nullptr;
  std::string buttonSound_;
  engine::LocalText saveLostText_;
  bool hasFocus_ = false;
  bool isWarned_ = false;  // once a visit
};

}  // namespace KTV
