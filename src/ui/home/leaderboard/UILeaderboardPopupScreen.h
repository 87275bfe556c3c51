#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"
#include "ui/home/leaderboard/LeaderboardTabs.h"

namespace KTV {

class FBNewLoginContainer;
class Leaderboard;
class LeaderboardPeriodInfo;
class LeaderboardPodium;

// The best players of a mission. Opened with its std::shared_ptr<kvlib::MissionState>.
class UILeaderboardPopupScreen : public UIBaseMainScreen {
 public:
  void OnRetryButtonClick() { InitScoreRows(false); }
  void OnLeaderboardTabChange(LeaderboardTab) { InitScoreRows(false); }
  void OnLeaderboardPeriodTabChange(LeaderboardPeriodTab) { InitScoreRows(false); }
  void CompleteReloadData();
  void InitScoreRows(bool isInital);

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UILeaderboardPopupScreen>& type);
  using Scores = std::vector<std::shared_ptr<kvlib::FBScore>>;
  void LoadScores(bool isInital, int request);
  void OnAnswer(bool isInital, bool ok, const Scores& scores);
  void TakeInput();
  void Fade(engine::CanvasGroup& group, float alpha);

  engine::Only<SceneTransitionController> sceneTransitionController_;
  LoadingPanel* loadingPanel_ = nullptr;
  engine::CanvasGroup *contentCanvasGroup_ = nullptr, *scrollCanvasGroup_ = nullptr;  // all of it, and the list
  Leaderboard* leaderboard_ = nullptr;
  LeaderboardPodium* podium_ = nullptr;
  LeaderboardTabs* leaderboardTabs_ = nullptr;
  LeaderboardPeriodTabs* periodTabs_ = nullptr;
  LeaderboardPeriodInfo* leaderboardPeriodInfo_ = nullptr;
  engine::Label *titleText_ = nullptr, *descText_ = nullptr;
  engine::LocalText dailyTitle_, dailyDesc_, weeklyTitle_, weeklyDesc_;
  engine::Object *noLeaderboardText_ = nullptr, *retryContainer_ = nullptr, *tabsContainer_ = nullptr;
  FBNewLoginContainer* fbLoginContainer_ = nullptr;

  std::shared_ptr<kvlib::MissionState> missionState_;
  int request_ = 0;  // only the answer to the last question counts
};

}  // namespace KTV
