#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// Offers to sign in to Facebook, where there is one, as long as the player isn't.
class FBNewLoginContainer : public engine::Component {
 public:
  void Initalize(Action onLoginStartCB, std::function<void(bool status)> onLoginCompleteCB);
  void ReloadState();
  void OnFacebookLoginClick();

 private:
  friend void describe(engine::Type<FBNewLoginContainer>& type);
  void OnLoginComplete(bool status);

  engine::Object* loginContainer_ = nullptr;
  engine::CanvasGroup* loginBtnCanvasGroup_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
  Action onLoginStartCB_;
  std::function<void(bool status)> onLoginCompleteCB_;
};

}  // namespace KTV
