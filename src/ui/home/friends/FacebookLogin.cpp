#include "ui/home/friends/FacebookLogin.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"

namespace KTV {

static bool isBlank(const std::string& text) { return text.find_first_not_of(" \t\n") == text.npos; }

void LoginToFacebook(std::function<void(bool, bool)> completeCB) {
  // The core keeps its callback and calls it again whenever the login changes; this one asked only once.
  const auto waiting = std::make_shared<std::function<void(bool, bool)>>(std::move(completeCB));
  kvlib::GCore::get().getFBManager().fbLogin(
      engine::Texts::get("facebook/login_friends_permission_err"),
      [waiting](bool status, const kvlib::Text& error, const kvlib::Text&, bool showReward) {
        const auto done = std::exchange(*waiting, nullptr);
        if (!done) return;
        if (!status && error && !isBlank(*error)) {
          UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(*error, true);
        }
        done(status, showReward);
      });
}

}  // namespace KTV
