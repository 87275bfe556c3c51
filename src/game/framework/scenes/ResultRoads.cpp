// From the end of a level to the screens that show what it gave.
#include "GCore/core/EndLevelResult.h"
#include "GCore/core/GCore.h"
#include "game/enemies/EnemyAsset.h"
#include "game/framework/AudioController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/analytics/DuskmarrowAnalytics.h"
#include "game/framework/scenes/SceneInfoController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/LevelAssets.h"
#include "game/levels/SceneInfo.h"
#include "game/levels/modes/EndlessLevelController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/home/CampaignDifficultyChangeMonitor.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/level/results/UIArcadeGameOverWonScreen.h"
#include "ui/level/results/UIGameOverLostScreen.h"
#include "ui/level/results/UIGameOverWonScreen.h"

namespace KTV {

namespace {

// Of a campaign level, as the game core knows it.
bool isCampaignLevel(const Level& level) {
  if (!level.HasLevelBinderInterface()) return false;
  const LevelType type = level.LevelBinderInterface()->getLevelType();
  return type == LevelType::Normal || type == LevelType::Boss;
}

}  // namespace

void SceneTransitionController::OnGameOverWon() {
  const Level& won = *LevelController::Instance()->CurrentLevel();
  if (won.LevelType() == LevelType::Normal) {
    // Whoever wins the first one again still has the second before him, and the rifle that it earns.
    const bool isFirst = &won == LevelController::Instance()->Worlds().at(0)->Levels().at(0);
    Complete(isFirst ? TutorialPart::PlayFirstLevel : TutorialPart::PlaySecondLevel);
  }
  StartFadeTransition(
      false, gameOverWonFadeDelay_, gameOverWonFadeDuration_, true,
      [this] { endGameplaySound(gameOverWonFadeDuration_); },
      [this] {
        leaveLevel();
        askForResult([this](Result result) {
          LevelController& levels = *LevelController::Instance();
          Level& level = *levels.CurrentLevel();
          checkDiff(*result);
          if (isCampaignLevel(level) && !result->previouslyCompleted) {
            // The current world may be the next one already.
            World& world = *levels.GetWorldById(level.LevelBinderInterface()->getWorldId());
            DuskmarrowAnalytics::Instance()->OnLevelCompleted(world, level, result->difficulty, result->gtGroup);
          }
          loadWithText(*sceneInfoController_->HubScene(), [this, result] { OnGameOverWonLatest(result); });
        });
      });
}

void SceneTransitionController::OnGameOverLost(EnemyAsset* lastHitByEnemy) {
  PlayerStats::Instance()->Inventory()->Reset();
  closeGameplayScreen();
  // His fall is seen. Who gave up has seen enough.
  StartFadeTransition(
      false, lastHitByEnemy ? gameOverLostFadeDelay_ : defaultFadeOutDelay_, defaultFadeDuration_, true,
      [this] { endGameplaySound(defaultFadeDuration_); },
      [this, killer = base::Ref(lastHitByEnemy)] {
        leaveLevel();
        askForResult([this, killer](Result result) { leaveLostLevel(result, killer.get()); });
      });
}

void SceneTransitionController::leaveLostLevel(const Result& result, EnemyAsset* killer) {
  LevelController& levels = *LevelController::Instance();
  Level& level = *levels.CurrentLevel();
  checkDiff(*result);
  if (isCampaignLevel(level)) {
    DuskmarrowAnalytics::Instance()->OnLevelFailed(*levels.CurrentWorld(), level, killer, result->difficulty,
                                                   result->gtGroup);
  }
  SceneInfo& hub = *sceneInfoController_->HubScene();
  switch (level.LevelType()) {
    case LevelType::TryTrooper:
      tryCardId_.clear();
      [[fallthrough]];
    case LevelType::TryWeapon:
      return loadWithText(hub, [this] { TriggerTryLevelLost(); });
    case LevelType::Challenge:
    case LevelType::Arena:
      return loadWithText(hub, [this, result] {
        whenMainScreensReady([this, result] {
          reloadStatusBar();
          ActvateUIAmbientSound();
          openStatusBar(result);
          // No screen tells of such a loss, and nobody finds his way out of the status bar alone.
          OnOpenHomeScreen();
        });
      });
    case LevelType::Endless:
    case LevelType::Defense:
      endlessLevelController_->ResetSpawnedObjects();
      return loadWithText(hub, [this, result] { TriggerOnEndlessLost(result); });
    case LevelType::Normal:
    case LevelType::Boss:
      break;
  }
  if (!IsDone(TutorialPart::PlayFirstLevel) || !IsDone(TutorialPart::PlaySecondLevel)) return OnReplayLevel();
  loadWithText(hub, [this, result] { TriggerOnGameOverLost(result); });
}

void SceneTransitionController::askForResult(std::function<void(Result)> next) {
  wait_.For("the level's result");
  showLoadingText(true);  // that of a mission comes from the game server
  LevelController::Instance()->CurrentLevel()->SetEndLevelResultCallback([this, next = std::move(next)](Result result) {
    wait_.Over();
    showLoadingText(false);
    next(std::move(result));
  });
}

void SceneTransitionController::endGameplaySound(float fade) const {
  audioController_->DeactivateAllAmbientSound();
  audioController_->OnGameplayEnd(fade);
}

void SceneTransitionController::checkDiff(const kvlib::EndLevelResult& endLevelResult) {
  bool hasNewDifficulty = false;
  if (endLevelResult.hasFinishedCampaign(hasNewDifficulty)) {
    CampaignDifficultyChangeMonitor()->UpdateHasNewDiff(hasNewDifficulty, true);
  }
}

// --- the screens ---

void SceneTransitionController::OnGameOverWonLatest(Result endLevelResult) {
  TimeController::ExecuteDelayedAction(this, [this, result = std::move(endLevelResult)] {
    whenMainScreensReady([this, result] { showResult(result); });
  });
}

void SceneTransitionController::showResult(const Result& result) {
  reloadStatusBar();
  ActvateUIAmbientSound();
  UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  Level& level = *LevelController::Instance()->CurrentLevel();
  switch (level.LevelType()) {
    case LevelType::TryTrooper:
      tryCardId_.clear();
      manager.OpenScreen(screens.Get<UIHomeScreen>(), {}, true);
      return openStatusBar();
    case LevelType::TryWeapon:
      manager.OpenScreen(screens.Get<UIInventoryScreen>(), UIInventoryScreenData(tryLevelToCardLinker_->GetCard(level)),
                         true);
      return openStatusBar();
    case LevelType::Challenge:
    case LevelType::Arena:
      manager.OpenScreen(screens.Get<UIArcadeGameOverWonScreen>(), UIGameOverWonScreenData(result), true);
      return openStatusBar(result);
    default:
      manager.OpenScreen(screens.Get<UIGameOverWonScreen>(), UIGameOverWonScreenData(result), true);
      return openStatusBar(result);
  }
}

void SceneTransitionController::TriggerTryLevelLost() {
  whenMainScreensReady([this] {
    reloadStatusBar();
    ActvateUIAmbientSound();
    uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIHomeScreen>(), {}, true);
    openStatusBar();
  });
}

void SceneTransitionController::TriggerOnEndlessLost(Result endLevelResult) {
  whenMainScreensReady([this, result = std::move(endLevelResult)] {
    reloadStatusBar();
    ActvateUIAmbientSound();
    uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIArcadeGameOverWonScreen>(),
                                           UIGameOverWonScreenData(result), true);
    openStatusBar(result);
  });
}

void SceneTransitionController::TriggerOnGameOverLost(Result endLevelResult) {
  whenMainScreensReady([this, result = std::move(endLevelResult)] {
    reloadStatusBar();
    ActvateUIAmbientSound();
    uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIGameOverLostScreen>(),
                                           UIGameOverLostScreenData(result), true);
    openStatusBar(result);
  });
}

}  // namespace KTV
