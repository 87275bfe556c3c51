#include "server/Timers.h"

#include <algorithm>

#include "base/Crypto.h"

namespace server {

namespace {

constexpr int FIRST_SLOT = 2, LAST_SLOT = 5;  // where chests run
constexpr size_t LONGEST_ID = 100;
constexpr int64_t UNDER_WAY = 3;          // seconds that a request may have taken
constexpr int64_t CORRECTION = 60;        // that a clock may make by itself
constexpr int64_t CHEST_OPENED = 9;       // the type of that event
constexpr int64_t LONG_AGO = 30 * 86400;  // longer than any pause

}  // namespace

// A clock that was set back meanwhile never makes the wait longer than it was.
int64_t Timers::secondsSince(Json stamps, const std::string& key) {
  const Json stamp = stamps.get(key);
  if (!stamp.isInteger()) return LONG_AGO;
  if (stamp.asInt64() > now_) stamps.set(key, now_);
  return std::max<int64_t>(0, now_ - stamp.asInt64());
}

Json Timers::startChest(const std::string& player, const Request& chest) {
  const std::string id = chest.text("i");
  const int slot = chest.number("s", FIRST_SLOT, LAST_SLOT);
  const std::string record = chest.text("p", 10'000);
  Request::ofJson(record);

  Json chests = chestsOf(player);
  std::vector<std::string> gone;  // the game has nothing there any more
  for (const auto& [other, kept, line] : chests.entries()) {
    if (other != id && kept.get("s") == Json(int64_t{slot})) gone.push_back(other);
  }
  for (const std::string& other : gone) chests.remove(other);

  Json kept = under(chests, id);
  kept.set("s", int64_t{slot});
  if (!kept.has("m")) {  // asked again, because the answer was lost? It runs since the first time.
    kept.set("p", record);
    kept.set("m", now_);
  }
  return Json::object({{"s", 1}, {"d", running(player)}});
}

Json Timers::openChest(const std::string& player, const std::string& chest, int secondsNeeded) {
  Json chests = chestsOf(player);
  if (under(data_, "opened").has(chest)) {
    chests.remove(chest);
    return Json::object({{"s", 0}, {"t", 0}, {"d", running(player)}});
  }
  if (!chests.has(chest)) return Json::object({{"s", 1}});
  const int64_t left = secondsNeeded - secondsSince(chests.get(chest), "m");
  if (left > UNDER_WAY) return Json::object({{"s", 0}, {"t", left}});
  chests.remove(chest);
  under(data_, "ads").remove(chest);
  return Json::object({{"s", 1}});
}

void Timers::hear(const Json& event) {
  if (!event.isObject() || event.get("t") != Json(CHEST_OPENED)) return;
  const Json chest = event.get("p");
  if (chest.isString() && chest.asString().size() <= LONGEST_ID) under(data_, "opened").set(chest.asString(), now_);
}

Json Timers::running(const std::string& player) {
  if (!data_.has("name")) data_.set("name", base::newUuid());
  Json result = Json::object({{"by", data_.get("name")}});
  for (const auto& [id, kept, line] : chestsOf(player).entries()) {
    result.set(std::to_string(kept.get("s").asInt64()) + "_" + id, kept.get("p"));
  }
  return result;
}

Json Timers::mayWatchAd(const std::string& chest, int pause) {
  const int64_t left = pause - secondsSince(under(data_, "ads"), chest);
  if (left > UNDER_WAY) return Json::object({{"s", 0}, {"t", left}});
  return Json::object({{"s", 1}, {"t", 0}});
}

Json Timers::watchedAd(const std::string& chest) {
  under(data_, "ads").set(chest, now_);
  return Json::object({{"s", 1}, {"t", 0}});
}

bool Timers::claim(const std::string& reward, int pause, bool restart, const std::string& number) {
  Json claims = under(data_, "claims"), numbers = under(data_, "claimNumbers");
  if (!number.empty() && numbers.get(reward) == Json(number)) return true;
  // One in the future was made with a wrong clock. The game counts it as over, and offers the reward.
  const Json last = claims.get(reward);
  const bool isToCome = last.isInteger() && last.asInt64() > now_ + CORRECTION;
  if (!isToCome && secondsSince(claims, reward) < pause) return false;
  if (restart) {
    claims.set(reward, now_);
    numbers.set(reward, number);
  }
  return true;
}

void Timers::forgetOld() {
  for (const char* kind : {"ads", "claims", "opened"}) {
    Json stamps = under(data_, kind);
    std::vector<std::string> old;
    for (const auto& [key, stamp, line] : stamps.entries()) {
      if (now_ - stamp.asInt64() > LONG_AGO) old.push_back(key);
    }
    for (const std::string& key : old) {
      stamps.remove(key);
      under(data_, "claimNumbers").remove(key);
    }
  }
}

}  // namespace server
