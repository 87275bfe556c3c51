// The way into a level, and the fades between the stages of the tutorial.
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/MissionState.h"
#include "GCore/economy/Timeline.h"
#include "game/framework/AudioController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/analytics/DuskmarrowAnalytics.h"
#include "game/framework/scenes/SceneInfoController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/framework/scenes/ScreenFader.h"
#include "game/levels/Level.h"
#include "game/levels/SceneInfo.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/home/UIPreGameStatusBarData.h"
#include "ui/home/UserInfo.h"
#include "ui/level/UIGameplayScreen.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

namespace {

constexpr float BEFORE_LOADING = 0.2f;  // real seconds between the day message and the load

}  // namespace

void SceneTransitionController::OnPrelevelStatsStorage() {
  kvlib::GCore& core = kvlib::GCore::get();
  const auto progress = [](kvlib::Timeline& timeline) {
    std::vector<kvlib::TimelineGoodie*> next;
    return static_cast<float>(timeline.getProgressToNextGoodiePercent(next)) / 100.0f;
  };
  pregameStatusBarData_->Initalize(progress(core.getXPTimeline()), core.getXPTimeline().getUnseenProgress(),
                                   progress(core.getMedalsTimeline()), core.getMedalsTimeline().getUnseenProgress(),
                                   userInfo_->Crystals(), userInfo_->Tokens(), userInfo_->Gold());
}

void SceneTransitionController::OnLevelSelected(Level& level, std::shared_ptr<kvlib::MissionState> missionState) {
  OnPrelevelStatsStorage();
  audioController_->DeactivateAllAmbientSound();
  wayBack_ = {};
  const LevelType type = level.LevelType();
  int day = level.LevelTotalIndex() + 1;
  if (missionState && (type == LevelType::Endless || type == LevelType::Defense)) day = missionState->cycle;
  showDay(day, type, [this, &level] { loadLevel(level, [] {}); });
}

void SceneTransitionController::OnTryLevelSelected(Level& level, const std::string& cardId) {
  audioController_->DeactivateAllAmbientSound();
  loadLevel(level, [this, cardId] {
    if (!cardId.empty()) tryCardId_ = cardId;
  });
}

void SceneTransitionController::OnReplayLevel() {
  audioController_->DeactivateAllAmbientSound();
  OnPrelevelStatsStorage();
  Level& level = *LevelController::Instance()->CurrentLevel();
  showDay(level.LevelTotalIndex() + 1, level.LevelType(),
          [this, &level] { LoadScene(*level.GameplayScene(), [this] { fadeIntoGame(); }); });
}

void SceneTransitionController::showDay(int day, LevelType type, Action next) {
  if (screenFader_) screenFader_->SetInHub(false);
  wait_.For("the day message");
  uiMessageControllerAccess_->Instance()->ShowInBetweenDayMessage(
      day,
      [this, next = std::move(next)] {
        wait_.Over();
        next();
      },
      type);
}

void SceneTransitionController::loadLevel(Level& level, Action onArrival) {
  engine::callAfter(BEFORE_LOADING,
                    [this, &level, onArrival = std::move(onArrival)] {
                      loadWithText(*level.GameplayScene(), [this, onArrival] {
                        onArrival();
                        fadeIntoGame();
                      });
                    })
      .owner(*this)
      .unscaled();
}

void SceneTransitionController::fadeIntoGame() {
  CompleteFadeTransition(defaultFadeOutDelay_, gameStartFadeDuration_, [this] { OnTransitionEnded(); });
}

void SceneTransitionController::EquipTryCard(const std::string& cardId) {
  Inventory& inventory = *PlayerStats::Instance()->Inventory();
  if (auto weapon = inventory.WeaponsByIds().find(cardId); weapon != inventory.WeaponsByIds().end()) {
    inventory.ChangeWeapon(*weapon->second);
  } else if (auto gear = inventory.GearByIds().find(cardId); gear != inventory.GearByIds().end()) {
    inventory.ChangeGear(gear->second);
  }
}

void SceneTransitionController::leaveLevel() const {
  gameController_->UnloadSkinIfNeeded();
  PlayerStats::Instance()->Inventory()->Reset();
  PlayerStats::Instance()->SetIsPlayerActiveSelf(false);
}

void SceneTransitionController::closeGameplayScreen() const {
  uIInstancePermanent_->Manager()->CloseScreen(uIInstancePermanent_->Screens().Get<UIGameplayScreen>(), true);
}

// --- the tutorial ---

void SceneTransitionController::OnControlsTutorialCompleted() {
  OnTutorialLevelWonFadeIn([this] {
    Complete(TutorialPart::ControlsEnd);
    setUpTimelines();
    DuskmarrowAnalytics::Instance()->OnTutorialComplete();
    if (!IsDone(TutorialPart::PlayFirstLevel)) return startFirstLevel(0);
    loadWithText(*sceneInfoController_->HubScene(), [this] {
      reloadStatusBar();
      OnOpenHomeScreen();
    });
  });
}

void SceneTransitionController::setUpTimelines() {
  kvlib::GCore& core = kvlib::GCore::get();
  const bool hasNewCards = core.getXPTimeline().initialSetup();
  core.getMedalsTimeline().initialSetup();
  if (!hasNewCards) return;
  for (const char* id : {kvlib::Inventory::WEAPON_PISTOL, kvlib::Inventory::GEAR_GRENADE}) {
    core.getInventory().getCardById(id)->equip();
  }
}

void SceneTransitionController::OnTutorialLevelWonFadeIn(Action onComplete) {
  gameController_->TriggerOnGameOverWon(true);
  StartFadeTransition(false, gameOverWonFadeDelay_, gameOverWonFadeDuration_, false,
                      [this, onComplete = std::move(onComplete)] {
                        leaveLevel();
                        if (onComplete) onComplete();
                      });
}

void SceneTransitionController::OnTutorialLevelLostFadeIn(Action onComplete) {
  gameController_->UnloadSkinIfNeeded();
  PlayerStats::Instance()->Inventory()->Reset();
  closeGameplayScreen();
  StartFadeTransition(false, gameOverLostFadeDelay_, defaultFadeDuration_, false,
                      [this, onComplete = std::move(onComplete)] {
                        removeLivingEnemies();  // else his killers greet him
                        PlayerStats::Instance()->SetIsPlayerActiveSelf(false);
                        if (onComplete) onComplete();
                      });
}

void SceneTransitionController::OnTutorialLevelWonFadeOut(bool showInBetweenDayMessage, Action onComplete) {
  if (!showInBetweenDayMessage) return CompleteTutorialLevelWonFadeOut(std::move(onComplete));
  showDay(TUTORIAL_IN_BETWEEN_DAY_LEVEL_INDEX, LevelType::Normal,
          [this, onComplete = std::move(onComplete)] { CompleteTutorialLevelWonFadeOut(onComplete); });
}

void SceneTransitionController::CompleteTutorialLevelWonFadeOut(Action onComplete) {
  gameController_->TriggerOnGameInitialization();
  CompleteFadeTransition(defaultFadeOutDelay_, gameStartFadeDuration_, [this, onComplete = std::move(onComplete)] {
    OnTransitionEnded();
    if (onComplete) onComplete();
  });
}

void SceneTransitionController::OnTutorialLevelLostFadeOut(bool showInBetweenDayMessage, Action onComplete) {
  OnTutorialLevelWonFadeOut(showInBetweenDayMessage, std::move(onComplete));
}

void SceneTransitionController::CompleteTutorialLevelLostFadeOut(Action onComplete) {
  CompleteTutorialLevelWonFadeOut(std::move(onComplete));
}

}  // namespace KTV
