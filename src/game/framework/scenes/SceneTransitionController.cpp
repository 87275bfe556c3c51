/*
 * Carries the game from one scene to the next behind a black screen fader. A fade to black gets a
 * fader, stops gameplay rendering and runs its callback, from which a scene can be loaded;
 * LoadScene leads to OnDestinationSceneLoaded, which picks the arrival for a level, the hub or the
 * tutorial. CompleteFadeTransition turns rendering on again and clears the black. The steps are
 * chained by callbacks and share the fader, a flag for map transitions and one for a level's
 * pending pre-start.
 */
#include "game/framework/scenes/SceneTransitionController.h"

#include "GCore/core/GCore.h"
#include "base/Log.h"
#include "engine/core/Format.h"
#include "engine/core/Scenes.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/AudioController.h"
#include "game/framework/BoosterController.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolsCreator.h"
#include "game/framework/scenes/SceneInfoController.h"
#include "game/framework/scenes/ScreenFader.h"
#include "game/levels/Level.h"
#include "game/levels/LevelAssets.h"
#include "game/levels/SceneInfo.h"
#include "game/levels/modes/DefenseLevelController.h"
#include "game/levels/modes/EndlessLevelController.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/framework/UIDeepLinkController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/CampaignDifficultyChangeMonitor.h"
#include "ui/home/UIPreGameStatusBarData.h"
#include "ui/home/UserInfo.h"
#include "ui/level/UIGameplayScreen.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

void describe(engine::Type<SceneTransitionController>& type) {
  using T = SceneTransitionController;
  type.field("defaultFadeOutDelay", &T::defaultFadeOutDelay_);
  type.field("defaultFadeDuration", &T::defaultFadeDuration_);
  type.field("gameStartFadeDuration", &T::gameStartFadeDuration_);
  type.field("gameOverWonFadeDelay", &T::gameOverWonFadeDelay_);
  type.field("gameOverWonFadeDuration", &T::gameOverWonFadeDuration_);
  type.field("gameOverLostFadeDelay", &T::gameOverLostFadeDelay_);
  type.field("homeScreenOpenDelayOnLaunch", &T::homeScreenOpenDelayOnLaunch_);
  // This and the tutorial info below are dereferenced without a null check, in OnTransitionStarted
  // and arriveInTutorial, hence required.
  type.field("screenFaderPrefab", &T::screenFaderPrefab_).required();
  type.field("controlsTutorialControllerInfo", &T::controlsTutorialControllerInfo_).required();
}
static engine::Registered<SceneTransitionController> registered;

// --- fades ---

void SceneTransitionController::StartFadeTransition(bool isFaderAboveUI, float delay, float duration, bool notifyGCore,
                                                    Action onComplete) {
  StartFadeTransition(isFaderAboveUI, delay, duration, notifyGCore, {}, std::move(onComplete));
}

void SceneTransitionController::StartFadeTransition(bool isFaderAboveUI, float delay, float duration, bool notifyGCore,
                                                    Action onStart, Action onComplete) {
  // Has to come first: it ends a fade-out that is still running and makes sure that screenFader_
  // is set for the next line.
  OnTransitionStarted(isFaderAboveUI);
  screenFader_->CreateFadeInTweener(delay, duration, std::move(onStart),
                                    [this, notifyGCore, onComplete = std::move(onComplete)] {
                                      // Rendering stops only once the screen is black, and before
                                      // the callbacks, so whatever they change happens out of
                                      // sight.
                                      cameraStatistics_->DisableGameplayRendering();
                                      if (notifyGCore) kvlib::GCore::get().onCherenEkran();
                                      gameController_->TriggerOnCherenEkran();
                                      if (onComplete) onComplete();
                                    });
}

void SceneTransitionController::CompleteFadeTransition(float delay, float duration, Action onComplete) {
  // Comes before the check for a fader, so the game is drawn again even when there is no black to
  // clear.
  cameraStatistics_->EnableGameplayRendering();
  if (!screenFader_) {
    logMissingFader();
    // The caller's chain goes on without a fade; otherwise whoever waits for onComplete would be
    // stuck.
    if (onComplete) onComplete();
    return;
  }
  screenFader_->CreateFadeOutTweener(delay, duration, {}, std::move(onComplete));
}

void SceneTransitionController::OnTransitionStarted(bool isFaderAboveUI) {
  if (screenFader_) screenFader_->EndFadeOut();  // a level can end while it is still coming out of the black
  // Tested again because EndFadeOut runs the callback of the fade it cuts short, and that may have
  // despawned the fader, as the one from OnMapOpened does. A fader that is still here is reused.
  if (screenFader_) {
    base::Log::error("Screen fader already exists");
  } else {
    screenFader_ = &PoolManager::Spawn(*screenFaderPrefab_);
    screenFader_->SetInHub(false);
  }
  screenFader_->UpdateSortingOrder(isFaderAboveUI);
}

