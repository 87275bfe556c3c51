#include "ui/home/friends/FBNewLoginContainer.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/TimeController.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/friends/FacebookLogin.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f;

void describe(engine::Type<FBNewLoginContainer>& type) {
  using T = FBNewLoginContainer;
  type.field("loginContainer", &T::loginContainer_).required();
  type.field("loginBtnCanvasGroup", &T::loginBtnCanvasGroup_).required();
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.method("OnFacebookLoginClick", &T::OnFacebookLoginClick);
}
static engine::Registered<FBNewLoginContainer> registered;

void FBNewLoginContainer::Initalize(Action onLoginStartCB, std::function<void(bool)> onLoginCompleteCB) {
  onLoginStartCB_ = std::move(onLoginStartCB);
  onLoginCompleteCB_ = std::move(onLoginCompleteCB);
  ReloadState();
}

void FBNewLoginContainer::ReloadState() {
  kvlib::GCore& core = kvlib::GCore::get();
  loginContainer_->setActive(core.isFBBackendAvailable() && !core.getFBManager().isFBLoggedIn());
}

void FBNewLoginContainer::OnFacebookLoginClick() {
  if (onLoginStartCB_) onLoginStartCB_();
  loginBtnCanvasGroup_->setInteractable(false);
  loginBtnCanvasGroup_->setAlpha(0);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_BLUE);
  LoginToFacebook([self = base::Ref(this)](bool status, bool) {
    if (self) self->OnLoginComplete(status);
  });
}

void FBNewLoginContainer::OnLoginComplete(bool status) {
  loadingPanel_->StopLoading();
  loginBtnCanvasGroup_->setInteractable(true);
  engine::tweenAlpha(*loginBtnCanvasGroup_, 1, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
  ReloadState();
  if (onLoginCompleteCB_) onLoginCompleteCB_(status);
}

}  // namespace KTV
