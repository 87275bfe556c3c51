#pragma once

#include "GCore/core/FBManager.h"
#include "GCore/core/RejimManager.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class BoosterAccessTile;
class BoostersComponent;
class EndlessLevelController;
class EquipmentPanel;
class TutorialController;
class UIGameplayScores;
class VehiclesComponent;

// Which level is to come, what may go into it, and who asks.
struct UIBoosterScreenData {
  // What runs when the player goes; without a mission's state for a level of the campaign.
  using Play = std::function<void(std::shared_ptr<kvlib::MissionState> missionState)>;
  UIBoosterScreenData(UIBaseMainScreen* prevScreen, ARCADE_DL_TYPE arcadeDeepLinkType, Play onPlayButtonClickCB)
      : prevScreen(prevScreen),
        onPlayButtonClickCB(std::move(onPlayButtonClickCB)),
        arcadeDeepLinkType(arcadeDeepLinkType) {}
  UIBoosterScreenData(UIBaseMainScreen* prevScreen, World* selectedWorld, int selectedLevel, Play onPlayButtonClickCB)
      : prevScreen(prevScreen),
        onPlayButtonClickCB(std::move(onPlayButtonClickCB)),
        selectedWorld(selectedWorld),
        selectedLevel(selectedLevel),
        vehiclesEnabled(false) {}
  void SetDisabledBoosters(std::vector<std::string> ids) { disabledBoosters = std::move(ids); }
  void SetVehiclesEnabled(bool enabled) { vehiclesEnabled = enabled; }

  UIBaseMainScreen* prevScreen;
  Play onPlayButtonClickCB;
  ARCADE_DL_TYPE arcadeDeepLinkType = ARCADE_DL_TYPE::ADL_NONE;
  World* selectedWorld = nullptr;  // none: the newest level, or a mission
  int selectedLevel = -1;
  std::vector<std::string> disabledBoosters;  // ids of cards
  bool vehiclesEnabled = true;
  std::shared_ptr<kvlib::MissionState> missionState;  // of a mission that wasn't chosen on the home screen
};

// What a mode is called and what is said about its next level.
struct RejimToText {
  kvlib::RejimManager::RejimiType type = kvlib::RejimManager::RejimiType::Campaign;
  engine::LocalText title, desc;  // `desc` takes the level's number or the mission's
};

// What the player takes into a level, and what it gives him. From here he goes in.
class UIBoostersScreen : public UIBaseMainScreen {
 public:
  void ReloadData();
  void OnPlayButtonPressed();
  void OnBoosterTilePressed(BoosterAccessTile& tile);
  void OnVehicleTilePressed(BoosterAccessTile& tile);
  KTV::VehiclesComponent* VehiclesComponent() const { return vehiclesComponent_; }

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIBoostersScreen>& type);
  bool IsArena() const { return screenData_.arcadeDeepLinkType == ARCADE_DL_TYPE::ADL_ARENA; }
  const Level* ChosenLevel() const;
  void ShowTask();
  kvlib::LevelType NextLevelType() const;
  std::shared_ptr<kvlib::MissionState> CurrentMissionState() const;
  std::string MissionText() const;
  engine::Routine MissionStateUpdate();
  void ListenToTiles(bool listens);
  bool SwitchCard(BoosterAccessTile& tile, const char* errorWhenLocked);
  void StartMission(kvlib::MissionType missionType);
  void OnMissionStarted(std::shared_ptr<kvlib::MissionState> missionState);
  void LeadBackToCampaign();
  void Leave();

  engine::Only<EndlessLevelController> endlessLevelController_;
  engine::Only<UIGameplayScores> gameplayScores_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  TweenButton *homeButton_ = nullptr, *backButton_ = nullptr;
  BoostersComponent* boostersComponent_ = nullptr;
  KTV::VehiclesComponent* vehiclesComponent_ = nullptr;
  engine::Label *titleText_ = nullptr, *descText_ = nullptr;
  std::vector<RejimToText> rejimToTexts_;
  engine::LocalText arenaTitle_, arenaDesc_;  // {0} = which one of them
  EquipmentPanel* equipmentPanel_ = nullptr;
  engine::CanvasGroup* playButtonCanvasGroup_ = nullptr;
  LoadingPanel* playButtonLoadingPanel_ = nullptr;
  TutorialController *chooseOnlineTutorialController_ = nullptr, *failOnlineTutorialController_ = nullptr;

  UIBoosterScreenData screenData_{nullptr, ARCADE_DL_TYPE::ADL_NONE, {}};
  Mode mode_ = Mode::Campaign;  // of the level to come
  const engine::LocalText* itemDesc_ = nullptr;
  std::shared_ptr<kvlib::MissionState> lastMissionState_;  // the one that counts down
  engine::RoutineHandle missionStateTextUpdate_;
  int visit_ = 0;  // a mission that starts after he has left starts for nobody
};

}  // namespace KTV
