/*
 * Shows a short message on a coloured band and closes it after DURATION. OpenScreenWithMessage is
 * the common entry: it either opens the popup with the text as its data or updates the one that is
 * already there. Each message restarts the wait held in pendingClose_, and leaving the screen
 * stops it.
 */
#include "ui/framework/UIErrorMessagePopupScreen.h"

#include "GCore/core/GCore.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/AudioControllerBase.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/level/UIGameplayScreen.h"

namespace KTV {

void describe(engine::Type<UIErrorMessagePopupScreen>& type) {
  using T = UIErrorMessagePopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("errorMessageText", &T::errorMessageText_).required();
  type.field("bgrImage", &T::bgrImage_).required();
  type.field("errorColor", &T::errorColor_);
  type.field("susscessColor", &T::susscessColor_);
  type.field("chestOpenLocString", &T::chestOpenLocString_);
  type.field("chestTimerLocString", &T::chestTimerLocString_);
}
static engine::Registered<UIErrorMessagePopupScreen> registered;

bool UIErrorMessagePopupScreen::ErrorMessageScreenOpened() const {
  const ScreenManagerBase* manager = uiInstance_->Manager();
  return manager->IsScreenOpen(this) || manager->IsScreenEnqueued(this);
}

// Errors are dropped while the gameplay screen is open, before colour or sound change; successes
// still pass. If there is no permanent manager yet, no level can be running and the error is
// shown.
void UIErrorMessagePopupScreen::OpenScreenWithMessage(const std::string& err, bool isError) {
  const UIScreenManagerMainPermanent* levels = UIInstancePermanent_->Manager();
  if (isError && levels && levels->IsScreenOpen(UIInstancePermanent_->Screens().Get<UIGameplayScreen>())) return;
  bgrImage_->setColor(isError ? errorColor_ : susscessColor_);
  if (isError) audioController_->PlayUIClick(TweenButtonSound::Fault);
  if (ErrorMessageScreenOpened()) {
    errorMessageText_->setText(err);
    // The new message gets its full time: one at 0 s and another at 1.5 s close the band at 3.5 s,
    // not at 2 s.
    RestartAutoClose();
  } else {
    uiInstance_->Manager()->OpenScreen(this, err, true);
  }
}

void UIErrorMessagePopupScreen::OpenWithNoAnswerMessage() {
  // A game that can't save gets the message about room, since the connection isn't to blame then.
  const bool canSave = kvlib::GCore::get().canSave();
  OpenScreenWithMessage(engine::Texts::get(canSave ? "errors/no_internet" : "errors/no_room"), true);
}

void UIErrorMessagePopupScreen::OpenWithChestOpenMessage() { OpenScreenWithMessage(chestOpenLocString_.get(), false); }

void UIErrorMessagePopupScreen::OpenWithChestTimerMessage() {
  OpenScreenWithMessage(chestTimerLocString_.get(), false);
}

void UIErrorMessagePopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  RestartAutoClose();
  // Data that isn't a string leaves the text as it was.
  if (const auto* message = DataAs<std::string>(data)) errorMessageText_->setText(*message);
}

void UIErrorMessagePopupScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  // A wait left running could close the popup early when it is opened again.
  stop(pendingClose_);
}

void UIErrorMessagePopupScreen::PerformBack() {
  if (IsInteractable()) CloseSelf();
}

void UIErrorMessagePopupScreen::RestartAutoClose() {
  // Only one wait may run, or the older one would cut the newer message short.
  stop(pendingClose_);
  pendingClose_ = start(AutoClose());
}

engine::Routine UIErrorMessagePopupScreen::AutoClose() {
  co_await engine::seconds(DURATION);
  // The wait may have been started while the popup was only queued, so there may be nothing to
  // close yet.
  if (Manager()->IsScreenOpen(this)) CloseSelf();
}

}  // namespace KTV
