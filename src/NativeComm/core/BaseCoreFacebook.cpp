/*
 * Passes Facebook calls on to Misc and sorts what comes back through the handlers that
 * setFBLoginCB registers. Login prompts, friends' requests and completed texts look at
 * fbAskReqCallbackSuppressed_ and are either handled or parked in hasFBAskLogin_, fbReqData_ and
 * fbReqCompletedData_, until suppressFBAskLoginAndRequestData(false) delivers them. Login results
 * are not parked: onFBLogin tells the game first and then an invite that waits for the login.
 */
#include <stdexcept>

#include "NativeComm/BaseCore.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/fb/FBRequestManager.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "NativeComm/util/PlatformCapabilities.h"

// The facade of Facebook. While the game asks for silence, prompts and requests are held back.
namespace NativeComm {

using components::Misc;

bool BaseCore::isFBLoggedIn(bool checkFriendsPerm, bool checkPublishPerm) {
  return getMisc().isFBLoggedIn(checkFriendsPerm, checkPublishPerm);
}

BaseCore::User BaseCore::getFBUserProfile() { return getMisc().getFBUserProfile(); }

void BaseCore::fbLogin(bool needsFriendsPerm, bool needsPublishPerm) {
  if (!isFBLoggedIn(needsFriendsPerm, needsPublishPerm)) getMisc().fbLogin(needsFriendsPerm, needsPublishPerm);
}

void BaseCore::fbLogout() { getMisc().fbLogout(); }

void BaseCore::fbGetFriends(Action<List<std::string>> cb) {
  if (isFBLoggedIn(true, false)) {
    getMisc().fbGetFriends(std::move(cb));
  } else {
    cb({});
  }
}

void BaseCore::fbInvite(const Text& title, const Text& message, InviteCB cb) {
  if (!isFBLoggedIn(true, false)) {
    // The arguments are copied, since this runs after fbInvite has returned. There is one slot, so
    // a later invite that needs a login replaces the one waiting.
    fbInternalLoginCB_ = [=, this](bool loggedIn) {
      fbInternalLoginCB_ = nullptr;
      // The permission is checked again, because a player can log in without granting it. Such a
      // player gets the message below instead of another login.
      if (loggedIn && isFBLoggedIn(true, false)) {
        fbInvite(title, message, cb);
      } else {
        cb(false, loggedIn ? Text("Please allow the Friends list permission in Facebook's login dialog") : Text(), {},
           {}, {});
      }
    };
    fbLogin(true, false);
    return;
  }
  getMisc().fbRequest(title, Misc::FB_REQ_TYPE::NONE, message, {}, Misc::FB_REQ_FILTER::APP_NON_USERS, {}, {},
                      [this, cb = std::move(cb)](Text requestId, List<std::string> recipients, Text) {
                        // Without a request id or a recipient nothing counts as sent, and no error
                        // text goes along.
                        if (!requestId || !recipients || recipients->empty()) return cb(false, {}, {}, {}, {});
                        const User user = getFBUserProfile();
                        cb(true, {}, std::move(recipients), getMisc().getFBAppId(), user ? Text(user->id) : Text());
                      });
}

void BaseCore::fbShare(const std::string& url, Action<bool> cb) {
  if (isFBLoggedIn(false, false)) {
    getMisc().fbShare(url, {}, {}, {}, std::move(cb));
  } else {
    cb(false);
  }
}

void BaseCore::fbShare(const Achievement& achievement, Action<bool> cb) {
  if (achievement.url) {
    fbShare(*achievement.url, std::move(cb));
  } else {
    cb(false);
  }
}

void BaseCore::setFBLoginCB(Action<FBLoginData> cb, Action<> onFBAskLoginCB, bool suppressReqCallbacks) {
  fbLoginCB_ = cb;
  onFBAskLoginCB_ = onFBAskLoginCB;
  // Misc gets its handlers once, but onFBLogin reads fbLoginCB_, so a later call still changes who
  // hears of logins. Without a backend the flag stays false and a later call can try again.
  if (fbLoginCBAdded_) return;
  if (!isFBBackendAvailable()) {
    if (cb) cb(FBLoginData("Backend not available"));
    return;
  }
  fbLoginCBAdded_ = true;
  // Set before the handlers are registered, so that a prompt arriving right then is held too.
  if (suppressReqCallbacks && onFBAskLoginCB) fbAskReqCallbackSuppressed_ = true;
  getMisc().addFBLoginCB([this](const FBLoginData& login) { onFBLogin(login); },
                         [this, ask = std::move(onFBAskLoginCB)] {
                           // A flag, not a count: several prompts during the silence end in one.
                           hasFBAskLogin_ = fbAskReqCallbackSuppressed_;
                           if (!hasFBAskLogin_ && ask) ask();
                         },
                         [this](std::vector<FBRequestData> list) {
                           // The newest list replaces a held one.
                           fbReqData_.reset();
                           if (fbAskReqCallbackSuppressed_) {
                             fbReqData_ = std::move(list);
                           } else {
                             runFBRequestData(list);
                           }
                         },
                         [this](const std::string& text) { onFBCompletedText(text); });
}

void BaseCore::onFBLogin(const FBLoginData& login) {
  notify(fbLoginCB_, login);
  // After a failed or cancelled login, the held prompt and requests no longer apply.
  if (!login.isLoginOK()) {
    hasFBAskLogin_ = false;
    fbReqData_.reset();
  }
  // The copy keeps the lambda and its captures alive while it sets fbInternalLoginCB_ to null.
  const auto waiting = fbInternalLoginCB_;  // clears itself
  if (waiting) waiting(login.isLoginOK());
}

void BaseCore::onFBCompletedText(const std::string& text) {
  if (fbAskReqCallbackSuppressed_) {
    fbReqCompletedData_ = text;
    return;
  }
  fbReqCompletedData_.reset();
  CoreNativeBehaviour::waitForSeconds(1, [this, text] {
    // Silence may have begun during the second of waiting, so the flag is read again.
    if (fbAskReqCallbackSuppressed_) {
      fbReqCompletedData_ = text;
    } else {
      onFBRequestsCompleted(text);
    }
  });
}

void BaseCore::suppressFBAskLoginAndRequestData(bool suppress) {
  fbAskReqCallbackSuppressed_ = suppress;
  if (suppress) return;
  checkOnFBAskLogin();
  checkOnFBRequestData();
  checkOnFBRequestsCompletedData();
}

void BaseCore::checkOnFBAskLogin() {
  // The flag is cleared before the callback runs, so a callback that lifts the silence again gets
  // no second prompt. The two checks below empty their slots in the same way.
  if (std::exchange(hasFBAskLogin_, false)) notify(onFBAskLoginCB_);
}

void BaseCore::checkOnFBRequestData() {
  if (const auto held = std::exchange(fbReqData_, {})) runFBRequestData(*held);
}

void BaseCore::checkOnFBRequestsCompletedData() {
  if (const auto held = std::exchange(fbReqCompletedData_, {})) onFBRequestsCompleted(*held);
}

void BaseCore::onFBRequestsCompleted(const std::string& text) { getFBRequestManager().handleRequestsCompleted(text); }

void BaseCore::runFBRequestData(const std::vector<FBRequestData>& list) {
  // Handled before they are deleted: if handling throws, the requests are not yet gone.
  getFBRequestManager().handleRequestData(list);
  std::vector<std::string> ids;
  for (const FBRequestData& request : list) ids.push_back(request.reqId);
  getMisc().fbDeleteRequests(ids);
}

fb::FBRequestManager& BaseCore::getFBRequestManager() {
  if (!fbReqManager_) fbReqManager_ = std::make_unique<fb::FBRequestManager>(*this, getMisc());
  return *fbReqManager_;
}

void BaseCore::checkCoreInited() const {
  if (!coreInited_) throw std::runtime_error("Core not initialized");
}

bool BaseCore::isFBBackendAvailable() const {
  checkCoreInited();
  return caps().hasFacebook;
}

bool BaseCore::isFBBackendDiverted() const {
  checkCoreInited();
  return caps().facebookIsDiverted;
}

bool BaseCore::isFBRequestsAvailable() const {
  if (!isFBBackendAvailable()) return false;
  // With a backend present, an Android TV qualifies only as the Amazon variant and an iOS TV never
  // does; other platforms do.
  if (platform_ == Platform::Android) return !isPlatformTV() || gamesVariant_ == Misc::PLATFORM_VARIANT_AMAZON;
  return platform_ != Platform::iOS || !isPlatformTV();
}

}  // namespace NativeComm
