#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "game/framework/GameState.h"
#include "ui/framework/UIBasePermenantScreen.h"

namespace KTV {

// A level that waits: on with it, the settings, or out of it. Game time stands still as long as this is open.
class UIPauseScreen : public UIBasePermenantScreen {
 public:
  void OnContinueButtonPressed();
  void OnSettingsButtonPressed();
  void OnLeaveButtonPressed();  // counts as a lost level: what it gave so far is the player's

  void OnEnter(const std::any& data) override;
  void PerformBack() override { OnContinueButtonPressed(); }

  void onCreate() override;
  void onFrame() override;
  void onDestroy() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIPauseScreen>& type);
  void OnAnyGameStateChanged(GameState state);
  void OnOtherScreenClosed(ScreenBase* screen);
  ScreenBase* Settings() const;

  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Object* leaveButton_ = nullptr;
  engine::Label *leaveText_ = nullptr, *leaveNote_ = nullptr;
  engine::LocalText leaveString_, startOverString_, leaveNoteString_, leaveMissionNoteString_, startOverNoteString_;
  bool isLeaving_ = false;
};
void describe(engine::Type<UIPauseScreen>& type);

}  // namespace KTV
