#pragma once

#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class UIGameResultContainer;

// What a lost arena or challenge gave nevertheless. Opened with a UIGameOverLostScreenData; no road leads here today.
class UIArcadeGameOverLostScreen : public UIBaseMainScreen {
 public:
  void OnTap();

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void PerformBack() override {}

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIArcadeGameOverLostScreen>& type);
  void Advance();
  UIGameResultContainer* gameResultContainer_ = nullptr;
  engine::Label *titleText_ = nullptr, *descText_ = nullptr;
  engine::LocalText arenaMessage_, arenaDesc_, challengeMessage_, challengeDesc_, missionMessage_, missionDesc_;
  std::shared_ptr<kvlib::EndLevelResult> result_;
};

}  // namespace KTV
