/*
 * Fills score, achievement and match records from the Json of a reply and answers small questions
 * about them. A match builds its seats from the reply's list, bounded by the static maxPlayers and
 * minPlayers, so those must be set before the record is constructed. getLastUpdate then works on
 * these seats and keeps its first result.
 */
#include "NativeComm/components/GameLibRecords.h"

#include <algorithm>

#include "NativeComm/NComm.h"
#include "NativeComm/components/BaseComp.h"
#include "NativeComm/components/Data.h"
#include "NativeComm/util/Conv.h"

namespace NativeComm::components::gamelib {

namespace {

// Both creationDate and lastUpdate are converted here, which puts them on one scale and lets
// getLastUpdate compare them.
double dateOf(const Json& data, std::string_view key) { return util::Conv::s2DateTime(BaseComp::getIntKey(data, key)); }

}  // namespace

Score::Score(const Json& data)
    : userId(findText(data, "i")), userName(findText(data, "u")), userPicUrl(findText(data, "pu")) {
  // A value of another type leaves the default in place, so a score sent as text stays 0.
  if (const Json s = data.get("s"); s.isInteger()) score = s.asInt64();
  if (const Json r = data.get("r"); r.isInteger()) rank = static_cast<int>(r.asInt64());
  if (const Json p = data.get("p"); p.isNumber()) percent = p.asDouble();
}

// The mere presence of "s" marks a secret achievement, whatever its value. Without "x" the xp text
// becomes "--".
Achievement::Achievement(const Json& data)
    : id(getText(data, "i")),
      isSecret(data.has("s")),
      name(findText(data, "n")),
      description(findText(data, "d")),
      xp(findText(data, "x").value_or("--")),
      url(findText(data, "u")),
      imgUrl(findText(data, "m")),
      progress_(BaseComp::getIntKey(data, "p")) {}

void Achievement::loadImage(Action<Text> cb) {
  // Without an address or a connection the callback still runs, at once and with none.
  if (!imgUrl || !comm_) {
    cb({});
    return;
  }
  comm_->onWebRequest(*imgUrl, {}, {}, [cb = std::move(cb)](Text bytes, Text) { cb(std::move(bytes)); });
}

TBParticipantInfo::TBParticipantInfo(const Json& data)
    : playerId(findText(data, "i")), lastUpdate(dateOf(data, "lu")), status(BaseComp::getIntKey(data, "s")) {}

int TBGameInfo::maxPlayers = 0;
int TBGameInfo::minPlayers = 0;

TBGameInfo::TBGameInfo(const Json& data)
    : gameId(getText(data, "i")),
      currentParticipant(data.get("cp")),
      hasMatchData(BaseComp::getIntKey(data, "hd") == 1),
      creationDate(dateOf(data, "cd")),
      status(BaseComp::getIntKey(data, "s")),
      isNudgeAvailable(BaseComp::getIntKey(data, "n") == 1) {
  const Json list = getList(data, "p");
  size_t count = list.size();
  if (maxPlayers > 0) count = std::min(count, static_cast<size_t>(maxPlayers));
  // Raising comes after capping, so minPlayers wins a conflict. With minPlayers 2, maxPlayers 4
  // and one listed player, count goes from 1 to 2 and the second seat is a default one with
  // STATUS_UNKNOWN.
  if (minPlayers > 0) count = std::max(count, static_cast<size_t>(minPlayers));
  for (size_t i = 0; i < count; ++i) {
    participants.push_back(i < list.size() ? TBParticipantInfo(list.at(i)) : TBParticipantInfo());
  }
}

std::vector<int> TBGameInfo::getParticipantsStatus() const {
  std::vector<int> result;
  for (const TBParticipantInfo& each : participants) result.push_back(each.status);
  return result;
}

std::vector<double> TBGameInfo::getLastMoveTimes() const {
  std::vector<double> result;
  for (const TBParticipantInfo& each : participants) result.push_back(each.lastUpdate);
  return result;
}

double TBGameInfo::getLastUpdate() {
  // Computed once: later changes to participants or creationDate no longer alter the answer.
  if (!lastUpdateCalculated_) {
    lastUpdate_ = creationDate;
    for (const TBParticipantInfo& each : participants) lastUpdate_ = std::max(lastUpdate_, each.lastUpdate);
    lastUpdateCalculated_ = true;
  }
  return lastUpdate_;
}

}  // namespace NativeComm::components::gamelib
