/*
 * Holds a running level still and lets the player go on, open the settings or leave. OnEnter sets
 * the shared PauseTimeScale to 0 and picks the texts by the kind of level; time runs again once
 * the exit animation is over. Leaving takes two steps: the button just notes the wish and closes
 * the screen, and OnExitAnimationCompleted then fails the level. While the settings lie on top
 * this screen takes no input, until OnOtherScreenClosed gives it back.
 */
#include "ui/level/UIPauseScreen.h"

#include "GCore/core/GCore.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UISettingsScreen.h"

namespace KTV {

void describe(engine::Type<UIPauseScreen>& type) {
  using T = UIPauseScreen;
  type.base<ScreenAnimated>();
  type.field("leaveButton", &T::leaveButton_).required();
  type.field("leaveText", &T::leaveText_).required();
  type.field("leaveNote", &T::leaveNote_).required();
  type.field("leaveString", &T::leaveString_);
  type.field("startOverString", &T::startOverString_);
  type.field("leaveNoteString", &T::leaveNoteString_);
  type.field("leaveMissionNoteString", &T::leaveMissionNoteString_);
  type.field("startOverNoteString", &T::startOverNoteString_);
  type.method("OnContinueButtonPressed", &T::OnContinueButtonPressed);
  type.method("OnSettingsButtonPressed", &T::OnSettingsButtonPressed);
  type.method("OnLeaveButtonPressed", &T::OnLeaveButtonPressed);
}
static engine::Registered<UIPauseScreen> registered;

void UIPauseScreen::onCreate() {
  UIBasePermenantScreen::onCreate();
  EventsController::OnAnyGameStateChanged.add(base::method<&UIPauseScreen::OnAnyGameStateChanged>(this));
  ScreenManagerBase::OnCloseScreenAnimationEnded.add(base::method<&UIPauseScreen::OnOtherScreenClosed>(this));
}

void UIPauseScreen::onDestroy() {
  EventsController::OnAnyGameStateChanged.remove(base::method<&UIPauseScreen::OnAnyGameStateChanged>(this));
  ScreenManagerBase::OnCloseScreenAnimationEnded.remove(base::method<&UIPauseScreen::OnOtherScreenClosed>(this));
  // The scale is static and outlives the screen. Destroyed while open, it would otherwise leave
  // the 0 behind.
  TimeController::PauseTimeScale = 1;
  UIBasePermenantScreen::onDestroy();
}

// The button that stopped it lets it go on.
void UIPauseScreen::onFrame() {
  if (IsOpen() && engine::Input::get() && engine::Input::get()->wentDown("Pause")) OnContinueButtonPressed();
}

// Before the hub is open to the player, a lost level begins again at once; the lesson of the controls can't be lost.
void UIPauseScreen::OnEnter(const std::any& data) {
  UIBasePermenantScreen::OnEnter(data);
  TimeController::PauseTimeScale = 0;
  isLeaving_ = false;
  const LevelController* levels = LevelController::Instance();
  // Stays null when no level is being played, and then the leave button and its note are hidden
  // below.
  const Level* level = levels && levels->IsPlayingCurrentLevel() ? levels->CurrentLevel() : nullptr;
  const bool isCampaign = level && (level->LevelType() == LevelType::Normal || level->LevelType() == LevelType::Boss);
  const bool isMission =
      level && (level->LevelType() == LevelType::Endless || level->LevelType() == LevelType::Defense);
  // Both of the first two levels must be done before leaving means leaving. With the first done
  // and the second not, a Normal or Boss level still offers to start over.
  const bool startsOver =
      isCampaign && !(IsDone(TutorialPart::PlayFirstLevel) && IsDone(TutorialPart::PlaySecondLevel));
  leaveButton_->setActive(level);
  leaveNote_->object().setActive(level);
  leaveText_->setText(startsOver ? startOverString_ : leaveString_);
  leaveNote_->setText(startsOver ? startOverNoteString_ : isMission ? leaveMissionNoteString_ : leaveNoteString_);
}

ScreenBase* UIPauseScreen::Settings() const { return uiInstanceMain_->Screens().Get<UISettingsScreen>(); }

// The same press of the back key has just closed the settings above this.
void UIPauseScreen::OnContinueButtonPressed() {
  if (IsInteractable() && !Settings()->ScreenCanvas()->isEnabled()) CloseSelf();
}

void UIPauseScreen::OnSettingsButtonPressed() {
  if (!IsInteractable()) return;
  // Taken back in OnOtherScreenClosed once the settings have closed.
  UpdateInteractableState(false, false);
  uiInstanceMain_->Manager()->OpenScreen(Settings(), {}, true);
}

void UIPauseScreen::OnOtherScreenClosed(ScreenBase* screen) {
  // The event comes for other screens too, hence the comparison. While this one is itself moving
  // it must not be made pressable in the middle of its animation.
  if (IsOpen() && !IsAnimating && screen == Settings()) UpdateInteractableState(true, true);
}

void UIPauseScreen::OnLeaveButtonPressed() {
  if (!IsInteractable()) return;
  // Only a note for OnExitAnimationCompleted: the level isn't failed before the screen has gone,
  // and time stands still until then.
  isLeaving_ = true;
  CloseSelf();
}

// Whatever ends the level ends its pause.
void UIPauseScreen::OnAnyGameStateChanged(GameState state) {
  if (state != GameState::Gameplay && IsOpen()) Manager()->CloseScreen(this, false);
}

void UIPauseScreen::OnExitAnimationCompleted() {
  UIBasePermenantScreen::OnExitAnimationCompleted();
  // Set before the level is failed, so that whatever the failure starts doesn't begin under a
  // scale of 0.
  TimeController::PauseTimeScale = 1;
  LevelController* levels = LevelController::Instance();
  // The exchange clears the wish in any case, so it can't carry over to a later closing. The level
  // may have ended by itself during the animation, so it is asked once more whether it is still
  // played.
  if (std::exchange(isLeaving_, false) && levels->IsPlayingCurrentLevel()) levels->FailCurrentLevel(nullptr);
}

}  // namespace KTV
