#pragma once

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// Every fade and every change of scene after the first one: the way from the start to the hub, from there into a level,
// and from its end to the result.
//
// Three files: the fades and loads with the arrivals (SceneTransitionController.cpp), the way to the screens of the hub
// (HubRoads.cpp), into a level and through the tutorial (LevelRoads.cpp), and from a level to its result
// (ResultRoads.cpp).
class SceneTransitionController : public engine::Asset {
 public:
  using Action = std::function<void()>;
  using Result = std::shared_ptr<kvlib::EndLevelResult>;

  static constexpr float LOAD_SCENE_CALLBACK_DELAY = 0.5f;
  static constexpr int TUTORIAL_IN_BETWEEN_DAY_LEVEL_INDEX = 35;

  // Fades and scenes.
  void StartFadeTransition(bool isFaderAboveUI, float delay, float duration, bool notifyGCore, Action onComplete = {});
  void StartFadeTransition(bool isFaderAboveUI, float delay, float duration, bool notifyGCore, Action onStart,
                           Action onComplete);
  void CompleteFadeTransition(float delay, float duration, Action onComplete = {});
  void OnTransitionStarted(bool isFaderAboveUI);
  void OnTransitionEnded();
  void DespawnScreenFader();
  void LoadScene(SceneInfo& scene, Action onComplete = {});
  void OnDestinationSceneLoaded(Action onComplete);
  void OnMapOpened();
  void OnMapClosed(float duration, Action completeCB = {});
  bool CanStartTransition() const { return !inMapTransition_; }
  void OnGameInitializationStarted();
  bool IsLoadingScene() const { return isLoadingScene_; }

  // The start of the game.
  void OnGameInitialized(SceneInfo& scene, Action completeCB);

  // The hub.
  void OnOpenHomeScreen();
  void OnToggleHomeScreen(KTV::ScreenBase& previousScreen);
  void OnOpenChestScreenClosed();
  void OnOpenHubFromGameOverLost();
  void OnOpenStoreSceneFromGameOverLost();
  void ActvateUIAmbientSound();

  // Into a level.
  void OnPrelevelStatsStorage();
  void OnLevelSelected(Level& level, std::shared_ptr<kvlib::MissionState> missionState = nullptr);
  void OnTryLevelSelected(Level& level, const std::string& cardId);
  void OnReplayLevel();
  void EquipTryCard(const std::string& cardId);
  void OnControlsTutorialCompleted();
  void OnTutorialLevelWonFadeIn(Action onComplete);
  void OnTutorialLevelWonFadeOut(bool showInBetweenDayMessage, Action onComplete);
  void CompleteTutorialLevelWonFadeOut(Action onComplete);
  void OnTutorialLevelLostFadeIn(Action onComplete);
  void OnTutorialLevelLostFadeOut(bool showInBetweenDayMessage, Action onComplete);
  void CompleteTutorialLevelLostFadeOut(Action onComplete);

  // To the result.
  void OnGameOverWon();
  void OnGameOverLost(EnemyAsset* lastHitByEnemy);  // may be none
  void OnGameOverWonLatest(Result endLevelResult);
  void TriggerTryLevelLost();
  void TriggerOnEndlessLost(Result endLevelResult);
  void TriggerOnGameOverLost(Result endLevelResult);
  void checkDiff(const kvlib::EndLevelResult& endLevelResult);

  KTV::CampaignDifficultyChangeMonitor* CampaignDifficultyChangeMonitor() const {
    return campaignDifficultyChangeMonitor_;
  }
  const std::string& TryCardId() const { return tryCardId_; }  // empty: none
  void SetTryCardId(std::string cardId) { tryCardId_ = std::move(cardId); }

 private:
  friend void describe(engine::Type<SceneTransitionController>& type);
  std::string tryCardId_;
  KTV::CampaignDifficultyChangeMonitor* campaignDifficultyChangeMonitor_ = nullptr;
  bool inMapTransition_ = false;
  bool isLoadingScene_ = false;
};

}  // namespace KTV
