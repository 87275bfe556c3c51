#include "GCore/core/FBScore.h"

#include "GCore/core/Read.h"

namespace kvlib {

FBScore::FBScore(MissionType missionType, const Json& data, Text currentPid, Text currentFid)
    : missionType(missionType),
      fbId(textIn(data, "f")),
      rank(intIn(data, "r")),
      score(intIn(data, "s")),
      currentPid(std::move(currentPid)),
      currentFid(std::move(currentFid)),
      playerName(textIn(data, "n")) {
  const Json id = data.get("i");
  if (id.isNull()) throw std::runtime_error("A leaderboard row without a player");
  playerId = id.isString() ? id.asString() : base::writeJson(id);
  for (const auto& each : data.get("t").entries()) {
    const int timeline = intIn(each.value, "t");
    timelineRanks.push_back(
        {timeline ? static_cast<TimelineType>(timeline) : TimelineType::XP, intIn(each.value, "r")});
  }
}

std::string FBScore::getName() const {
  if (fbData) return fbData->name;
  return playerName.value_or("Player_" + playerId);
}

Text FBScore::getPic() const { return fbData ? fbData->pic : Text(); }
Text FBScore::getPicCacheKey() const { return fbData ? fbData->picCacheKey : Text(); }
bool FBScore::iAreMe() const { return playerId == currentPid || (currentFid && currentFid == fbId); }

}  // namespace kvlib
