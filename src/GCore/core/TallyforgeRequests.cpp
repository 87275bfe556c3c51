#include "GCore/core/FBManager.h"
#include "GCore/core/FBScore.h"
#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "NativeComm/util/Conv.h"
#include "base/Crypto.h"
#include "base/Http.h"
#include "base/Log.h"
#include "server/Protocol.h"

namespace kvlib {

namespace {

using NativeComm::Fields;
using NativeComm::util::Conv;

constexpr int LATENCY = 3;  // seconds that a time check grants, since both clocks were read at different moments

Json objectIn(const std::string& body) {
  Json result = base::parseJson(body);
  if (!result.isObject()) throw std::runtime_error("not an object");
  return result;
}

Json listIn(const std::string& body) {
  Json result = base::parseJson(body);
  if (!result.isList()) throw std::runtime_error("not a list");
  return result;
}

// What an answer must hold; without it the answer is none.
int numberIn(const Json& reply, std::string_view key) { return Conv::toInt(reply.get(key)); }

Json objectOf(const Json& reply, std::string_view key) {
  const Json value = reply.get(key);
  return value.isObject() ? value : Json();
}

std::string numberText(MissionType type) { return std::to_string(static_cast<int>(type)); }

}  // namespace

template <class Read, class Callback>
void Tallyforge::ask(const std::string& url, Fields form, Read read, Callback cb, const char* unreadable,
                     Action<> onRefused) {
  core_.wwwRequest(url, std::move(form),
                   [self = base::Ref(this), read = std::move(read), cb = std::move(cb), unreadable,
                    onRefused = std::move(onRefused)](const Text& bytes, const Text& failure) {
                     if (!self) return;
                     if (onRefused && failure == base::Http::REFUSED) onRefused();
                     decltype(read(*bytes)) results{};
                     try {
                       if (bytes) results = read(*bytes);
                     } catch (const std::exception& error) {
                       if (unreadable) base::Log::error(std::string(unreadable) + error.what() + " | " + *bytes);
                     }
                     std::apply(cb, std::move(results));
                   });
}

// --- chests and timed rewards ---

void Tallyforge::watchAd(const std::string& chestId, int timeDelay, Action<bool, int> cb) {
  Fields form = {{"a", chestId}};
  if (timeDelay != 0) {
    form.emplace_back("t", std::to_string(timeDelay));
  } else {
    const GCore::Settings& settings = GCore::settings();
    const std::string md5 = getMD5(chestId + settings.adSalt);
    form.emplace_back("c", md5.substr(settings.adDigits.first, 1) + md5.substr(settings.adDigits.second, 2));
  }
  ask(
      getBaseUrl(), std::move(form),
      [](const std::string& body) {
        const Json reply = objectIn(body);
        return std::tuple(numberIn(reply, "s") == 1, intIn(reply, "t"));
      },
      std::move(cb));
}

void Tallyforge::openChest(const std::string& chestId, int timeToUnlock, Action<int, Json, int> cb) {
  const Text id = onGetTallyforgeId_();
  if (!id || !inCheck_.insert(chestId).second) return cb(0, nullptr, 0);
  ask(
      getBaseUrl(), {{"d", chestId}, {"t", std::to_string(timeToUnlock)}, {"i", *id}},
      [](const std::string& body) {
        const Json reply = objectIn(body);
        return std::tuple(numberIn(reply, "s") == 1 ? 2 : 1, objectOf(reply, "d"), intIn(reply, "t"));
      },
      [this, chestId, cb = std::move(cb)](int status, const Json& chests, int secondsLeft) {
        inCheck_.erase(chestId);
        cb(status, chests, secondsLeft);
      });
}

void Tallyforge::checkTime(const std::string& id, bool reset, bool timeExists, int timeRequired, Action<bool, bool> cb,
                           const Text& claim) {
  if (!inCheck_.insert(id).second) return cb(false, false);
  Fields form = {{"i", id}, {"t", std::to_string(timeExists ? timeRequired - LATENCY : 0)}};
  if (reset) form.emplace_back("r", "1");
  if (claim) form.emplace_back("c", *claim);
  ask(
      getTimeUrl(), std::move(form),
      [](const std::string& body) {
        const int64_t answer = base::parseJson(body).asInt64();
        return std::tuple(answer == 1, answer == 0);
      },
      [this, id, cb = std::move(cb)](bool isOK, bool isTooEarly) {
        inCheck_.erase(id);
        cb(isOK, isTooEarly);
      });
}

// --- missions ---

Text Tallyforge::encryptString(const std::string& s) {
  const Text keyText = core_.getGT().getAPKSignKey();
  if (!keyText || keyText->empty()) return {};
  return server::encipher(s, *keyText);
}

std::optional<Fields> Tallyforge::secretForm(int request, const Json& secret) {
  const Text enciphered = encryptString(base::writeJson(secret));
  if (!enciphered) return {};
  return Fields{
      {"r", std::to_string(request)}, {"p", std::to_string(static_cast<int>(core_.getPlatform()))}, {"e", *enciphered}};
}

void Tallyforge::askWhetherDone(const std::optional<Fields>& form, Action<bool> cb) {
  if (!form) return cb(false);
  ask(
      getMissionsUrl(), *form, [](const std::string& body) { return std::tuple(body == "1"); }, std::move(cb));
}

void Tallyforge::saveFacebookId(const std::string& fbId, Action<bool> cb) {
  const Text id = onGetTallyforgeId_();
  askWhetherDone(id ? secretForm(1, Json::object({{"i", *id}, {"f", fbId}})) : std::nullopt, std::move(cb));
}

void Tallyforge::saveSociaServicesData(const std::string& name, Action<bool> cb) {
  const Text id = onGetTallyforgeId_();
  askWhetherDone(id ? secretForm(9, Json::object({{"i", *id}, {"n", name}})) : std::nullopt, std::move(cb));
}

void Tallyforge::saveTimelineRank(TimelineType timeline, int rank, Action<bool> cb) {
  const Text id = onGetTallyforgeId_();
  askWhetherDone(
      id ? secretForm(10, Json::object({{"i", *id}, {"t", static_cast<int>(timeline)}, {"r", rank}})) : std::nullopt,
      std::move(cb));
}

void Tallyforge::saveFIRToken(const std::string& token, Action<bool> cb) {
  const Text id = onGetTallyforgeId_();
  askWhetherDone(id ? std::optional(Fields{{"r", "7"}, {"i", *id}, {"t", token}}) : std::nullopt, std::move(cb));
}

void Tallyforge::loadMissionState(MissionType mType, bool startGame, Action<std::shared_ptr<MissionState>> cb) {
  const Text id = onGetTallyforgeId_();
  if (!id) return cb(nullptr);
  Fields form = {{"r", startGame ? "3" : "2"}, {"t", numberText(mType)}, {"i", *id}};
  Text gameId;
  if (startGame) {
    gameId = base::newUuid();
    form.emplace_back("g", *gameId);
  }
  ask(
      getMissionsUrl(), std::move(form),
      [this, mType, gameId](const std::string& body) {
        const Json reply = objectIn(body);
        return std::tuple(std::make_shared<MissionState>(mType, core_, numberIn(reply, "t"), textIn(reply, "w"),
                                                         textIn(reply, "g"), textIn(reply, "e"), numberIn(reply, "c"),
                                                         reply.get("r"), gameId, numberIn(reply, "s")));
      },
      [this, cb = std::move(cb)](std::shared_ptr<MissionState> state) {
        if (state) checkScoreErrors();
        cb(std::move(state));
      });
}

// The result waits in the save until the server has answered, for the answer may get lost and the game may end before
// it. The server counts the better of two results, so that one which arrives twice counts once.
void Tallyforge::endMission(MissionType mType, int cycle, const std::string& gameId, int score,
                            Action<bool, int, int, int> cb, bool checkForErrors) {
  const auto form = secretForm(4, Json::object({{"g", gameId}, {"s", score}}));
  if (!form || !inCheck_.insert(gameId).second) return cb(false, 0, 0, 0);
  Json waiting = getWaitingResults();
  if (!waiting.has(gameId)) {
    waiting.set(gameId, Json::object({{"t", static_cast<int>(mType)}, {"c", cycle}, {"s", score}}));
    core_.getTransactionsLog().commit();
  }
  const auto forget = [this, gameId] {
    getWaitingResults().remove(gameId);
    core_.getTransactionsLog().commit();
  };
  ask(
      getMissionsUrl(), *form,
      [](const std::string& body) {
        const Json reply = objectIn(body);
        return std::tuple(true, numberIn(reply, "n") == 1, numberIn(reply, "r"), numberIn(reply, "m"),
                          numberIn(reply, "l"));
      },
      [=, this, cb = std::move(cb)](bool isOK, bool isHighScore, int rank, int medals, int leastMedals) {
        inCheck_.erase(gameId);
        if (isOK) {
          forget();
          if (checkForErrors) checkScoreErrors();
        }
        cb(isHighScore, rank, medals, leastMedals);
      },
      nullptr, forget);
}

Json Tallyforge::getWaitingResults() { return objectUnder(core_.getTransactionsLog(), PREF_RESULTS); }

void Tallyforge::checkScoreErrors() {
  const std::vector<Json::Entry> waiting = core_.getTransactionsLog().get(PREF_RESULTS).entries();
  for (const auto& [gameId, result, line] : waiting) {
    const auto mType = static_cast<MissionType>(intIn(result, "t"));
    const int cycle = intIn(result, "c");
    endMission(
        mType, cycle, gameId, intIn(result, "s"),
        [this, mType, cycle](bool, int, int medals, int leastMedals) {
          core_.getFBManager().saveMedalsForPosition(mType, cycle, medals, leastMedals);
        },
        false);
  }
}

void Tallyforge::loadScores(MissionType mType, int cycle, const Json& friends, Action<Json, std::string> cb) {
  const Text id = onGetTallyforgeId_();
  if (!id) return cb(nullptr, "");
  Fields form = {{"r", "5"}, {"i", *id}, {"t", numberText(mType)}, {"c", std::to_string(cycle)}};
  if (!friends.isNull()) form.emplace_back("f", base::writeJson(friends));
  ask(
      getMissionsUrl(), std::move(form), [](const std::string& body) { return std::tuple(objectIn(body)); },
      [id = *id, cb = std::move(cb)](const Json& scores) { cb(scores, id); }, "========= EX: ");
}

void Tallyforge::loadRangeScores(MissionType mType, int cycle, int rangeMin, int rangeMax, const Text& fbId,
                                 const Json& friends, Action<std::optional<std::vector<FBScore>>> cb) {
  const Text id = onGetTallyforgeId_();
  if (!id) return cb({});
  Fields form = {{"r", "8"}, {"i", *id}};
  if (fbId) form.emplace_back("b", *fbId);
  form.emplace_back("t", numberText(mType));
  form.emplace_back("c", std::to_string(cycle));
  if (!friends.isNull()) form.emplace_back("f", base::writeJson(friends));
  form.emplace_back("n", std::to_string(rangeMin));
  form.emplace_back("x", std::to_string(rangeMax));
  ask(
      getMissionsUrl(), std::move(form),
      [mType, id, fbId](const std::string& body) {
        const Json rows = listIn(body);
        std::vector<FBScore> scores;
        for (const auto& each : rows.entries()) scores.emplace_back(mType, each.value, id, fbId);
        return std::tuple(std::optional(std::move(scores)));
      },
      std::move(cb), "WTF: ");
}

void Tallyforge::loadCycleRewards(const std::string& json, bool playedAlone, Action<Json> cb) {
  const Text id = onGetTallyforgeId_();
  if (!id) return cb(nullptr);
  ask(
      playedAlone ? std::string(server::LOCAL_HOST) + "/tallyforge/missions.php" : getMissionsUrl(),
      {{"r", "6"}, {"i", *id}, {"j", json}, {"n", "1"}},
      [](const std::string& body) { return std::tuple(listIn(body)); }, std::move(cb), "WTF: ");
}

}  // namespace kvlib
