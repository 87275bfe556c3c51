/*
 * Shows what a lost level still gave, then lets the player replay it or go home. OnEnter keeps the
 * result and resets the panels. Once the entry animation and the banner sequence are over, Advance
 * steps the reward container, first by itself and then once per accepted tap. When the container
 * has nothing left, OnRewardsShown swaps the tap overlay for the buttons. A button just notes its
 * choice and closes the screen; OnExitAnimationCompleted then acts on that choice.
 */
#include "ui/level/results/UIGameOverLostScreen.h"

#include "GCore/core/EndLevelResult.h"
#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinderInterface.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/PlayerSkinType.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/level/results/UIGameOverSequencePanel.h"
#include "ui/level/results/UIGameOverWonResultPanel.h"
#include "ui/level/results/UIGameResultContainer.h"

namespace KTV {

// Compared with getTotalIndex(), which counts from 0: the won screen adds 1 for display, so 7 is
// the level that the player sees as 8.
constexpr int BOOSTERS_TUTORIAL_LEVEL = 7;

void describe(engine::Type<UIGameOverLostScreen>& type) {
  using T = UIGameOverLostScreen;
  type.base<UIBaseMainScreen>();
  type.field("sequencePanel", &T::sequencePanel_).fromChildren().required();
  type.field("gameResultContainer", &T::gameResultContainer_).fromChildren().required();
  type.field("gameOverButtonsPanel", &T::gameOverButtonsPanel_).required();
  type.field("tapToContinueCanvasGroup", &T::tapToContinueCanvasGroup_).required();
  // Not required: when it is empty, OnEnter plays nothing.
  type.field("gameOverSound", &T::gameOverSound_);
  type.method("OnTap", &T::OnTap);
  type.method("OnReplayButtonPressed", &T::OnReplayButtonPressed);
  type.method("OnHomeButtonPressed", &T::OnHomeButtonPressed);
}
static engine::Registered<UIGameOverLostScreen> registered;

void UIGameOverLostScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  gameResultContainer_->SetParticleSystemsActive(false);
}

void UIGameOverLostScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  closeScreenType_ = CloseScreenType::None;
  if (!gameOverSound_.empty()) audioController_->PlayUISound(gameOverSound_);
  result_ = NeededData<UIGameOverLostScreenData>(data).EndLevelResult;
  // OnRewardsShown leaves this overlay faded and untouchable, so all three settings have to be
  // restored on entry.
  tapToContinueCanvasGroup_->setAlpha(1);
  tapToContinueCanvasGroup_->setInteractable(true);
  tapToContinueCanvasGroup_->setBlocksTouches(true);
  entryAnimationCompleted_ = false;
  sequencePanel_->Reset();
  // Moves the buttons to their hidden start position with alpha 0, which gives
  // AnimateSingleRewardItem a way to slide them in later.
  gameOverButtonsPanel_->ResetSingleRewardItem(false);
  gameOverButtonsPanel_->object().setActive(false);
  gameResultContainer_->object().setActive(true);
  gameResultContainer_->Prepare(result_->gold, result_->crystals, result_->xp, result_->medals);
}

void UIGameOverLostScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  sequencePanel_->StartSequence(0, [this] {
    entryAnimationCompleted_ = true;
    Advance();  // with nothing to show, the buttons come at once
  });
}

void UIGameOverLostScreen::OnTap() {
  if (IsInteractable() && entryAnimationCompleted_) Advance();
}

void UIGameOverLostScreen::Advance() {
  // No chest is passed, so the container finishes through its branch without one and the bool is
  // false; it can be ignored.
  gameResultContainer_->AnimateNextStage(result_, nullptr, [this](bool) { OnRewardsShown(); });
}

void UIGameOverLostScreen::OnRewardsShown() {
  tapToContinueCanvasGroup_->setBlocksTouches(false);
  tapToContinueCanvasGroup_->setInteractable(false);
  engine::tweenAlpha(*tapToContinueCanvasGroup_, 0, 0.1f).unscaled(TimeController::DevIgnoreUITimeScale);
  // The buttons come unless the level has index 7 and its tutorial part is still open. Index 6, or
  // a result without a level, leads to the buttons; index 7 with the part open skips them and goes
  // on to StartMission.
  if (IsDone(TutorialPart::EqiupDroneBstrLvl7) || !result_->level ||
      result_->level->getTotalIndex() != BOOSTERS_TUTORIAL_LEVEL) {
    gameOverButtonsPanel_->object().setActive(true);
    return gameOverButtonsPanel_->AnimateSingleRewardItem(true);
  }
  // closeScreenType_ is still None on this path, so the exit handler neither replays nor opens the
  // hub.
  CloseSelf();
  uiInstance_->Screens().Get<UIHomeScreen>()->StartMission();
}

void UIGameOverLostScreen::Leave(CloseScreenType closeScreenType) {
  // Ignores a press while the screen is not interactable, so a choice already made is not
  // overwritten during that time.
  if (!IsInteractable()) return;
  closeScreenType_ = closeScreenType;
  CloseSelf();
}

void UIGameOverLostScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  gameResultContainer_->ResetParticleSystemsPosition();
  gameResultContainer_->SetParticleSystemsActive(false);
  gameResultContainer_->object().setActive(false);
  // The choice is cleared before it is acted on, so a later exit cannot repeat it.
  switch (std::exchange(closeScreenType_, CloseScreenType::None)) {
    case CloseScreenType::None:
      break;
    case CloseScreenType::NavigateToHub:
      return sceneTransitionController_->OnOpenHubFromGameOverLost();
    case CloseScreenType::ReplayLevel:
      return Replay();
  }
}

void UIGameOverLostScreen::Replay() {
  const Level* level = LevelController::Instance()->CurrentLevel();
  const bool isBoosterless = level && level->PlayerSkin() == PlayerSkinType::PickupTruck;
  // With the pickup truck, or with no boosters available, there is nothing to pick: the status bar
  // is closed if open and the level restarts directly.
  if (isBoosterless || !kvlib::GCore::get().getInventory().boostersAvailable()) {
    ScreenManagerBase& status = *playerStatusInstance_->Manager();
    UIPlayerStatusScreen* statusBar = status.Screens().Get<UIPlayerStatusScreen>();
    if (status.IsScreenOpen(statusBar)) status.CloseScreen(statusBar, true);
    return sceneTransitionController_->OnReplayLevel();
  }
  // Otherwise the restart waits in this callback, which is handed to the boosters screen.
  UIBoosterScreenData data(this, nullptr, -1, [this](auto) { sceneTransitionController_->OnReplayLevel(); });
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIBoostersScreen>(), std::move(data), true);
}

}  // namespace KTV