void SceneTransitionController::OnTransitionEnded() {
  // The member is emptied before the call, so the callback runs once and may set a new one for
  // later. The fader is still up while it runs.
  if (const Action gameInitCB = std::exchange(gameInitCB_, {})) gameInitCB();
  DespawnScreenFader();
}

void SceneTransitionController::DespawnScreenFader() {
  if (!screenFader_) return logMissingFader();
  PoolManager::Despawn(screenFader_->object());
  // A reference left set would make the next OnTransitionStarted take the pooled fader for one in
  // use and spawn none.
  screenFader_ = {};
}

void SceneTransitionController::logMissingFader() const {
  const LevelController& levels = *LevelController::Instance();
  // A level that isn't set shows up as an empty name, so logging works in scenes without one.
  const auto nameOf = [](const engine::Asset* asset) { return asset ? asset->name() : std::string(); };
  base::Log::error("Scene Name: " + sceneInfoController_->CurrentScene().name() +
                   "; Current Level: " + nameOf(levels.CurrentLevel()) +
                   "; Current Tutorial Level: " + nameOf(levels.CurrentTutorialLevel()));
}

void SceneTransitionController::OnMapOpened() {
  // A second call during a map transition is dropped; the flag falls when the fade completes, and
  // CanStartTransition reads it too.
  if (inMapTransition_) return;
  inMapTransition_ = true;
  CompleteFadeTransition(0, 0.3f, [this] {
    DespawnScreenFader();
    inMapTransition_ = false;
  });
}

void SceneTransitionController::OnMapClosed(float duration, Action completeCB) {
  StartFadeTransition(false, 0, duration, false, [this, completeCB = std::move(completeCB)] {
    inMapTransition_ = false;
    if (completeCB) completeCB();
  });
  // Has to follow the start of the fade: a newly spawned fader gets SetInHub(false) there, which
  // would undo an earlier call.
  if (screenFader_) screenFader_->SetInHub(true);
  inMapTransition_ = true;  // only now: a map that is still opening has just been told that it is open
}

void SceneTransitionController::OnGameInitializationStarted() { StartFadeTransition(false, 0, 0, false); }

// --- scenes ---

void SceneTransitionController::LoadScene(SceneInfo& scene, Action onComplete) {
  if (&scene != sceneInfoController_->HubScene() && UIInstanceMain::isActive) {
    UIInstanceMain::isActive = false;
    uiInstanceMain_->UnloadMap();
  }
  Level* level = LevelController::Instance()->CurrentLevel();
  // The current level must be set before its scene is loaded, or the scene isn't treated as a
  // level and the pre-start is skipped.
  const bool isLevel = level && level->GameplayScene() == &scene;
  if (isLevel && level->HasLevelBinderInterface()) {
    kvlib::LevelBinderInterface& binder = *level->LevelBinderInterface();
    if (level->LevelType() == LevelType::Endless || level->LevelType() == LevelType::Defense) {
      binder.setProgressRange(0);
    }
    // Raised before the call: if preStartLevel answered at once, raising it afterwards would leave
    // it up and arriveInLevel would wait forever.
    isWaitingForLevelPreStartCallback_ = true;
    binder.preStartLevel([this] { isWaitingForLevelPreStartCallback_ = false; });
  }
  isLoadingScene_ = true;

  // The active scene isn't loaded again, so its enemies are still there and have to be removed by
  // hand. The arrival then runs at once, without the delay that follows a load.
  if (scene.SceneName() == engine::Scenes::active()) {
    if (isLevel) removeLivingEnemies();
    OnDestinationSceneLoaded(std::move(onComplete));
    return;
  }
  EventsController::TriggerOnAsyncSceneLoadStarted(scene);
  wait_.For("the scene '" + scene.SceneName() + "'");
  // The scene is held by reference until the load is over, so it must outlive this call.
  engine::Scenes::loadOverFrames(scene.SceneName(), [this, &scene, onComplete = std::move(onComplete)](bool loaded) {
    wait_.Over();
    if (!loaded) return onSceneFailed(scene, onComplete);
    // The arrival comes half a second after the load, on unscaled time, so that slowed or paused
    // game time doesn't hold it up.
    engine::callAfter(LOAD_SCENE_CALLBACK_DELAY, [this, onComplete] { OnDestinationSceneLoaded(onComplete); })
        .owner(*this)
        .unscaled();
  });
}

// A level that begins anew in its own scene: those who killed the player must not greet him.
void SceneTransitionController::removeLivingEnemies() const {
  // Works on a copy, so the loop stays valid if SuddenDeath or Despawn changes the original list.
  const std::vector<EnemyAsset*> enemies = LevelController::Instance()->SpawnedEnemiesInfo()->SpawnedEnemies();
  for (EnemyAsset* enemy : enemies) {
    if (EnemyController* controller = enemy->AttachedEnemyController()) controller->SuddenDeath();
    PoolManager::Despawn(enemy->object());
  }
}

