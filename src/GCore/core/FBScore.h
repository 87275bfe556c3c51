#pragma once

#include "GCore/core/Types.h"
#include "NativeComm/components/MiscRecords.h"

namespace kvlib {

// One row of a mission's leaderboard.
class FBScore {
 public:
  struct TimelineRank {
    TimelineType timelineType = TimelineType::XP;
    int timelineRank = 0;
  };
  FBScore(MissionType missionType, const Json& data, Text currentPid, Text currentFid);
  std::string getName() const;
  Text getPic() const;
  Text getPicCacheKey() const;
  bool iAreMe() const;
  void setFBData(NativeComm::components::misc::FBUserData data) { fbData = std::move(data); }

  MissionType missionType;
  std::string playerId;
  Text fbId;
  int rank = 0, score = 0;
  std::vector<TimelineRank> timelineRanks;
  std::optional<NativeComm::components::misc::FBUserData> fbData;  // Facebook's name and picture
  Text currentPid, currentFid, playerName;
};

}  // namespace kvlib
