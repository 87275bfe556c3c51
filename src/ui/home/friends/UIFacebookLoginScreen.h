#pragma once

#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class FBInviteCompletePanel;
class FBLoginCompletePanel;
class FBRequestPanel;

enum class FacebookLoginScreenState { Request = 0, InviteSuccess = 1, LoginSuccess = 2 };
struct FacebookLoginScreenData {
  FacebookLoginScreenState state = FacebookLoginScreenState::Request;
};

// Asks the player to sign in to Facebook, or thanks him with crystals when he did or brought a friend.
class UIFacebookLoginScreen : public UIBaseMainScreen {
 public:
  void OnTap();
  void OnEnter(const std::any& data) override;
  void PerformBack() override;  // a reward is to be taken

 private:
  friend void describe(engine::Type<UIFacebookLoginScreen>& type);
  FBRequestPanel* fBRequestPanel_ = nullptr;
  FBInviteCompletePanel* fbInvitePanel_ = nullptr;
  FBLoginCompletePanel* fbLoginCompletePanel_ = nullptr;
  engine::Object* tapToContinue_ = nullptr;
  FacebookLoginScreenState state_ = FacebookLoginScreenState::Request;
};

}  // namespace KTV
