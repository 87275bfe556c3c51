/*
 * Sends the requests for sign-in, scores, achievements, friends and saved games, and sorts the
 * incoming replies. Answers take one of two ways: most find a callback parked under their request
 * id, while sign-in, saved games and achievement pictures go to listeners kept as members, because
 * they may arrive more than once or unasked. Requests of the second kind, and those that want no
 * answer, go out with id 0. Replies without a case here are passed to handleMatchReply.
 */
#include "NativeComm/components/GameLib.h"

#include <stdexcept>

#include "NativeComm/components/Data.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "base/Log.h"
#include "base/Tasks.h"

namespace NativeComm::components {

using gamelib::Achievement;
using gamelib::StorageData;
using gamelib::UserInfo;

namespace {

// The record is built only on success, so the data of a failed reply isn't parsed.
std::optional<gamelib::Score> scoreOf(bool ok, const Json& data) {
  return ok ? std::optional<gamelib::Score>(gamelib::Score(data)) : std::nullopt;
}

}  // namespace

void GameLib::initLogin(LoginStatusCB loginStatus, int photoSize, int loginTimeoutInSecs) {
  // Stored before the request goes out, so that the listener is in place when the first login
  // reply comes.
  loginStatus_ = std::move(loginStatus);
  send(INIT_LOGIN, 0, photoSize, loginTimeoutInSecs, nullptr);
}

void GameLib::authenticateUser() { send(AUTH_USER, 0); }
void GameLib::logoutUser() { send(LOGOUT_USER, 0); }
void GameLib::isAvailable(Action<bool> cb) { send(IS_AVAILABLE, addCallbacks(std::move(cb))); }
void GameLib::showUserProfile(const std::string& id) { send(SHOW_USER_PROFILE, 0, Json::object({{"u", id}})); }

void GameLib::getServerAuth(bool forceGameCenterNewId, Action<List<std::string>> cb) {
  // The bool travels as a number, 1 for true and 0 for false.
  send(GET_SERVER_AUTH, addCallbacks(std::move(cb)), forceGameCenterNewId, 0, nullptr);
}

void GameLib::setScore(const std::string& leaderboardId, int64_t score, bool isLegacy) {
  Json data = Json::object({{"l", leaderboardId}, {"s", score}});
  // The legacy way is marked by the key being there, with an empty text as its value; otherwise
  // the key is left out.
  if (isLegacy) data.set("e", "");
  send(SET_SCORE, 0, data);
}

void GameLib::getScoreForLocalPlayer(const std::string& leaderboardId, bool friends,
                                     Action<std::optional<Score>, bool> onScore) {
  send(GET_SCORE, addCallbacks(std::move(onScore)), friends, 0, Json::object({{"l", leaderboardId}}));
}

void GameLib::getFriendsBestScore(const std::string& leaderboardId, Action<std::optional<Score>, bool> cb) {
  send(GET_FRIENDS_BEST_SCORE, addCallbacks(std::move(cb)), Json::object({{"l", leaderboardId}}));
}

void GameLib::getScores(const std::string& leaderboardId, bool friends, int skip, int limit,
                        std::function<void(bool, bool, List<Score>)> cb) {
  // Both number arguments are taken by skip and limit, so the friends flag goes into the data as
  // "f" or an empty text, unlike in getScoreForLocalPlayer.
  send(GET_SCORES, addCallbacks(std::move(cb)), skip, limit,
       Json::object({{"l", leaderboardId}, {"f", friends ? "f" : ""}}));
}

void GameLib::showScores(const std::string& leaderboardId) {
  send(SHOW_SCORES, 0, Json::object({{"l", leaderboardId}}));
}

void GameLib::loadAchievements(Action<List<AchievementPtr>> cb, bool loadImages, int imgIndex) {
  // Encoded as 1 for with pictures and 2 for without, not as 1 and 0.
  send(LOAD_ACHIEVEMENTS, addCallbacks(std::move(cb)), loadImages ? 1 : 2, imgIndex, nullptr);
}

void GameLib::getAchievements(Action<List<AchievementPtr>> achievements,
                              std::function<void(std::string, Text)> achievementsImagesCB) {
  achievementsImagesCB_ = std::move(achievementsImagesCB);
  // The raised index goes out with the request and comes back as arg1 with each picture. After a
  // second call the index is 2, so late pictures of the first, marked 1, are dropped in
  // onAchievementImage.
  loadAchievements(std::move(achievements), true, ++achievementsImagesIndex_);
}

void GameLib::cancelGetAchievementsImages() {
  // Raising the index here as well makes pictures already on their way stale at once, without
  // waiting for the other side to stop.
  send(CANCEL_ACHIEVEMENTS_IMAGES, 0, ++achievementsImagesIndex_, 0, nullptr);
}

void GameLib::reportAchievement(const std::string& aId, int percent, bool useLegacyAPI, Action<bool> cb) {
  send(REPORT_ACHIEVEMENT, addCallbacks(std::move(cb)), useLegacyAPI, 0, Json::object({{"a", aId}, {"p", percent}}));
}

void GameLib::showAchievements(Action<bool> cb) { send(SHOW_ACHIEVEMENTS, addCallbacks(std::move(cb))); }

void GameLib::loadFriends(Action<std::vector<std::string>> onSuccess, Action<> onError) {
  // The order of the callbacks matters: handleCommand takes index 0 on success and index 1 on
  // failure.
  send(LOAD_FRIENDS, addCallbacks(std::move(onSuccess), std::move(onError)));
}

void GameLib::friendsRequest(const std::vector<std::string>& ids, Action<> onFinished) {
  send(FRIENDS_REQUEST, addCallbacks(std::move(onFinished)), Json::object({{"f", toList(ids)}}));
}

void GameLib::getPlayerInfo(const std::vector<std::string>& playerIds, int photoSize,
                            Action<std::vector<User>> onSuccess, TBErrorCB onError) {
  send(GET_PLAYER_INFO, addCallbacks(std::move(onSuccess), std::move(onError)), photoSize, 0,
       Json::object({{"i", toList(playerIds)}}));
}

void GameLib::sendEvent(const std::string& name, const Json& dimensions, const Json& measurements, int inc) {
  send(SEND_EVENT, 0, inc, 0, Json::object({{"n", name}, {"d", dimensions}, {"m", measurements}}));
}

void GameLib::setPresence(bool activeInTitle, const std::string& pId, const std::vector<std::string>& tokens) {
  send(SET_PRESENCE, 0, activeInTitle, 0, Json::object({{"p", pId}, {"t", toList(tokens)}}));
}

void GameLib::setSavedGameCB(const std::string& name, Action<StorageData> cb,
                             std::function<void(std::vector<std::string>, Text)> conflictCB) {
  // Replaces both listeners of this name together; other names keep theirs.
  savedGames_[name] = {std::move(cb), std::move(conflictCB)};
}

void GameLib::isCloudStorageAvailable(Action<bool> cb) { send(IS_STORAGE_AVAILABLE, addCallbacks(std::move(cb))); }

void GameLib::loadStorageData(const std::string& name, const std::string& userId, bool useLegacyAPI, bool forceReload) {
  // Sent with id 0, since the answer is matched by the name in its data. Set the listeners with
  // setSavedGameCB first, or onStorageData drops the answer.
  send(GET_STORAGE_DATA, 0, useLegacyAPI, forceReload, Json::object({{"n", name}, {"i", userId}}));
}

void GameLib::setStorageData(const std::string& name, const std::string& sData, bool resolve, int dataIndex,
                             const std::string& userId, bool useLegacyAPI, Action<bool> cb) {
  Json data = Json::object({{"n", name}, {"s", sData}, {"u", userId}});
  // As with scores, the key is present only for the legacy way.
  if (useLegacyAPI) data.set("l", 1);
  send(SET_STORAGE_DATA, addCallbacks(std::move(cb)), resolve, dataIndex, data);
}

void GameLib::handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) {
  // Holds for replies whose arg1 is a status. Pictures carry their index there instead, and
  // onLogin gets the raw number because it passes it on.
  const bool ok = arg1 == OK;
  switch (command) {
    case R_LOGIN:
      return onLogin(arg1, arg2 == 1, data);
    case R_GET_PLAYER_INFO:
      // getCallback removes the whole entry, so taking the error callback also discards the one
      // for success. A reply may therefore call it just once.
      if (!ok) return getCallback<void(GameLib&, TBErr)>(reqId, 1)(*this, TBErr::OTHER);
      return getCallback<void(std::vector<User>)>(reqId, 0)(getSharedRecords<const UserInfo>(data, "u"));
    case R_LOAD_FRIENDS:
      if (!ok) return getCallback<void()>(reqId, 1)();
      // A null "f" in a successful reply counts as no friends instead of failing in getTexts.
      return getCallback<void(std::vector<std::string>)>(
          reqId, 0)(data.get("f").isNull() ? std::vector<std::string>() : getTexts(data, "f"));
    case R_FRIENDS_REQUEST:
      return getCallback<void()>(reqId, 0)();
    case R_GET_SCORE:
      // Success with null data means that there is no score: the callback gets none and true,
      // whereas a failure gives none and false.
      return getCallback<void(std::optional<Score>, bool)>(reqId, 0)(scoreOf(ok && !data.isNull(), data), ok);
    case R_GET_FRIENDS_BEST_SCORE:
      return getCallback<void(std::optional<Score>, bool)>(reqId, 0)(scoreOf(ok, data), ok);
    case R_LOAD_ACHIEVEMENTS:
      return getCallback<void(List<AchievementPtr>)>(
          reqId, 0)(ok ? List<AchievementPtr>(getSharedRecords<Achievement>(data, "l")) : std::nullopt);
    case R_REPORT_ACHIEVEMENT:
    case R_IS_AVAILABLE:
    case R_SET_STORAGE_DATA:
    case R_IS_STORAGE_AVAILABLE:
    case R_SHOW_ACHIEVEMENTS:
      return getCallback<void(bool)>(reqId, 0)(ok);
    case R_GET_SCORES:
      // arg2 of 1 tells that more scores follow after this page.
      return getCallback<void(bool, bool, List<Score>)>(reqId, 0)(
          ok, arg2 == 1, ok ? List<Score>(getRecords<Score>(data, "l")) : std::nullopt);
    case R_GET_STORAGE_DATA:
      return onStorageData(ok, arg2, data);
    case R_RESOLVE_STORAGE_CONFLICT:
      return onStorageConflict(data);
    case R_GET_ACHIEVEMENTS_IMAGES:
      return onAchievementImage(arg1, data);
    case R_GET_SERVER_AUTH:
      return getCallback<void(List<std::string>)>(reqId, 0)(ok ? List<std::string>(getTexts(data, "d")) : std::nullopt);
    default:
      handleMatchReply(command, reqId, arg1, data);
  }
}

