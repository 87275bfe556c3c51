#pragma once

#include "GCore/core/FBScore.h"
#include "GCore/core/Types.h"
#include "NativeComm/BaseCore.h"

namespace kvlib {

// Timed missions with their cycles and rewards (FBManager.cpp), and their leaderboards with the players' Facebook names
// and the Facebook login (FBLeaderboards.cpp).
class FBManager {
 public:
  static constexpr const char* PREF_FB_STORAGE = "fbstro";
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
  struct State;
  std::unique_ptr<State> s_;
};

}  // namespace kvlib
