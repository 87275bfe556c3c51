#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/framework/scenes/LongWait.h"

namespace KTV {

enum class ARCADE_DL_TYPE;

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

  // The start of the game.
  void OnGameInitialized(SceneInfo& scene, Action completeCB);

  // The hub.
  void OnOpenHomeScreen();
  void OnToggleHomeScreen(KTV::ScreenBase& previousScreen);
  void OnOpenChestScreenClosed();
  void OnOpenHubFromGameOverLost();
  void OnOpenStoreSceneFromGameOverLost();
  void ActvateUIAmbientSound();
  // The level that begins was chosen on the map of the other ways to fight: the next way home ends there, at the
  // island that the player came from.
  void SetWayBack(ARCADE_DL_TYPE island) { wayBack_ = island; }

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

  static void setUpTimelines();  // of a player who is through the controls tutorial; equips the first cards

  engine::Only<KTV::CampaignDifficultyChangeMonitor> CampaignDifficultyChangeMonitor() const { return {}; }
  const std::string& TryCardId() const { return tryCardId_; }  // empty: none

 private:
  friend void describe(engine::Type<SceneTransitionController>& type);
  void logMissingFader() const;
  void arriveInLevel(Level& level, Action onComplete);
  void arriveInTutorial(Action onComplete);
  void initializeGame(const Action& onComplete);
  void removeLivingEnemies() const;
  void DebugLogStartingLevel(const SceneInfo& levelScene) const;
  void DebugLogStartingTutorial(const SceneInfo& tutorialScene) const;

  // Loads a scene behind the loading text, which goes before `onComplete` runs.
  void loadWithText(SceneInfo& scene, Action onComplete);
  void onSceneFailed(SceneInfo& scene, Action onComplete);
  void showLoadingText(bool show) const;
  void showDay(int day, LevelType type, Action next);
  void loadLevel(Level& level, Action onArrival);
  void fadeIntoGame();
  void startFirstLevel(size_t index);
  void continueFromPreloader(SceneInfo& scene, Action completeCB);

  // The screens that the ways through the hub open.
  bool areMainScreensReady() const;
  bool isStatusBarReady() const;
  void reloadStatusBar() const;
  void openStatusBar() const;                      // unless it is open
  void openStatusBar(const Result& result) const;  // with what the level gave
  void whenMainScreensReady(Action action);        // runs it now, or as soon as they are

  void leaveLevel() const;  // behind black: nothing of the hero is left
  void closeGameplayScreen() const;
  void endGameplaySound(float fade) const;
  void leaveLostLevel(const Result& result, EnemyAsset* killer);
  void askForResult(std::function<void(Result)> next);
  void showResult(const Result& result);

  // Configuration.
  float defaultFadeOutDelay_ = 0.25f;
  float defaultFadeDuration_ = 0.5f;
  float gameStartFadeDuration_ = 1.75f;
  float gameOverWonFadeDelay_ = 0.25f;
  float gameOverWonFadeDuration_ = 1.75f;
  float gameOverLostFadeDelay_ = 3;
  float homeScreenOpenDelayOnLaunch_ = 0.25f;
  ScreenFader* screenFaderPrefab_ = nullptr;
  engine::Only<UIPreGameStatusBarData> pregameStatusBarData_;
  engine::Only<GameController> gameController_;
  engine::Only<SceneInfoController> sceneInfoController_;
  engine::Only<CameraStatistics> cameraStatistics_;
  engine::Only<PoolsCreator> poolsCreator_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<UIInstancePermanent> uIInstancePermanent_;
  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;
  engine::Only<UserInfo> userInfo_;
  TutorialControllerInfo* controlsTutorialControllerInfo_ = nullptr;
  engine::Only<UIMessageControllerAccess> uiMessageControllerAccess_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Only<BoosterController> boosterController_;
  engine::Only<TryLevelToCardLinker> tryLevelToCardLinker_;
  engine::Only<EndlessLevelController> endlessLevelController_;
  engine::Only<DefenseLevelController> defenseLevelController_;
  engine::Only<UIDeepLinkController> deepLinkController_;
  engine::Only<AudioController> audioController_;

  engine::LifeRef<ScreenFader> screenFader_;  // on the screen; one at most
  bool inMapTransition_ = false;
  bool isWaitingForLevelPreStartCallback_ = false;
  bool isLoadingScene_ = false;
  Action gameInitCB_;
  std::string tryCardId_;
  ARCADE_DL_TYPE wayBack_{};  // none: the home screen
  LongWait wait_;
};

}  // namespace KTV
