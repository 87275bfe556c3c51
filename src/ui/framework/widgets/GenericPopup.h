/*
 * Declares a popup that asks a question and reports the answer through callbacks, and a variant
 * that also shows a person. The caller passes the data when opening; the popup keeps its own copy
 * until it is opened again.
 */
#pragma once

#include "engine/ui/Button.h"
#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/widgets/SpriteUtils.h"

namespace KTV {

// A question with one or two buttons. Opened with a GenericPopupData.
class GenericPopup : public ScreenAnimated {
 public:
  struct GenericPopupData {
    std::string Title, Description;
    // Each callback may be empty. The first of each pair runs at the press, the second when the
    // exit animation has ended.
    Action ConfirmCallbackBeforeClosing, ConfirmCallbackAfterClosing;
    Action CancelCallbackBeforeClosing, CancelCallbackAfterClosing;
    bool HasCancelButton = false;
  };

  void OnEnter(const std::any& data) override;
  void PerformBack() override;

 protected:
  friend void describe(engine::Type<GenericPopup>& type);
  void OnExitAnimationCompleted() override;
  virtual void ClosePopup();
  // Shared by both classes, whose OnEnter methods unpack different data.
  void Enter(GenericPopupData data);

 private:
  void OnConfirm();
  void OnCancel();
  void StopListening();

  engine::Label *titleText_ = nullptr, *descriptionText_ = nullptr;
  engine::Button *confirmButton_ = nullptr, *cancelButton_ = nullptr;
  GenericPopupData genericData_;
  bool hasConfirmed_ = false;
};
void describe(engine::Type<GenericPopup>& type);

// The same with a person's name and picture. Opened with a FacebookPopupData.
class FacebookGenericPopup : public GenericPopup {
 public:
  struct FacebookPopupData {
    // The field has the name of its type, so the type is written with its class in front.
    GenericPopup::GenericPopupData GenericPopupData;
    std::string Username, PictureUrl;
  };

  void OnEnter(const std::any& data) override;

 private:
  friend void describe(engine::Type<FacebookGenericPopup>& type);
  void UpdatePicture();

  engine::Label* usernameText_ = nullptr;
  engine::Image* pictureImage_ = nullptr;
  FacebookPopupData facebookData_;
  // Owns the loaded picture that pictureImage_ shows, so it must live as long as it is shown.
  std::unique_ptr<engine::OwnPicture> picture_;
};

}  // namespace KTV
