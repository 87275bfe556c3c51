#pragma once

#include <cstdint>
#include <memory>

#include "NativeComm/components/UserInfo.h"

// What the platform's game services answer with. Each record is read from the data of one reply.
namespace NativeComm::components::gamelib {

struct Score {
  Score() = default;
  explicit Score(const Json& data);  // every key may be absent, and the data too

  int64_t score = 0;
  int rank = 0;
  double percent = 0;
  Text userId, userName, userPicUrl;
};

class Achievement {
 public:
  explicit Achievement(const Json& data);
  Achievement(std::string id, int progress) : id(std::move(id)), progress_(progress) {}

  int getProgress() const { return progress_; }  // percent
  void setProgress(int p) { progress_ = p; }
  bool canLoadImage() const { return imgUrl.has_value(); }
  void setNComm(NComm* comm) { comm_ = comm; }  // needed by loadImage()
  void loadImage(Action<Text> cb);              // the picture's bytes, or none

  std::string id;
  bool isSecret = false;
  Text name, description, xp, url, imgUrl;

 private:
  int progress_ = 0;
  NComm* comm_ = nullptr;
};

// One answer of the saved-game service.
struct StorageData {
  Text sData;  // none: the cloud holds nothing
  bool isOK = false;
  Text userId;
  int index = 0;
};

struct TBParticipantInfo {
  static constexpr int STATUS_OK = 1;
  static constexpr int STATUS_INVITED = 2;
  static constexpr int STATUS_QUIT = 3;
  static constexpr int STATUS_DECLINED = 4;
  static constexpr int STATUS_MATCHING = 5;
  static constexpr int STATUS_UNKNOWN = 6;

  TBParticipantInfo() = default;  // a seat that nobody has taken yet
  explicit TBParticipantInfo(const Json& data);

  Text playerId;
  double lastUpdate = 0;  // on the player's clock, see util::Conv; 0: never
  int status = STATUS_UNKNOWN;
};

// A turn-based match.
class TBGameInfo {
 public:
  static constexpr int MATCH_STATUS_OK = 1;
  static constexpr int MATCH_STATUS_OPEN = 2;
  static constexpr int MATCH_STATUS_ENDED = 3;
  static constexpr int MATCH_STATUS_UNKNOWN = 4;
  static int maxPlayers, minPlayers;  // 0: no limit

  explicit TBGameInfo(const Json& data);

  std::vector<int> getParticipantsStatus() const;
  std::vector<double> getLastMoveTimes() const;
  double getLastUpdate();  // the latest move, or the match's creation

  std::string gameId;
  std::vector<TBParticipantInfo> participants;
  TBParticipantInfo currentParticipant;
  bool hasMatchData = false;
  double creationDate = 0;  // on the player's clock
  int status = MATCH_STATUS_UNKNOWN;
  bool isNudgeAvailable = false;

 private:
  double lastUpdate_ = 0;
  bool lastUpdateCalculated_ = false;
};

}  // namespace NativeComm::components::gamelib
