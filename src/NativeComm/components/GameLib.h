#pragma once

#include <cstdint>
#include <map>

#include "NativeComm/components/BaseComp.h"
#include "NativeComm/components/GameLibRecords.h"

namespace NativeComm::components {

// The platform's game services: sign-in, leaderboards, achievements, friends, events, saved games, turn-based matches.
class GameLib : public BaseComp {
 public:
  using User = gamelib::User;
  using Score = gamelib::Score;
  using AchievementPtr = std::shared_ptr<gamelib::Achievement>;
  using TBGameInfo = gamelib::TBGameInfo;
  enum class TBErr { CANCEL = 0, OTHER = 1 };
  using TBErrorCB = std::function<void(GameLib&, TBErr)>;
  using LoginStatusCB = std::function<void(int status, bool forcedSign, User oldUser, bool userInitiated)>;

  static constexpr int LOGIN_NO = 3;  // beside OK and ERROR
  static constexpr int PHOTO_SIZE_NONE = 0;
  static constexpr int PHOTO_SIZE_SMALL = 1;
  static constexpr int PHOTO_SIZE_NORMAL = 2;
  static constexpr int MATCH_CANCEL = 3;
  static constexpr int PLAYER_OUT_WON = 1;
  static constexpr int PLAYER_OUT_LOST = 2;
  static constexpr int PLAYER_OUT_TIE = 3;
  static constexpr const char* SERVER_AUTH_GC_ID_BOTH = "1";
  static constexpr const char* SERVER_AUTH_GC_ID_NEW = "2";
  static constexpr const char* SERVER_AUTH_GC_ID_OLD = "3";

  using BaseComp::BaseComp;
  void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) override;

  // --- sign-in. The status listener stays for the process ---
  void initLogin(LoginStatusCB loginStatus, int photoSize, int loginTimeoutInSecs);
  void authenticateUser();
  void logoutUser();
  const User& getUserInfo() const { return currentUser_; }
  void isAvailable(Action<bool> cb);
  void getServerAuth(bool forceGameCenterNewId, Action<List<std::string>> cb);
  void showUserProfile(const std::string& id);

  // --- leaderboards ---
  void setScore(const std::string& leaderboardId, int64_t score, bool isLegacy);
  void getScoreForLocalPlayer(const std::string& leaderboardId, bool friends,
                              Action<std::optional<Score>, bool> onScore);
  void getFriendsBestScore(const std::string& leaderboardId, Action<std::optional<Score>, bool> cb);
  void getScores(const std::string& leaderboardId, bool friends, int skip, int limit,
                 std::function<void(bool ok, bool hasMore, List<Score> scores)> cb);
  void showScores(const std::string& leaderboardId);

  // --- achievements ---
  void loadAchievements(Action<List<AchievementPtr>> cb, bool loadImages, int imgIndex);
  // The list, then each picture by itself until the next call or the cancel.
  void getAchievements(Action<List<AchievementPtr>> achievements,
                       std::function<void(std::string id, Text image)> achievementsImagesCB);
  void cancelGetAchievementsImages();
  void reportAchievement(const std::string& aId, int percent, bool useLegacyAPI, Action<bool> cb);
  void showAchievements(Action<bool> cb);

  // --- friends, events, presence ---
  void loadFriends(Action<std::vector<std::string>> onSuccess, Action<> onError);
  void friendsRequest(const std::vector<std::string>& ids, Action<> onFinished);
  void getPlayerInfo(const std::vector<std::string>& playerIds, int photoSize, Action<std::vector<User>> onSuccess,
                     TBErrorCB onError);
  void sendEvent(const std::string& name, const Json& dimensions, const Json& measurements, int inc);
  void setPresence(bool activeInTitle, const std::string& pId, const std::vector<std::string>& tokens);

  // --- saved games. One pair of listeners for each name ---
  void setSavedGameCB(const std::string& name, Action<gamelib::StorageData> cb,
                      std::function<void(std::vector<std::string> copies, Text userId)> conflictCB);
  void isCloudStorageAvailable(Action<bool> cb);
  void loadStorageData(const std::string& name, const std::string& userId, bool useLegacyAPI, bool forceReload);
  void setStorageData(const std::string& name, const std::string& sData, bool resolve, int dataIndex,
                      const std::string& userId, bool useLegacyAPI, Action<bool> cb);

  // --- turn-based matches ---
  void createTurnBasedGame(int minPlayers, int maxPlayers, const Text& message, uint32_t group, uint32_t mask,
                           const List<std::string>& ids, std::function<void(GameLib&, TBGameInfo)> onSuccess,
                           TBErrorCB onError);
  void loadTurnBasedGames(std::function<void(GameLib&, std::vector<TBGameInfo>)> onSuccess, TBErrorCB onError);
  void getTBGameData(const std::string& gameId, Action<Text> onSuccess, TBErrorCB onError);
  void tbSendMove(const std::string& gameId, const std::vector<int>& nextParticipants, int64_t timeout,
                  const Text& message, const std::string& moveData, Action<TBGameInfo> onSuccess, Action<> onError);
  void tbEndMatch(const std::string& gameId, const std::string& gameData, const Text& message,
                  const std::vector<int>& playerStates, Action<TBGameInfo> onSuccess, Action<> onError);
  void tbNudge(const std::string& gameId, const std::vector<int>& players, const std::string& message,
               Action<bool> onStatus);
  void tbRespInvite(const std::string& gameId, bool accept, Action<std::optional<TBGameInfo>> onSuccess,
                    Action<> onError);
  void rematch(const std::string& gameId, Action<TBGameInfo> onSuccess, Action<> onError);
  void removeGame(const std::string& gameId, Action<> onSuccess, Action<> onError);
  void quitOutOfTurn(const std::string& gameId, int outcome, Action<> onSuccess, Action<> onError);

 private:
  void onLogin(int status, bool forcedSign, const Json& data);
  void onStorageData(bool ok, int index, const Json& data);
  void onStorageConflict(const Json& data);
  void onAchievementImage(int index, const Json& data);
  bool handleMatchReply(int command, int reqId, int status, const Json& data);

  struct SavedGame {
    Action<gamelib::StorageData> onData;
    std::function<void(std::vector<std::string>, Text)> onConflict;
  };
  LoginStatusCB loginStatus_;
  User currentUser_;
  std::map<std::string, SavedGame> savedGames_;
  std::function<void(std::string, Text)> achievementsImagesCB_;
  int achievementsImagesIndex_ = 0;
};

}  // namespace NativeComm::components
