/*
 * Carries the Facebook calls over the component's single Facebook request number and spreads the
 * replies by sub-command. addFBLoginCB comes first: its first call starts the login channel, and
 * the login reply fills lastFBLoginData_. That stored login then decides what the other methods
 * do, since requests, achievements, logout and the profile getters all consult it through
 * isFBLoggedIn. Requests with a result use the same filed callbacks as the rest of the component,
 * while login and incoming requests go to long-lived listeners.
 */
#include <stdexcept>

#include "NativeComm/components/Data.h"
#include "NativeComm/components/Misc.h"
#include "base/Log.h"

// Facebook: a channel of its own within this component.
namespace NativeComm::components {

using misc::FBLoginData;
using misc::FBRequestData;

// The sub-command takes the first integer slot and the argument the second. In a reply the second
// slot reports success instead.
void Misc::sendFB(int subCommand, int argument, int reqId, const Json& data) {
  send(MISC_FB_COMMAND, reqId, subCommand, argument, data);
}

void Misc::addFBLoginCB(Action<FBLoginData> cb, Action<> askFBLoginCB, Action<std::vector<FBRequestData>> fbReqDataCB,
                        Action<std::string> fbReqCompletedCB) {
  // Empty parameters are skipped, so a caller can add one listener without disturbing the others.
  if (askFBLoginCB) {
    askFBLoginCB_ = std::move(askFBLoginCB);
    // The flag is cleared before the listener runs, so the event is handed over once even if the
    // listener calls back into this method. The two held values below follow the same pattern.
    if (std::exchange(tmpAskLogin_, false)) notify(askFBLoginCB_);
  }
  if (fbReqDataCB) {
    fbReqDataCB_ = std::move(fbReqDataCB);
    if (const auto held = std::exchange(tmpReqData_, {})) notify(fbReqDataCB_, *held);
  }
  if (fbReqCompletedCB) {
    fbReqCompletedCB_ = std::move(fbReqCompletedCB);
    if (const auto held = std::exchange(tmpReqCompleted_, {})) notify(fbReqCompletedCB_, *held);
  }
  if (cb) {
    // Copied rather than moved, because cb is still called on the next line. A late listener thus
    // learns the last known login at once, a failed one included.
    fbLoginCB_.push_back(cb);
    if (lastFBLoginData_) cb(*lastFBLoginData_);
  }
  // Sent by the first call only, and last, so that the listeners are in place before a reply can
  // arrive.
  if (!std::exchange(fbLoginInited_, true)) sendFB(FB_INIT_LOGIN, 0, 0, nullptr);
}

void Misc::internalReportFBRequestsCompleted(const std::string& text) {
  if (fbReqCompletedCB_) {
    notify(fbReqCompletedCB_, text);
  } else {
    // Only the newest text is kept while there is no listener.
    tmpReqCompleted_ = text;
  }
}

bool Misc::isFBLoggedIn(bool checkFriendsPerm, bool checkPublishPerm) const {
  return lastFBLoginData_ && lastFBLoginData_->isLoginOK() &&
         (!checkFriendsPerm || lastFBLoginData_->hasFriendsPerm()) &&
         (!checkPublishPerm || lastFBLoginData_->hasPublishPerm());
}

gamelib::User Misc::getFBUserProfile() const {
  // Must stay ahead of the dereference below: before the first login reply there is no stored
  // data.
  if (!isFBLoggedIn(false, false)) return nullptr;
  const FBLoginData& login = *lastFBLoginData_;
  return std::make_shared<gamelib::UserInfo>(*login.userId, login.userName, login.userPhoto, login.userPhotoCacheKey);
}

Text Misc::getFBAppId() const { return isFBLoggedIn(false, false) ? lastFBLoginData_->appId : Text(); }
Text Misc::getFBToken() const { return isFBLoggedIn(false, false) ? lastFBLoginData_->token : Text(); }

void Misc::fbLogin(bool needsFriendsPerm, bool needsPublishPerm) {
  if (needsFriendsPerm && needsPublishPerm) {
    throw std::runtime_error("Can't login with both needsFriendsPerm and needsPublishPerm");
  }
  Json data = Json::object();
  if (needsFriendsPerm) data.set("f", 1);
  if (needsPublishPerm) data.set("p", 1);
  // The argument selects the direction: 1 logs in, 2 logs out. A reply under FB_LOGIN itself is
  // ignored; the stored login changes only with FB_INIT_LOGIN.
  sendFB(FB_LOGIN, 1, 0, data);
}

void Misc::fbLogout() {
  // The stored login is left alone here, so isFBLoggedIn keeps its answer until the next
  // FB_INIT_LOGIN reply.
  if (isFBLoggedIn(false, false)) sendFB(FB_LOGIN, 2, 0, nullptr);
}

void Misc::fbRequest(const Text& title, FB_REQ_TYPE type, const Text& message, const Text& objectId,
                     FB_REQ_FILTER filter, const List<std::string>& recipients, const Text& data,
                     std::function<void(Text, List<std::string>, Text)> cb) {
  // Nothing is sent or filed in this case; the caller gets the error directly.
  if (!isFBLoggedIn(true, false)) {
    cb({}, {}, "Facebook requests are not available");
    return;
  }
  Json request = Json::object();
  setIfGiven(request, "t", title);
  setIfGiven(request, "m", message);
  setIfGiven(request, "o", objectId);
  setIfGiven(request, "d", data);
  // An empty list is sent as such, while none leaves the key out.
  if (recipients) request.set("l", toList(*recipients));
  // The enum values themselves are sent, so SEND becomes 2 under "y". They must keep their
  // numbers.
  if (type != FB_REQ_TYPE::NONE) request.set("y", static_cast<int>(type));
  if (filter != FB_REQ_FILTER::NONE) request.set("f", static_cast<int>(filter));
  sendFB(FB_REQUEST, 0, addCallbacks(std::move(cb)), request);
}

void Misc::fbShare(const Text& url, const Text& actionType, const Text& openGraphObjectKey,
                   const Text& openGraphObjectId, Action<bool> cb) {
  Json data;
  if (url) {
    data = Json::object({{"u", *url}});
  } else if (actionType && openGraphObjectKey && openGraphObjectId) {
    data = Json::object({{"a", *actionType}, {"k", *openGraphObjectKey}, {"o", *openGraphObjectId}});
  } else {
    // Thrown before the callback is filed, so none stays behind waiting for a reply.
    throw std::runtime_error("url or (actionType && openGraphObjectKey && openGraphObjectId) must be supplied");
  }
  sendFB(FB_SHARE, 0, addCallbacks(std::move(cb)), data);
}

void Misc::fbDeleteRequests(const std::vector<std::string>& requestIds) {
  sendFB(FB_REQUEST_DELETE, 0, 0, Json::object({{"l", toList(requestIds)}}));
}

void Misc::fbReportAchievement(const Text& achievementId) {
  if (achievementId && isFBLoggedIn(false, true)) {
    sendFB(FB_REPORT_ACHIEVEMENT, 0, 0, Json::object({{"a", *achievementId}}));
  }
}

void Misc::fbSetScore(int score) { throw std::runtime_error("Deprecated by Facebook"); }

void Misc::fbGetUserData(const std::vector<std::string>& ids, Action<std::optional<FBUsers>> cb) {
  sendFB(FB_GET_USER_DATA, 0, addCallbacks(std::move(cb)), Json::object({{"l", toList(ids)}}));
}

void Misc::fbGetFriends(Action<List<std::string>> cb) {
  sendFB(FB_GET_FRIENDS, 0, addCallbacks(std::move(cb)), nullptr);
}

void Misc::handleFBCommand(int subCommand, int reqId, bool ok, const Json& data) {
  switch (subCommand) {
    case FB_REQUEST: {
      const auto cb = getCallback<void(Text, List<std::string>, Text)>(reqId, 0);
      if (!ok) return cb({}, {}, findText(data, "e"));
      // Without "l" the recipients are none, which tells "not reported" apart from an empty list.
      return cb(getText(data, "r"), data.has("l") ? List<std::string>(getTexts(data, "l")) : std::nullopt, {});
    }
    case FB_INIT_LOGIN: {
      // Stored before the listeners run, so that isFBLoggedIn and the profile getters already show
      // the new state when a listener calls them.
      lastFBLoginData_ = FBLoginData(ok, data);
      const FBLoginData login = *lastFBLoginData_;  // a listener may log out or add another one
      // Iterating over a copy matters because addFBLoginCB may grow the vector and invalidate its
      // iterators. A listener added during this round gets the login from addFBLoginCB itself and
      // isn't called twice.
      const auto listeners = fbLoginCB_;
      for (const auto& listener : listeners) {
        base::guarded("Facebook login", [&] { listener(login); });  // the others must hear of it too
      }
      return;
    }
    case FB_SHARE:
      return getCallback<void(bool)>(reqId, 0)(ok);
    case FB_LOGIN_ASK:
      if (askFBLoginCB_) return notify(askFBLoginCB_);
      tmpAskLogin_ = true;
      return;
    case FB_REQUEST_DATA: {
      auto requests = getRecords<FBRequestData>(data, "l");
      if (fbReqDataCB_) return notify(fbReqDataCB_, std::move(requests));
      // Without a listener the batch waits for addFBLoginCB, and a second batch replaces the
      // first.
      tmpReqData_ = std::move(requests);
      return;
    }
    case FB_REQUESTS_COMPLETED:
      return internalReportFBRequestsCompleted(getText(data, "r"));
    case FB_GET_USER_DATA: {
      const auto cb = getCallback<void(std::optional<FBUsers>)>(reqId, 0);
      if (!ok) return cb({});
      FBUsers users;
      // The reply is an object whose keys are the user ids, so each key serves both as map key and
      // as the record's id.
      for (const Json::Entry& entry : data.entries()) {
        users[entry.key] = {entry.key, getText(entry.value, "n"), findText(entry.value, "p"),
                            findText(entry.value, "pc")};
      }
      return cb(std::move(users));
    }
    case FB_GET_FRIENDS:
      // Failure gives none; a player without friends gives an empty list.
      return getCallback<void(List<std::string>)>(reqId, 0)(ok ? List<std::string>(getTexts(data, "l")) : std::nullopt);
    default:
      return;
  }
}

}  // namespace NativeComm::components
