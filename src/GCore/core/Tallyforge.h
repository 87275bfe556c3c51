#pragma once

#include <map>

#include "GCore/core/Types.h"

namespace kvlib {

// A mission result that the server did not confirm and that is sent again.
struct FBScoreError {
  MissionType mType;
  int score;
  int cycle;
};

// The log of progress events and the client of the game server: uploads, chest and time checks, missions.
class Tallyforge {
 public:
  static constexpr const char* PREF_TALLYFORGE = "evnt";
  static constexpr int GAME_ID = 13;
  static constexpr int SEND_EVENTS_AFTER_SECONDS = 90;
  static constexpr int SEND_EVENTS_WITHOUT_ID_AFTER_SECONDS = 3;
  static constexpr int MOST_EVENTS = 1000;  // that wait for a server that never answers

  Tallyforge(bool isEditorContext, NativeComm::storage2::CloudStorage2* st, Func<Text> onGetTallyforgeId,
             Action<std::string> onSetTallyforgeId, GCore& core);
  ~Tallyforge();

  // --- events (Tallyforge.cpp) ---
  void addEvent(ProgressEventType type, int valuePrev, int valueNow, const Text& dataPrev = {}, const Text& dataNow = {});
  Json getData();
  static bool isSameEvent(const Json& o1, const Json& o2);
  void sendEvents(bool force);
  void sendEventsOnPause();
  void merge(const Json& newList);
  bool hasTallyforgeId();
  void setVersion(const std::string& v);
  GCore& getCore() { return core_; }
  void sendFIEvent(const std::string& name, const Json& prms = nullptr);

  static int getTimeSinceEpoch();                    // whole seconds, rounded half to even
  static int getTimeSinceEpoch(double unixSeconds);
  static std::string getMD5(const std::string& input);

  std::string getBaseUrl() const;
  std::string getTimeUrl() const;
  std::string getMissionsUrl() const;
  Json prepareReqData(const std::string& dataKey, Json data);

  // --- requests (TallyforgeRequests.cpp). Each callback comes exactly once, on the main thread ---
  void sendChestRequest(const std::string& chestId, int slot, const Text& prms, Action<int, Json> cb);
  void watchAd(const std::string& chestId, int timeDelay, Action<bool, int> cb);
  void openChest(const std::string& chestId, int timeToUnlock, Action<int, Json, int> cb);
  void checkTime(const std::string& id, bool reset, bool timeExists, int timeRequired, Action<bool> cb);
  void saveFacebookId(const std::string& fbId, Action<bool> cb);
  void loadMissionState(MissionType mType, bool startGame, Action<std::shared_ptr<MissionState>> cb);
  void endMission(MissionType mType, int cycle, const std::string& gameId, int score, Action<bool, int, int, int> cb,
                  bool checkForErrors);
  // `friends` is a list of ids or null. The object is null on failure; the text is the player's server id.
  void loadScores(MissionType mType, int cycle, const Json& friends, Action<Json, std::string> cb);
  void loadCycleRewards(const std::string& json, Action<Json> cb);  // a list, or null
  void saveFIRToken(const std::string& token, Action<bool> cb);
  void loadRangeScores(MissionType mType, int cycle, int rangeMin, int rangeMax, const Text& fbId, const Json& friends,
                       Action<std::optional<std::vector<FBScore>>> cb);
  void saveSociaServicesData(const std::string& name, Action<bool> cb);
  void saveTimelineRank(TimelineType timeline, int rank, Action<bool> cb);
  void checkScoreErrors();
  Text encryptString(const std::string& s);  // none without a key text

 private:
  struct State;
  std::unique_ptr<State> s_;
  GCore& core_;
};

}  // namespace kvlib
