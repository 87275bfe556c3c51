#pragma once

#include "engine/core/Only.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class TutorialController;
class UIModePanelArcade;
class UIModePanelCampaign;
class UIModePanelOnlineEvent;
class UIModesAssetLoader;

// The choice of what the play button starts. Whoever comes for the first time is shown around, or sent back into the
// campaign when the missions can't be reached.
class UIModesScreen : public UIBaseMainScreen {
 public:
  void OnPickCampaign() { Pick(Mode::Campaign); }
  void OnPickEndless() { Pick(Mode::EnemyTerritories); }
  void OnPickDefence() { Pick(Mode::DefendYourHome); }
  void OnPickArcade();  // arena and challenges: no mode of the home screen, but a map to choose on
  void HandleErrorCase() const;
  bool IsTutorialPending() const;
  void StartChooseOnlineModeTutorial();
  void StartBackToCampaignTutorial(TutorialController& controller);

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIModesScreen>& type);
  void Pick(Mode mode);
  void OnCampaignLoaded();
  void OnDefenceLoaded(bool canBePlayed);
  void Lead(bool toOnlineMode);  // or back to the campaign

  engine::Only<RunningTutorialsInfo> runningTutorialsInfo_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  UIModePanelCampaign* campaignModePanel_ = nullptr;
  UIModePanelArcade* arcadeModePanel_ = nullptr;
  UIModePanelOnlineEvent *endlessModePanel_ = nullptr, *defenceModePanel_ = nullptr;
  UIModesAssetLoader* modesAssetLoader_ = nullptr;
  TutorialController *chooseOnlineTutorialController_ = nullptr, *chooseSimpleCampaignTutorialController_ = nullptr;
  engine::Object *campaignCheck_ = nullptr, *endlessCheck_ = nullptr, *defenceCheck_ = nullptr;  // on the chosen one
};

}  // namespace KTV
