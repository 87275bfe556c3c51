/*
 * Declares the screen for a lost level, which ends in a replay, the hub or the boosters tutorial.
 * The buttons go through Leave, which stores a CloseScreenType that is read again when the exit
 * animation has completed.
 */
#pragma once

#include "engine/core/Only.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class UIGameOverSequencePanel;
class UIGameOverWonResultPanel;
class UIGameResultContainer;

// A lost level: what it gave nevertheless, then again or home. Opened with a UIGameOverLostScreenData.
class UIGameOverLostScreen : public UIBaseMainScreen {
 public:
  enum class CloseScreenType { ReplayLevel = 0, NavigateToHub, None };  // what follows when it has gone

  void OnTap();
  void OnReplayButtonPressed() { Leave(CloseScreenType::ReplayLevel); }
  void OnHomeButtonPressed() { Leave(CloseScreenType::NavigateToHub); }

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  // Going back does nothing here, so the player leaves by a button or by the tutorial path.
  void PerformBack() override {}

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIGameOverLostScreen>& type);
  void Leave(CloseScreenType closeScreenType);
  // Asks the reward container for its next step; OnRewardsShown follows when none is left.
  void Advance();
  void OnRewardsShown();
  void Replay();

  engine::Only<SceneTransitionController> sceneTransitionController_;
  UIGameOverSequencePanel* sequencePanel_ = nullptr;
  UIGameResultContainer* gameResultContainer_ = nullptr;
  UIGameOverWonResultPanel* gameOverButtonsPanel_ = nullptr;
  engine::CanvasGroup* tapToContinueCanvasGroup_ = nullptr;
  std::string gameOverSound_;

  std::shared_ptr<kvlib::EndLevelResult> result_;
  // None outside of a button press, so closing by other means triggers no follow-up.
  CloseScreenType closeScreenType_ = CloseScreenType::None;
  // Stays false until the banner sequence reports its end; OnTap does nothing before that.
  bool entryAnimationCompleted_ = false;
};

}  // namespace KTV
