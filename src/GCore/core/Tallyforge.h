#pragma once

#include <set>

#include "GCore/core/Types.h"
#include "NativeComm/Types.h"
#include "base/Handle.h"

namespace kvlib {

// The log of progress events and the client of the game server: uploads, chest and time checks, missions.
//
// The events wait in the save until the server has taken them: an upload leaves a while after the last event, or when
// the game is paused. Uploads and chest requests go one at a time, everything else as it comes.
class Tallyforge : public base::Referable {
 public:
  static constexpr const char *PREF_TALLYFORGE = "evnt", *PREF_RESULTS = "mres", *PREF_SERVER = "srvr";
  static constexpr int GAME_ID = 13;
  static constexpr int SEND_EVENTS_AFTER_SECONDS = 90;
  static constexpr int SEND_EVENTS_WITHOUT_ID_AFTER_SECONDS = 3;
  static constexpr int MOST_EVENTS = 1000;  // that wait for a server that never answers

  Tallyforge(bool isEditorContext, NativeComm::storage2::CloudStorage2* st, Func<Text> onGetTallyforgeId,
             Action<std::string> onSetTallyforgeId, GCore& core);

  // --- events (Tallyforge.cpp) ---
  void addEvent(ProgressEventType type, int valuePrev, int valueNow, const Text& dataPrev = {},
                const Text& dataNow = {});
  Json getData();
  static bool isSameEvent(const Json& o1, const Json& o2);
  void sendEvents(bool force);
  void sendEventsOnPause();
  void merge(const Json& newList);
  bool hasTallyforgeId();
  void setVersion(const std::string& v);
  GCore& getCore() { return core_; }
  void sendFIEvent(const std::string& name, const Json& prms = nullptr);

  static int getTimeSinceEpoch();  // whole seconds, rounded half to even
  static int getTimeSinceEpoch(double unixSeconds);
  static std::string getMD5(const std::string& input);

  void greetServer();  // once the save is there
  std::string getBaseUrl() const;
  std::string getTimeUrl() const;
  std::string getMissionsUrl() const;
  Json prepareReqData(const std::string& dataKey, Json data);

  // --- requests (TallyforgeRequests.cpp). Each callback comes exactly once, on the main thread ---
  void sendChestRequest(const std::string& chestId, int slot, const Text& prms, Action<int, Json> cb);
  void watchAd(const std::string& chestId, int timeDelay, Action<bool, int> cb);
  void openChest(const std::string& chestId, int timeToUnlock, Action<int, Json, int> cb);
  // Refused and too early, or only refused when there is no answer. Then the same `claim` may be made again: should the
  // server have granted it, it does so once more.
  void checkTime(const std::string& id, bool reset, bool timeExists, int timeRequired, Action<bool, bool> cb,
                 const Text& claim = {});
  void saveFacebookId(const std::string& fbId, Action<bool> cb);
  void loadMissionState(MissionType mType, bool startGame, Action<std::shared_ptr<MissionState>> cb);
  void endMission(MissionType mType, int cycle, const std::string& gameId, int score, Action<bool, int, int, int> cb,
                  bool checkForErrors);  // kept until the server has taken or refused it
  // `friends` is a list of ids or null. The object is null on failure; the text is the player's server id.
  void loadScores(MissionType mType, int cycle, const Json& friends, Action<Json, std::string> cb);
  // A list, or null. Cycles that were played alone are known to the server inside the game.
  void loadCycleRewards(const std::string& json, bool playedAlone, Action<Json> cb);
  void saveFIRToken(const std::string& token, Action<bool> cb);
  void loadRangeScores(MissionType mType, int cycle, int rangeMin, int rangeMax, const Text& fbId, const Json& friends,
                       Action<std::optional<std::vector<FBScore>>> cb);
  void saveSociaServicesData(const std::string& name, Action<bool> cb);
  void saveTimelineRank(TimelineType timeline, int rank, Action<bool> cb);
  void checkScoreErrors();                   // sends those results again; once the server can be reached
  Text encryptString(const std::string& s);  // none without a key text

 private:
  struct Package {
    std::string json, check;
  };
  static Package preparePackage(const Json& reqData);
  static NativeComm::Fields getForm(const Package& package);
  bool isDevelopment() const;
  std::string getHost() const;
  std::string getUrl(const char* page) const;

  void sendEvents2(bool forced);
  void post(const Package& package, Action<Json> onReply);  // what the server answered, or null
  void handleSendEventsResult(const Json& reply, const Json& sent);
  void removeSent(const Json& sent);
  void dropOldest(Json events);
  void adoptIdOrCommit(const Json& reply);
  bool sendWaitingChest();  // false when the way is free for the events
  void doSendChestReq(const std::string& chestId, int slot, const Text& prms, Action<int, Json> cb);

  // Sends a form. The caller hears once: the parts of the tuple that `read` makes of the answer, or zeros and nulls.
  template <class Read, class Callback>
  void ask(const std::string& url, NativeComm::Fields form, Read read, Callback cb, const char* unreadable = nullptr,
           Action<> onRefused = nullptr);
  Json getWaitingResults();                                                             // of missions, by game id
  void askWhetherDone(const std::optional<NativeComm::Fields>& form, Action<bool> cb);  // false without a form
  // The fields of an enciphered mission request; none when it can't be enciphered here.
  std::optional<NativeComm::Fields> secretForm(int request, const Json& secret);

  GCore& core_;
  NativeComm::storage2::CloudStorage2* st_;
  const bool isEditorContext_;
  Func<Text> onGetTallyforgeId_;
  Action<std::string> onSetTallyforgeId_;
  Text version_;

  int sendIndex_ = 0;  // of the latest attempt; an upload that waits for its moment under an older one is off
  bool isInSendReq_ = false;
  int failures_ = 0;      // uploads and chest requests in a row that the server didn't take
  Action<> chestSender_;  // waits for the end of the request under way
  // Chests, timed rewards and results that the server is being asked about: who taps twice meanwhile doesn't get them
  // twice.
  std::set<std::string> inCheck_;
};

}  // namespace kvlib
