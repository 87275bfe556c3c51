#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

// A line on a red or green band that closes itself: UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(...).
class UIErrorMessagePopupScreen : public UIBaseMainScreen {
 public:
  static constexpr float DURATION = 2;  // seconds of game time after the last message
  static engine::Only<UIErrorMessagePopupScreen> Instance() { return {}; }

  void OpenScreenWithMessage(const std::string& err, bool isError);  // during a level, errors aren't shown
  void OpenWithNoAnswerMessage();  // the game's server, far away or inside the game, didn't do what it was asked for
  void OpenWithChestOpenMessage();
  void OpenWithChestTimerMessage();
  bool ErrorMessageScreenOpened() const;  // open or about to open

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 private:
  friend void describe(engine::Type<UIErrorMessagePopupScreen>& type);
  engine::Routine AutoClose();
  void RestartAutoClose();

  engine::Only<KTV::UIInstancePermanent> UIInstancePermanent_;
  engine::Label* errorMessageText_ = nullptr;
  engine::Image* bgrImage_ = nullptr;
  engine::Color errorColor_, susscessColor_;
  engine::LocalText chestOpenLocString_, chestTimerLocString_;
  engine::RoutineHandle pendingClose_;
};

}  // namespace KTV
