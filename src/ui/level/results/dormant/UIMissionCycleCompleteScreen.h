#pragma once

#include <vector>

#include "GCore/core/MissionState.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace engine {
class Picture;
}

namespace KTV {

class UIFacebookRequestHelper;
class UIGameResultContainer;
class UIPurchaseSuccessContainer;

// What the player's place in a finished mission cycle gave, one row after the other. Its rewards come in a chest today:
// without a row it closes at once.
class UIMissionCycleCompleteScreen : public UIBaseMainScreen {
 public:
  void SetRewards(std::vector<kvlib::MissionReward> rewards) { rewards_ = std::move(rewards); }  // before it opens
  void OnTap();

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override {}

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIMissionCycleCompleteScreen>& type);
  void ShowNext();
  void GoOn();
  engine::Only<SceneTransitionController> sceneTransitionController_;
  UIGameResultContainer* gameResultContainer_ = nullptr;
  UIPurchaseSuccessContainer* currencyContainer_ = nullptr;
  engine::Image* titleImage_ = nullptr;
  engine::Picture *dailyPicture_ = nullptr, *weeklyPicture_ = nullptr, *goldPicture_ = nullptr,
                  *crystalsPicture_ = nullptr;
  engine::Label *titleLabel_ = nullptr, *positionLabel_ = nullptr;
  engine::LocalText dailyTitleText_, weeklyTitleText_, positionTextStr_;
  std::string receiveSound_;

  std::vector<kvlib::MissionReward> rewards_;  // those that are left, the one on show first
};

}  // namespace KTV
