#pragma once

#include <map>

#include "GCore/core/EndCycleRewards.h"
#include "GCore/core/FBScore.h"
#include "GCore/core/Types.h"
#include "NativeComm/BaseCore.h"

namespace kvlib {

// Timed missions with their cycles and rewards (FBManager.cpp), and their leaderboards with the players' Facebook names
// and the Facebook login (FBLeaderboards.cpp).
class FBManager {
 public:
  static constexpr const char *PREF_FB_STORAGE = "fbstro", *PREF_CIKLI = "c", *PREF_CYCLE_SEEN = "pcs_",
                              *PREF_HAS_LOGIN_REWARD = "hlr", *PREF_HAS_INVITE_REWARD = "hir", *PREF_FB_ID = "fid",
                              *PREF_FB_ID_IS_SAVED = "fis", *PREF_PLAYER_NAME = "pna";
  // Of a cycle's record.
  static constexpr const char *PREF_C_COMPLETED = "c", *PREF_C_TIME = "t", *PREF_C_CYCLE = "s", *PREF_C_TYPE = "y",
                              *PREF_C_PLAYS = "p", *PREF_C_MEDALS = "m", *PREF_C_MEDALS_LOW = "l",
                              *PREF_C_PLAYED_ALONE = "a";  // before he came to a server that others share
  static constexpr int CYCLE_KEEP_DATA = 1296000;
  static constexpr int CYCLE_MIN_CHECK_TIME_SECONDS = 480;
  static constexpr int FB_USER_CACHE_LEN = 3600;

  FBManager(GCore& core, Tallyforge& tallyforge, Action<bool, bool> onFBLoginM, Func<bool, bool, bool> onFBLoggedM);
  ~FBManager();

  void loadState(MissionType mType, Action<std::shared_ptr<MissionState>, bool, PurchaseCurrency, int> cb);
  void startMission(MissionType mType, Action<std::shared_ptr<MissionState>, std::shared_ptr<QuickPurchase>> cb,
                    Action<std::vector<FBScore>> rangedScoresCB);
  std::shared_ptr<MissionState> getLastMissionState();
  bool wasLastMTypeSeen(MissionType mType);
  bool hasNewEnemyTerritoryCycle();
  bool hasNewDefenseCycle();
  bool wasCycleSeen(MissionType mType, int cycle);
  void setCycleSeen(MissionType mType, int cycle);
  void saveMedalsForPosition(MissionType mType, int cycle, int medals, int minMedals);
  int getMedalsForOldestNonCompletedCycle(MissionType mType, int& endTime, int& minMedals);
  bool hasMedalsData();
  void setRewardsCallback(Action<std::shared_ptr<EndCycleRewards>> cb);
  void tryLoadRewards();
  void loadEndCycleRewards(Action<std::shared_ptr<EndCycleRewards>> cb);
  void merge(const Json& newData);
  void onServerChanged(bool wasAlone);

  NativeComm::storage2::CloudLogStorage2& getStorage();
  Json getData();
  Json getCycles();
  Json getCycle(MissionType mType, int cycle);  // null when absent
  std::string getCycleName(MissionType mType, int cycle);
  std::string getCycleName(MissionState& mState);
  std::string getCycleSeenKey(MissionType mType);
  void initializeCycle(MissionState& mState);

  using ScoresCallback = Action<bool, bool, std::shared_ptr<FBScore>, std::vector<std::shared_ptr<FBScore>>>;
  void loadScores(MissionType mType, int cycle, bool friendsOnly, ScoresCallback cb);  // ok, cycle closed, mine, all
  void loadProgressRange(int from, int to);
  void fbGetFriends(Action<std::optional<std::vector<std::string>>> cb);
  int getFriendsCount();
  bool isFBLoggedIn();
  NativeComm::BaseCore::User getFBLoginData();
  Text getFBId();
  void fbLogin(const Text& friendsPermError, Action<bool, Text, Text, bool> cb);
  void onFBLogin(const NativeComm::components::misc::FBLoginData& fbLoginData);
  void onFBReqLogin() {}
  void checkFBSentId(Action<> cb);
  Text getSavedFBId();
  bool isFBIdSavedToServer();
  void setFBIdSavedToServer(bool isSaved);
  int getLoginRewardInCrystals() const { return 300; }
  int getInviteRewardInCrystals() const { return 1000; }
  bool hasLoginReward();
  bool setCachedFBUserData(FBScore& score);
  void addFBUserDataToCache(const NativeComm::components::misc::FBUserData& data);

 private:
  // --- missions ---
  void onMissionStarted(const std::shared_ptr<MissionState>& state);
  bool hasNewCycle(MissionType mType);
  Json findOldestNonCompletedCycleForMType(MissionType mType);  // null when there is none
  void checkSocialServicesPlayerData();
  EndCycleRewards::Rewards collectRewards(const std::vector<std::string>& cycleNames, const Json& answer);
  void mergeCicli(Json local, const Json& other);

  // --- leaderboards ---
  using Rows = std::vector<FBScore*>;
  void prepareScores(MissionType mType, const Json& answer, const std::string& playerId, const ScoresCallback& cb);
  // Gives Facebook's names and pictures to the rows of these players, then goes on in any case.
  void loadFBUserInfo(const std::vector<std::string>& ids, const Rows& rows, Action<> cb);

  GCore& core_;
  Tallyforge& tallyforge_;
  Action<bool, bool> onFBLoginM_;       // needs friends, needs publishing
  Func<bool, bool, bool> onFBLoggedM_;  // the same permissions

  std::shared_ptr<MissionState> lastMissionState_;  // of the last started mission
  std::map<MissionType, bool> lastMTypeSeen_;       // whether its cycle had been seen before that start
  Json missionFriends_;                             // ids, or null
  int lastFriendsCount_ = -1;                       // last reported to the server
  bool isInRewardReq_ = false;
  Action<std::shared_ptr<EndCycleRewards>> rewardCallback_;
  std::shared_ptr<EndCycleRewards> oldRewards_;    // found before there was a callback
  std::shared_ptr<EndCycleRewards> lastConsumer_;  // the only one that stays valid

  Action<std::vector<FBScore>> onRangedScoresCB_;
  Action<bool, Text, Text, bool> fbLoginCB_;
  Text friendsPermError_;
  bool askedLogin_ = false;
  std::map<std::string, NativeComm::components::misc::FBUserData> userDataCache_;
  double userDataCacheTime_ = 0;  // when its first entry came
};

}  // namespace kvlib
