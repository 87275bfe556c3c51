#pragma once

#include "GCore/core/FBScore.h"
#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

class EndlessLevelController;
class UIGameplayScores;

// What one can do with a mission: sign in to see friends, look at the best, play it.
class FBLoginContainer : public engine::Component {
 public:
  void Initalize();
  void SetMissionState(std::shared_ptr<kvlib::MissionState> missionState, bool hasPlayPrice,
                       kvlib::PurchaseCurrency currency, int price);
  void OnLeaderboardClick();
  void OnLoginClick();
  void OnPlayButtonClick();
  void ResetOnExitAnimationCompleted() { SetUsable(true); }

 private:
  friend void describe(engine::Type<FBLoginContainer>& type);
  using Purchase = std::shared_ptr<kvlib::QuickPurchase>;
  void SetUsable(bool isUsable);
  void Wait();
  void OnMissionStarted(const std::shared_ptr<kvlib::MissionState>& missionState, const Purchase& purchase);
  void Pay(const Purchase& purchase);
  void OnPaid(bool status);

  engine::Only<UIGameplayScores> gameplayScores_;
  engine::Only<EndlessLevelController> endlessLevelController_;
  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;
  engine::Only<UIInstanceMain> uIInstanceMain_;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::Object *loginButton_ = nullptr, *leaderBoardButton_ = nullptr, *playButton_ = nullptr,
                 *playForAdButton_ = nullptr, *playForGoldButton_ = nullptr;
  engine::Label *loginDesc_ = nullptr, *playForGoldText_ = nullptr;
  engine::LocalText loginRewardDesc_, playForGoldStr_;
  LoadingPanel* loadingPanel_ = nullptr;

  std::shared_ptr<kvlib::MissionState> missionState_;
};

}  // namespace KTV