void GameLib::onLogin(int status, bool forcedSign, const Json& data) {
  // Keeps the former user alive for the comparison and for the listener, as the member is
  // overwritten below.
  const User oldUser = currentUser_;
  // The presence of the key counts, not its value.
  const bool userInitiated = data.has("z");
  User newUser;
  if (status == OK) newUser = std::make_shared<UserInfo>(data);
  // Set before the listener runs, so getUserInfo called from inside it gives the new user. A
  // status other than OK leaves nobody signed in.
  currentUser_ = newUser;
  // The same player again refreshes the record without telling the listener. With no user before
  // or after, it is told, so two failed logins in a row give two calls.
  if (newUser && oldUser && newUser->id == oldUser->id) return;
  notify(loginStatus_, status, forcedSign, oldUser, userInitiated);
}

void GameLib::onStorageData(bool ok, int index, const Json& data) {
  const auto found = savedGames_.find(getText(data, "n"));
  if (found == savedGames_.end() || !found->second.onData) return;
  // A failed load is reported too, with ok as false in the record, and the texts may be none.
  notify(found->second.onData, StorageData{findText(data, "s"), ok, findText(data, "i"), index});
}

void GameLib::onStorageConflict(const Json& data) {
  const auto found = savedGames_.find(getText(data, "n"));
  if (found == savedGames_.end() || !found->second.onConflict) return;
  // Hands over the competing copies; the game settles the conflict by calling setStorageData with
  // resolve set.
  notify(found->second.onConflict, getTexts(data, "l"), findText(data, "i"));
}

void GameLib::onAchievementImage(int index, const Json& data) {
  // Drops pictures that belong to an earlier call or were cancelled.
  if (index != achievementsImagesIndex_ || !achievementsImagesCB_) return;
  const std::string id = getText(data, "i");
  const Json image = data.get("d");
  // No text means no picture for this achievement; the listener still hears its id, with none as
  // the image.
  if (!image.isString()) {
    notify(achievementsImagesCB_, id, std::nullopt);
    return;
  }
  // Decoding is left to a task. It captures copies and not this, so it depends neither on the
  // component's lifetime nor on a listener set later.
  base::Tasks::run([id, image, cb = achievementsImagesCB_] {
    Text bytes;
    // Assigned only once decoding has succeeded, so bytes stays none otherwise.
    base::guarded("achievement picture", [&] { bytes = fromBase64Text(image.asString()); });
    // The result goes back through CoreNativeBehaviour instead of calling the listener straight
    // from the task.
    CoreNativeBehaviour::run([id, cb, bytes = std::move(bytes)] { cb(id, bytes); });
  });
}

}  // namespace NativeComm::components
