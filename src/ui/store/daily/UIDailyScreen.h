#pragma once

#include "GCore/economy/Daily.h"
#include "engine/core/Only.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class DailyCardContainer;
class DailyGoldContainer;
class DailyTokensContainer;
class TotalDailyContainer;

// What falls from the sky every day, and the great chest that it fills.
class UIDailyScreen : public UIBaseMainScreen {
 public:
  static inline bool IsFromChestScreen = false;  // back from the great chest
  bool IsWaitingForResponse = false;             // while one reward is asked for, no other can be
  bool KeepDailyOnReturn = false;
  kvlib::Daily* DailyReward() const { return dailyReward_; }

  void ReloadTotal();  // counts up to the new points
  void UpdateChestAlphaWithDuration(float alpha, float duration);

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;
  void onPause(bool paused) override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIDailyScreen>& type);
  void InitalizeContainers();
  engine::Only<SceneTransitionController> sceneTransitionController_;
  TotalDailyContainer* totalDailyContainer_ = nullptr;
  DailyCardContainer* dailyCardContainer_ = nullptr;
  DailyGoldContainer* dailyGoldContainer_ = nullptr;
  DailyTokensContainer* dailyTokensContainer_ = nullptr;
  kvlib::Daily* dailyReward_ = nullptr;
};

}  // namespace KTV