// Goes by the scene that is active now, not by the one asked for, and can therefore be called
// again safely by arriveInLevel while it waits. The current level is tested before the hub and the
// tutorial.
void SceneTransitionController::OnDestinationSceneLoaded(Action onComplete) {
  isLoadingScene_ = false;
  SceneInfo& destination = sceneInfoController_->CurrentScene();
  Level* level = LevelController::Instance()->CurrentLevel();
  if (level && level->GameplayScene() == &destination) {
    arriveInLevel(*level, std::move(onComplete));
  } else if (&destination == sceneInfoController_->HubScene()) {
    if (areMainScreensReady()) UIInstanceMain::isActive = true;
    gameController_->TriggerOnGameHubLoaded();
    if (onComplete) onComplete();
  } else if (&destination == sceneInfoController_->TutorialScene()) {
    arriveInTutorial(std::move(onComplete));
  }
}

void SceneTransitionController::arriveInLevel(Level& level, Action onComplete) {
  // Polls: while the pre-start is pending, a delayed action calls OnDestinationSceneLoaded, which
  // reads scene and level afresh and comes back here. Sound, pools and the rest start only on the
  // pass that finds the flag down.
  if (isWaitingForLevelPreStartCallback_) {
    wait_.For("the game core to prepare the level");
    TimeController::ExecuteDelayedAction(
        this, [this, onComplete = std::move(onComplete)] { OnDestinationSceneLoaded(onComplete); });
    return;
  }
  wait_.Over();
  audioController_->OnGameplayStart();
  if (level.LevelType() == LevelType::Endless) endlessLevelController_->StartEndlessLevel(level);
  if (level.LevelType() == LevelType::Defense) defenseLevelController_->StartEndlessLevel(level);

  wait_.For("the level's pools");
  poolsCreator_->CreatePools(level, [this, &level, onComplete = std::move(onComplete)] {
    wait_.Over();
    const TutorialControllerInfo* info = level.TutorialControllerInfo();
    TutorialController* tutorial = info ? info->TutorialController() : nullptr;
    // Both a level without tutorial info and info without a controller lead straight to the start
    // of the game.
    if (!tutorial) return initializeGame(onComplete);
    wait_.For("the level's tutorial");
    // The first callback starts the game, so nothing is initialized until the tutorial calls it.
    // The second marks the level's tutorial as complete before the screen is rebuilt.
    tutorial->Initialize(
        poolsCreator_, [this, onComplete] { initializeGame(onComplete); },
        [this, &level] {
          level.OnTutorialComplete();
          uIInstancePermanent_->Screens().Get<UIGameplayScreen>()->RebuildUI();
        });
  });
}

void SceneTransitionController::initializeGame(const Action& onComplete) {
  // Ends the wait for the tutorial. Without a tutorial the pool callback has already ended its
  // own, so this is a second call in a row.
  wait_.Over();
  gameController_->TriggerOnGameInitialization();
  DebugLogStartingLevel(sceneInfoController_->CurrentScene());
  if (onComplete) onComplete();
}

void SceneTransitionController::arriveInTutorial(Action onComplete) {
  wait_.For("the controls tutorial");
  // Unlike a level, this path creates no pools itself but hands the creator to the tutorial;
  // gameplay sound and initialization wait for its first callback.
  controlsTutorialControllerInfo_->TutorialController()->Initialize(
      poolsCreator_,
      [this, onComplete = std::move(onComplete)] {
        wait_.Over();
        audioController_->OnGameplayStart();
        gameController_->TriggerOnGameInitialization();
        DebugLogStartingTutorial(sceneInfoController_->CurrentScene());
        if (onComplete) onComplete();
      },
      [this] { OnControlsTutorialCompleted(); });
}

void SceneTransitionController::DebugLogStartingLevel(const SceneInfo& levelScene) const {
  const Inventory& inventory = *PlayerStats::Instance()->Inventory();
  const PlayerSkin* skin = playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin();
  // With difficulty 1, weapon "w" and no gear, the text ends in "[1] with [skin], [w], []".
  // Boosters "a" and "b" then add ", [a], [b]".
  std::string text = engine::format("Starting Level: {0} [{1}] with [{2}], [{3}], [{4}]", levelScene.SceneName(),
                                    static_cast<int>(kvlib::GCore::get().getCampaignDifficulty()),
                                    engine::Enum<PlayerSkinType>::nameOf(skin->PlayerSkinType()),
                                    inventory.CurrentWeapon() ? inventory.CurrentWeapon()->getId() : "",
                                    inventory.CurrentGear() ? inventory.CurrentGear()->getId() : "");
  for (BoosterController::CardData* booster : boosterController_->ActiveBoosters()) {
    text += ", [" + booster->getId() + "]";
  }
  base::Log::info(text);
}

void SceneTransitionController::DebugLogStartingTutorial(const SceneInfo& tutorialScene) const {
  base::Log::info("Starting tutorial level: " + tutorialScene.SceneName());
}

}  // namespace KTV
