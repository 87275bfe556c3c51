#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Clock.h"
#include "base/Log.h"

namespace kvlib {

using NativeComm::components::misc::FBLoginData;
using NativeComm::components::misc::FBUserData;

// --- leaderboards ---

void FBManager::loadScores(MissionType mType, int cycle, bool friendsOnly, ScoresCallback cb) {
  const auto ask = [this, mType, cycle, cb](const Json& friends) {
    tallyforge_.loadScores(mType, cycle, friends, [this, mType, cb](const Json& answer, const std::string& playerId) {
      prepareScores(mType, answer, playerId, cb);
    });
  };
  if (!friendsOnly) return ask(nullptr);
  fbGetFriends([ask, cb](const std::optional<std::vector<std::string>>& friends) {
    if (!friends) return cb(false, false, nullptr, {});
    Json ids = Json::list();
    for (const std::string& each : *friends) ids.push(each);
    ask(ids);
  });
}

void FBManager::prepareScores(MissionType mType, const Json& answer, const std::string& playerId,
                              const ScoresCallback& cb) {
  std::shared_ptr<FBScore> mine;
  std::vector<std::shared_ptr<FBScore>> all;
  const bool isReadable = answer.isObject() && base::guarded("leaderboard of the game server", [&] {
                            for (const auto& each : answer.get("a").entries()) {
                              all.push_back(std::make_shared<FBScore>(mType, each.value, playerId, getFBId()));
                            }
                            const Json my = answer.get("m");
                            if (!my.isNull()) mine = std::make_shared<FBScore>(mType, my, playerId, getFBId());
                          });
  if (!isReadable) return cb(false, false, nullptr, {});

  std::vector<std::string> unknown;
  if (isFBLoggedIn()) {
    if (mine && mine->fbId) {
      setCachedFBUserData(*mine);  // until Facebook answers anew
      unknown.push_back(*mine->fbId);
    }
    for (const auto& each : all) {
      if (each->fbId && !setCachedFBUserData(*each)) unknown.push_back(*each->fbId);
    }
  }
  Rows rows;
  for (const auto& each : all) rows.push_back(each.get());
  if (mine) rows.push_back(mine.get());
  const bool isClosed = intIn(answer, "c") == 1;
  loadFBUserInfo(unknown, rows, [isClosed, mine, all, cb] {
    try {
      cb(true, isClosed, mine, all);
    } catch (const std::exception& error) {
      base::Log::error(std::string("EX: ") + error.what());
    }
  });
}

void FBManager::loadProgressRange(int from, int to) {
  if (!lastMissionState_) return;
  tallyforge_.loadRangeScores(lastMissionState_->missionType, lastMissionState_->cycle, from, to, getFBId(),
                              missionFriends_, [this](const std::optional<std::vector<FBScore>>& scores) {
                                if (!scores || scores->empty()) return;
                                const auto list = std::make_shared<std::vector<FBScore>>(*scores);
                                std::vector<std::string> unknown;
                                Rows rows;
                                for (FBScore& each : *list) {
                                  rows.push_back(&each);
                                  if (getFBId() && each.fbId && !setCachedFBUserData(each))
                                    unknown.push_back(*each.fbId);
                                }
                                loadFBUserInfo(unknown, rows, [this, list] {
                                  if (onRangedScoresCB_) onRangedScoresCB_(*list);
                                });
                              });
}

void FBManager::loadFBUserInfo(const std::vector<std::string>& ids, const Rows& rows, Action<> cb) {
  if (ids.empty()) return cb();
  std::vector<std::string> once;
  for (const std::string& id : ids) {
    if (std::find(once.begin(), once.end(), id) == once.end()) once.push_back(id);
  }
  core_.getMisc().fbGetUserData(
      once, [this, rows, cb = std::move(cb)](const std::optional<NativeComm::components::Misc::FBUsers>& users) {
        if (users) {
          for (const auto& [id, user] : *users) addFBUserDataToCache(user);
          for (FBScore* row : rows) {
            const FBUserData* user = row->fbId ? users->find(*row->fbId) : nullptr;
            if (user) row->setFBData(*user);
          }
        }
        cb();
      });
}

bool FBManager::setCachedFBUserData(FBScore& score) {
  if (base::Clock::unixSeconds() - userDataCacheTime_ > FB_USER_CACHE_LEN) userDataCache_.clear();
  const auto found = score.fbId ? userDataCache_.find(*score.fbId) : userDataCache_.end();
  if (found == userDataCache_.end()) return false;
  score.setFBData(found->second);
  return true;
}

void FBManager::addFBUserDataToCache(const FBUserData& data) {
  if (userDataCache_.empty()) userDataCacheTime_ = base::Clock::unixSeconds();
  userDataCache_[data.id] = data;
}

// --- Facebook login ---

void FBManager::fbGetFriends(Action<std::optional<std::vector<std::string>>> cb) { core_.fbGetFriends(std::move(cb)); }
int FBManager::getFriendsCount() { return lastFriendsCount_; }
bool FBManager::isFBLoggedIn() { return onFBLoggedM_(true, false); }
NativeComm::BaseCore::User FBManager::getFBLoginData() { return core_.getFBUserProfile(); }

Text FBManager::getFBId() {
  const auto user = isFBLoggedIn() ? getFBLoginData() : nullptr;
  return user ? Text(user->id) : Text();
}

void FBManager::fbLogin(const Text& friendsPermError, Action<bool, Text, Text, bool> cb) {
  friendsPermError_ = friendsPermError;
  fbLoginCB_ = std::move(cb);
  askedLogin_ = true;
  onFBLoginM_(true, false);
}

void FBManager::onFBLogin(const FBLoginData& fbLoginData) {
  userDataCache_.clear();
  bool isLoggedIn = false;
  Text error = friendsPermError_;
  int report = 1;  // without the friends permission
  if (!fbLoginData.userId || isFBLoggedIn()) {
    error = fbLoginData.error;
    isLoggedIn = fbLoginData.userId.has_value();
    report = isLoggedIn ? 2 : 0;
  }
  if (std::exchange(askedLogin_, false)) {
    tallyforge_.addEvent(ProgressEventType::FBLogin, report, 0, {}, fbLoginData.userId);
  }
  checkFBSentId([this, isLoggedIn, error, userId = fbLoginData.userId] {
    if (fbLoginCB_) fbLoginCB_(isLoggedIn, error, userId, false);
  });
}

void FBManager::checkFBSentId(Action<> cb) {
  const Text id = getFBId();
  if (!id || (id == getSavedFBId() && isFBIdSavedToServer())) return cb();
  setFBIdSavedToServer(false);
  tallyforge_.saveFacebookId(*id, [this, id = *id, cb = std::move(cb)](bool isOK) {
    if (isOK) {
      setFBIdSavedToServer(true);
      getData().set(PREF_FB_ID, id);
    }
    getStorage().commit();
    cb();
  });
}

Text FBManager::getSavedFBId() { return textIn(getData(), PREF_FB_ID); }
bool FBManager::isFBIdSavedToServer() { return getData().has(PREF_FB_ID_IS_SAVED); }

void FBManager::setFBIdSavedToServer(bool isSaved) {
  if (isSaved) {
    getData().set(PREF_FB_ID_IS_SAVED, true);
  } else {
    getData().remove(PREF_FB_ID_IS_SAVED);
  }
}

bool FBManager::hasLoginReward() { return getData().has(PREF_HAS_LOGIN_REWARD); }

}  // namespace kvlib
