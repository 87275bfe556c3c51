/*
 * Declares the requests to the platform's game services and the numbers used for them in both
 * directions. Calls with a callback get their answer once, through the request id; the listeners
 * for sign-in, saved games and achievement pictures stay set and are served whenever a matching
 * message comes. handleCommand receives all replies of this component and leaves those about
 * matches to handleMatchReply, which is implemented in GameLibMatches.cpp. The signed-in user is
 * the state that login replies change.
 */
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
  // CANCEL is reported only by createTurnBasedGame; the other calls with a TBErrorCB report OTHER.
  enum class TBErr { CANCEL = 0, OTHER = 1 };
  using TBErrorCB = std::function<void(GameLib&, TBErr)>;
  using LoginStatusCB = std::function<void(int status, bool forcedSign, User oldUser, bool userInitiated)>;

  static constexpr int LOGIN_NO = 3;  // beside OK and ERROR
  static constexpr int PHOTO_SIZE_NONE = 0;
  static constexpr int PHOTO_SIZE_SMALL = 1;
  static constexpr int PHOTO_SIZE_NORMAL = 2;
  // A third status beside OK and ERROR in the reply to CREATE_TB_GAME, where it becomes
  // TBErr::CANCEL.
  static constexpr int MATCH_CANCEL = 3;
  static constexpr int PLAYER_OUT_WON = 1;
  static constexpr int PLAYER_OUT_LOST = 2;
  static constexpr int PLAYER_OUT_TIE = 3;
  static constexpr const char* SERVER_AUTH_GC_ID_BOTH = "1";
  static constexpr const char* SERVER_AUTH_GC_ID_NEW = "2";
  static constexpr const char* SERVER_AUTH_GC_ID_OLD = "3";

  // Sent as the command of an outgoing message. The values are part of the protocol, so don't
  // renumber them.
  enum Request {
    INIT_LOGIN = 1,
    AUTH_USER = 2,
    CREATE_TB_GAME = 3,
    LOAD_GAMES = 4,
    GET_PLAYER_INFO = 5,
    GET_TB_GAME_DATA = 6,
    TB_SEND_MOVE = 7,
    TB_END_MATCH = 8,
    TB_NUDGE = 9,
    TB_RESP_INVITE = 10,
    TB_REMATCH = 11,
    TB_REMOVE_GAME = 12,
    TB_QUIT_OUT = 13,
    LOAD_FRIENDS = 14,
    FRIENDS_REQUEST = 15,
    SET_SCORE = 16,
    GET_SCORE = 17,
    SHOW_SCORES = 18,
    LOAD_ACHIEVEMENTS = 19,
    REPORT_ACHIEVEMENT = 20,
    GET_FRIENDS_BEST_SCORE = 21,
    SHOW_ACHIEVEMENTS = 22,
    LOGOUT_USER = 23,
    IS_AVAILABLE = 24,
    GET_SCORES = 25,
    GET_STORAGE_DATA = 26,
    SET_STORAGE_DATA = 27,
    SHOW_USER_PROFILE = 28,
    IS_STORAGE_AVAILABLE = 29,
    SEND_EVENT = 30,
    SET_PRESENCE = 31,
    CANCEL_ACHIEVEMENTS_IMAGES = 32,
    GET_SERVER_AUTH = 33,
  };
  // Counted separately from Request: GET_SCORE goes out as 17 and its answer comes back as 19,
  // while 17 coming in is R_LOAD_FRIENDS.
  enum Reply {
    R_LOGIN = 1,
    R_CREATE_TB_GAME = 2,
    R_LOAD_GAMES = 3,
    R_GET_PLAYER_INFO = 4,
    R_GET_TB_GAME_DATA = 5,
    R_TB_SEND_MOVE = 6,
    // This one, R_TB_END, R_TB_REQUEST_MATCH and R_TB_ACCEPT_INVITE have no case of their own and
    // end in the default of handleMatchReply.
    R_TB_TURN_EVENT = 7,
    R_TB_END = 8,
    R_TB_END_MATCH = 9,
    R_TB_REQUEST_MATCH = 10,
    R_TB_ACCEPT_INVITE = 11,
    R_TB_NUDGE = 12,
    R_TB_RESP_INVITE = 13,
    R_TB_REMATCH = 14,
    R_TB_REMOVE_GAME = 15,
    R_TB_QUIT_OUT = 16,
    R_LOAD_FRIENDS = 17,
    R_FRIENDS_REQUEST = 18,
    R_GET_SCORE = 19,
    R_LOAD_ACHIEVEMENTS = 20,
    R_GET_FRIENDS_BEST_SCORE = 21,
    R_REPORT_ACHIEVEMENT = 22,
    R_IS_AVAILABLE = 23,
    R_GET_SCORES = 24,
    R_GET_STORAGE_DATA = 25,
    // Belongs to no request id; the name in the data leads to the conflict listener.
    R_RESOLVE_STORAGE_CONFLICT = 26,
    R_SET_STORAGE_DATA = 27,
    R_IS_STORAGE_AVAILABLE = 28,
    R_SHOW_ACHIEVEMENTS = 29,
    R_GET_ACHIEVEMENTS_IMAGES = 30,
    R_GET_SERVER_AUTH = 31,
  };

  using BaseComp::BaseComp;
  void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) override;

  // --- sign-in. The status listener stays for the process ---
  void initLogin(LoginStatusCB loginStatus, int photoSize, int loginTimeoutInSecs);
  // Takes no callback: the outcome of a sign-in reaches the listener given to initLogin, so call
  // that first.
  void authenticateUser();
  void logoutUser();
  // Null while nobody is signed in. The reference follows the member, which each login reply
  // overwrites; copy the pointer to hold on to one user.
  const User& getUserInfo() const { return currentUser_; }
  void isAvailable(Action<bool> cb);
  // Gives none when the request failed.
  void getServerAuth(bool forceGameCenterNewId, Action<List<std::string>> cb);
  void showUserProfile(const std::string& id);

  // --- leaderboards ---
  void setScore(const std::string& leaderboardId, int64_t score, bool isLegacy);
  // The bool tells whether the request succeeded; none together with true means that it did but
  // brought no score.
  void getScoreForLocalPlayer(const std::string& leaderboardId, bool friends,
                              Action<std::optional<Score>, bool> onScore);
  void getFriendsBestScore(const std::string& leaderboardId, Action<std::optional<Score>, bool> cb);
  // On failure scores is none, which differs from an empty page.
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
  // onFinished runs whatever the status of the reply, so it says nothing about success.
  void friendsRequest(const std::vector<std::string>& ids, Action<> onFinished);
  // The players arrive as shared pointers, in the order of the reply, which isn't matched against
  // playerIds here.
  void getPlayerInfo(const std::vector<std::string>& playerIds, int photoSize, Action<std::vector<User>> onSuccess,
                     TBErrorCB onError);
  void sendEvent(const std::string& name, const Json& dimensions, const Json& measurements, int inc);
  void setPresence(bool activeInTitle, const std::string& pId, const std::vector<std::string>& tokens);

  // --- saved games. One pair of listeners for each name ---
  void setSavedGameCB(const std::string& name, Action<gamelib::StorageData> cb,
                      std::function<void(std::vector<std::string> copies, Text userId)> conflictCB);
  void isCloudStorageAvailable(Action<bool> cb);
  // The data comes to the listener set for this name, not to a callback of this call.
  void loadStorageData(const std::string& name, const std::string& userId, bool useLegacyAPI, bool forceReload);
  // resolve and dataIndex go out as the two number arguments, and cb learns only whether saving
  // succeeded.
  void setStorageData(const std::string& name, const std::string& sData, bool resolve, int dataIndex,
                      const std::string& userId, bool useLegacyAPI, Action<bool> cb);

  // --- turn-based matches ---
  void createTurnBasedGame(int minPlayers, int maxPlayers, const Text& message, uint32_t group, uint32_t mask,
                           const List<std::string>& ids, std::function<void(GameLib&, TBGameInfo)> onSuccess,
                           TBErrorCB onError);
  // No matches is a success with an empty vector.
  void loadTurnBasedGames(std::function<void(GameLib&, std::vector<TBGameInfo>)> onSuccess, TBErrorCB onError);
  // The text is none when the match has no data yet, and already decoded from base64 otherwise.
  void getTBGameData(const std::string& gameId, Action<Text> onSuccess, TBErrorCB onError);
  // moveData may hold arbitrary bytes, as it is sent in base64. onError gets no reason.
  void tbSendMove(const std::string& gameId, const std::vector<int>& nextParticipants, int64_t timeout,
                  const Text& message, const std::string& moveData, Action<TBGameInfo> onSuccess, Action<> onError);
  // gameData is encoded in the same way as the data of a move.
  void tbEndMatch(const std::string& gameId, const std::string& gameData, const Text& message,
                  const std::vector<int>& playerStates, Action<TBGameInfo> onSuccess, Action<> onError);
  // A single callback serves both outcomes, with false for a failure.
  void tbNudge(const std::string& gameId, const std::vector<int>& players, const std::string& message,
               Action<bool> onStatus);
  // Success may come without a match, in which case the optional is none.
  void tbRespInvite(const std::string& gameId, bool accept, Action<std::optional<TBGameInfo>> onSuccess,
                    Action<> onError);
  void rematch(const std::string& gameId, Action<TBGameInfo> onSuccess, Action<> onError);
  void removeGame(const std::string& gameId, Action<> onSuccess, Action<> onError);
  // The outcome is sent as given, without a check of its range.
  void quitOutOfTurn(const std::string& gameId, int outcome, Action<> onSuccess, Action<> onError);

 private:
  // Replaces the current user, then tells the listener unless the same player is still signed in.
  void onLogin(int status, bool forcedSign, const Json& data);
  void onStorageData(bool ok, int index, const Json& data);
  void onStorageConflict(const Json& data);
  void onAchievementImage(int index, const Json& data);
  // Gets arg1 as the status; arg2 isn't passed on, so a match reply can't make use of it.
  void handleMatchReply(int command, int reqId, int status, const Json& data);

  // Either listener may be empty; messages for it are then dropped.
  struct SavedGame {
    Action<gamelib::StorageData> onData;
    std::function<void(std::vector<std::string>, Text)> onConflict;
  };
  LoginStatusCB loginStatus_;
  User currentUser_;
  // Found by the name that comes in the data of a message. Entries stay until the same name is set
  // again.
  std::map<std::string, SavedGame> savedGames_;
  std::function<void(std::string, Text)> achievementsImagesCB_;
  // Number of the latest picture request or cancel; pictures that carry another one are ignored.
  int achievementsImagesIndex_ = 0;
};

}  // namespace NativeComm::components
