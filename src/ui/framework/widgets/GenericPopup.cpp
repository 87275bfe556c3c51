/*
 * Runs a popup from its data to its callbacks. Enter fills in the texts and listens to the
 * buttons; a press notes the answer, runs the callback meant for before closing and closes the
 * popup. The callback for after closing follows once the exit animation is done. The second class
 * adds a name and a picture that is loaded over HTTP.
 */
#include "ui/framework/widgets/GenericPopup.h"

#include "base/Http.h"
#include "base/Log.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace KTV {

void describe(engine::Type<GenericPopup>& type) {
  using T = GenericPopup;
  type.base<ScreenAnimated>();
  type.field("titleText", &T::titleText_).required();
  type.field("descriptionText", &T::descriptionText_).required();
  type.field("confirmButton", &T::confirmButton_).required();
  type.field("cancelButton", &T::cancelButton_).required();
}
static engine::Registered<GenericPopup> registered;

void GenericPopup::OnEnter(const std::any& data) {
  ScreenAnimated::OnEnter(data);
  Enter(NeededData<GenericPopupData>(data));
}

void GenericPopup::Enter(GenericPopupData data) {
  genericData_ = std::move(data);
  // A popup closed without a press of either button counts as cancelled.
  hasConfirmed_ = false;
  titleText_->setText(genericData_.Title);
  descriptionText_->setText(genericData_.Description);
  // The popup is used again and again, so listeners left from the last time would answer a press
  // twice. This clears all listeners of both buttons, not just the popup's own.
  StopListening();
  confirmButton_->clicked().add(base::method<&GenericPopup::OnConfirm>(this));
  cancelButton_->object().setActive(genericData_.HasCancelButton);
  if (genericData_.HasCancelButton) cancelButton_->clicked().add(base::method<&GenericPopup::OnCancel>(this));
}

void GenericPopup::OnConfirm() {
  hasConfirmed_ = true;
  if (genericData_.ConfirmCallbackBeforeClosing) genericData_.ConfirmCallbackBeforeClosing();
  ClosePopup();
}

void GenericPopup::OnCancel() {
  hasConfirmed_ = false;
  if (genericData_.CancelCallbackBeforeClosing) genericData_.CancelCallbackBeforeClosing();
  ClosePopup();
}

void GenericPopup::ClosePopup() {
  // A second press during the exit animation must not run the callbacks again.
  StopListening();
  CloseSelf();
}

void GenericPopup::StopListening() {
  for (engine::Button* button : {confirmButton_, cancelButton_}) button->clicked().clear();
}

// The callback is copied out first because Enter replaces genericData_ and resets hasConfirmed_.
// It runs last, when the base class has finished closing, so it may open this popup again.
void GenericPopup::OnExitAnimationCompleted() {
  // It may open again within the step.
  const Action closed =
      hasConfirmed_ ? genericData_.ConfirmCallbackAfterClosing : genericData_.CancelCallbackAfterClosing;
  ScreenAnimated::OnExitAnimationCompleted();
  if (closed) closed();
}

void GenericPopup::PerformBack() {
  // Going back presses a button, so the callbacks run as usual. Without a cancel button that means
  // confirming.
  engine::EventSystem::submit((genericData_.HasCancelButton ? cancelButton_ : confirmButton_)->object());
}

// --- with a person ---

void describe(engine::Type<FacebookGenericPopup>& type) {
  type.base<GenericPopup>();
  type.field("usernameText", &FacebookGenericPopup::usernameText_).required();
  type.field("pictureImage", &FacebookGenericPopup::pictureImage_).required();
}
static engine::Registered<FacebookGenericPopup> facebookRegistered;

void FacebookGenericPopup::OnEnter(const std::any& data) {
  facebookData_ = NeededData<FacebookPopupData>(data);
  // Skips GenericPopup::OnEnter, which would look for a GenericPopupData in data that holds a
  // FacebookPopupData.
  ScreenAnimated::OnEnter(data);
  Enter(facebookData_.GenericPopupData);
  usernameText_->setText(facebookData_.Username);
  UpdatePicture();
}

void FacebookGenericPopup::UpdatePicture() {
  const std::string url = facebookData_.PictureUrl;
  base::Http::send({.url = url}, [self = base::Ref(this), url](const base::HttpResponse& answer) {
    // The popup may be gone by now, or open for someone else: if it was opened with A and then
    // with B, the answer for A is dropped.
    if (!self || !answer.ok() || url != self->facebookData_.PictureUrl) return;
    std::unique_ptr<engine::OwnPicture> picture = SpriteUtils::GetSpriteFromBytes(answer.body);
    if (!picture) return;
    self->pictureImage_->setPicture(picture->picture());
    // Stored only after the image shows the new picture, since this frees the old one.
    self->picture_ = std::move(picture);
  });
}

}  // namespace KTV
