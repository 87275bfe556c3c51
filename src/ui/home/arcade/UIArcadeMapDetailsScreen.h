/*
 * Declares the screen for one arcade island, whose screenData_ selects among four panels found as
 * children. Entering, loading a mission and starting a level are separate steps, tied together by
 * visit_ and currentMissionState_.
 */
#pragma once

#include "engine/core/Only.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class ArenaContainer;
class ChallangesContainer;
class DailyTaskContainer;
class LoadingPanel;
class MissionTaskContainer;
class WeeklyTaskContainer;

// An island of the arcade map from near: the arena, the challenges or one of the missions, and off.
class UIArcadeMapDetailsScreen : public UIBaseMainScreen {
 public:
  void OnHomeScreenClick();
  // For the button in the scene, which can't pass isForced.
  void OnUIPlayButtonPressed() { OnPlayButtonPressed(false); }
  void OnPlayButtonPressed(bool isForced);
  void OpenLeaderboard();
  void ReloadCards();
  // KTV:: is needed because inside the class the plain name means this method, not the type.
  KTV::WeeklyTaskContainer* WeeklyTaskContainer() const { return weeklyTaskContainer_; }

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void OnFocusGained() override;
  void PerformBack() override;
  engine::Object* beginningForKeys() const override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIArcadeMapDetailsScreen>& type);
  MissionTaskContainer* MissionContainer() const;  // none for arena and challenges
  void HideContainers() const;
  void ShowArena() const;
  void ShowChallenges() const;
  void LoadMission();
  void OnMissionError();
  bool MayLeave() const;
  void OnPlayLevel(ScreenBase* screen);
  // A coroutine that uses this across frames, begun by OnPlayLevel through start().
  engine::Routine ActuallyStartLevel();
  void EnterLevel(World* world, Level* level, ARCADE_DL_TYPE from, std::shared_ptr<kvlib::MissionState> mission);

  engine::Only<SceneTransitionController> sceneTransitionController_;
  ArenaContainer* arenaContainer_ = nullptr;
  ChallangesContainer* challangesContainer_ = nullptr;
  DailyTaskContainer* dailyTaskContainer_ = nullptr;
  KTV::WeeklyTaskContainer* weeklyTaskContainer_ = nullptr;
  LoadingPanel* screenLoadingPanel_ = nullptr;
  engine::Object* tutorialTapObj_ = nullptr;
  std::vector<engine::Object*> playButtons_;  // of the panels

  // Type None until the first OnEnter; kept after the exit, since OnExitAnimationCompleted and
  // ActuallyStartLevel still read it.
  UIArcadeMapDetailsScreenData screenData_{ArcadeMapDetailsType::None, false};
  // Set once the error popup has been opened; makes the next gain of focus go back.
  bool errorLoadingDailyTask_ = false;
  // Null until the mission's answer is there, and for arena and challenges throughout.
  std::shared_ptr<kvlib::MissionState> currentMissionState_;
  int visit_ = 0;  // an answer that comes later belongs to none
};

}  // namespace KTV
