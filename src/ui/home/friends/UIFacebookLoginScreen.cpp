#include "ui/home/friends/UIFacebookLoginScreen.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "ui/home/friends/FBRewardPanels.h"

namespace KTV {

using State = FacebookLoginScreenState;

void describe(engine::Type<UIFacebookLoginScreen>& type) {
  using T = UIFacebookLoginScreen;
  type.base<UIBaseMainScreen>();
  type.field("fBRequestPanel", &T::fBRequestPanel_).fromChildren().required();
  type.field("fbInvitePanel", &T::fbInvitePanel_).fromChildren().required();
  type.field("fbLoginCompletePanel", &T::fbLoginCompletePanel_).fromChildren().required();
  type.field("tapToContinue", &T::tapToContinue_).required();
  type.method("OnTap", &T::OnTap);
}
static engine::Registered<UIFacebookLoginScreen> registered;

void UIFacebookLoginScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  const auto* given = DataAs<FacebookLoginScreenData>(data);
  state_ = given ? given->state : State::Request;
  fBRequestPanel_->object().setActive(state_ == State::Request);
  fbInvitePanel_->object().setActive(state_ == State::InviteSuccess);
  fbLoginCompletePanel_->object().setActive(state_ == State::LoginSuccess);
  tapToContinue_->setActive(state_ != State::Request);
  kvlib::FBManager& friends = kvlib::GCore::get().getFBManager();
  switch (state_) {
    case State::LoginSuccess:
      return fbLoginCompletePanel_->Initialize(friends.getLoginRewardInCrystals());
    case State::InviteSuccess:
      return fbInvitePanel_->Initialize(friends.getInviteRewardInCrystals());
    case State::Request:
      return fBRequestPanel_->Initialize(friends.hasLoginReward() ? 0 : friends.getLoginRewardInCrystals());
  }
}

void UIFacebookLoginScreen::OnTap() {
  if (state_ == State::Request || !IsInteractable()) return;
  UpdateInteractableState(false, false);
  const auto close = [this] { CloseSelf(); };
  if (state_ == State::LoginSuccess) {
    fbLoginCompletePanel_->AnimateReward(close);
  } else {
    fbInvitePanel_->AnimateReward(close);
  }
}

void UIFacebookLoginScreen::PerformBack() {
  if (state_ == State::Request) CloseSelf();
}

}  // namespace KTV
