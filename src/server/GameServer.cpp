#include "server/GameServer.h"

#include <cmath>

#include "NativeComm/util/BGTask.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "base/Random.h"
#include "server/Missions.h"
#include "server/Protocol.h"
#include "server/Timers.h"

namespace server {

namespace {

using NativeComm::util::BGTask;

constexpr int LEAST_ID = 100'000, MOST_ID = 999'999;
constexpr const char* DONE = "1";

// One request, served over a copy of the data: what fails half-way changes nothing.
class Call {
 public:
  Call(Json data, const std::string& keyText)
      : data_(std::move(data)),
        keyText_(keyText),
        now_(std::llround(base::Clock::unixSeconds())),
        timers_(data_, now_),
        missions_(data_, now_) {}

  void forgetOld() {
    timers_.forgetOld();
    missions_.forgetOld();
  }

  std::string serve(std::string_view path, const Request& request) {
    forgetOld();
    if (path.ends_with("/tallyforge/complexity.php")) return base::writeJson(complexity(request));
    if (path.ends_with("/tallyforge/time.php")) {
      const bool restart = request.has("r");
      const std::string number = request.has("c") ? request.text("c") : "";
      return timers_.claim(request.text("i"), request.number("t"), restart, number) ? DONE : "0";
    }
    if (path.ends_with("/tallyforge/missions.php")) return missions(request);
    throw Refusal("unknown page");
  }

  // All that is known of the player goes with him, and whoever asks again hears the same.
  std::string renumber(const std::string& old) {
    Json renumbered = under(data_, "renumbered");
    if (!renumbered.has(old)) {
      const std::string id = newPlayer();
      const auto move = [&](Json rows) {
        if (rows.has(old)) rows.set(id, rows.get(old));
        rows.remove(old);
      };
      move(under(data_, "players"));
      for (const auto& cycle : under(data_, "scores").entries()) move(cycle.value);
      for (const auto& game : under(data_, "games").entries()) {
        if (game.value.get("i") == Json(old)) Json(game.value).set("i", id);
      }
      under(under(data_, "players"), id).remove("n");  // that of a stand-in for a game service, which nobody chose
      renumbered.set(old, id);
    }
    return renumbered.get(old).asString();
  }

 private:
  Json complexity(const Request& request) {
    if (request.has("a")) {
      const std::string chest = request.text("a");
      return request.has("t") ? timers_.mayWatchAd(chest, request.number("t")) : timers_.watchedAd(chest);
    }
    if (request.has("d")) return timers_.openChest(request.text("i"), request.text("d"), request.number("t"));

    const Request package = Request::ofJson(request.text("j", 10 << 20));
    const bool isNew = !package.has("i");
    const std::string player = isNew ? newPlayer() : package.text("i");
    Json answer;
    if (package.has("k")) {
      answer = timers_.startChest(player, package.object("k"));
    } else {
      const Json events = package.list("l");
      for (const auto& each : events.entries()) timers_.hear(each.value);
      answer = Json::object({{"s", 1}});
    }
    if (isNew) answer.set("i", player);
    return answer;
  }

  std::string missions(const Request& request) {
    const auto type = [&] {
      return static_cast<Missions::Type>(request.number("t", Missions::DAILY, Missions::WEEKLY));
    };
    const auto friends = [&] { return request.has("f") ? request.list("f") : Json(); };
    const auto secret = [&] {
      try {
        return Request::ofJson(decipher(request.text("e", 10'000), keyText_));
      } catch (const std::runtime_error&) {
        throw Refusal("can't be deciphered");
      }
    };
    const auto keep = [&](const Request& from, const char* field, const char* key) {
      under(under(data_, "players"), from.text("i")).set(key, from.text(field, 1000));
      return DONE;
    };

    switch (request.number("r")) {
      case 1:
        return keep(secret(), "f", "f");
      case 2:
        request.text("i");
        return base::writeJson(missions_.state(type()));
      case 3:
        missions_.start(request.text("i"), type(), request.text("g"));
        return base::writeJson(missions_.state(type()));
      case 4: {
        const Request result = secret();
        // Below 0 for who ran back from the start.
        const int score = result.number("s", std::numeric_limits<int>::min());
        return base::writeJson(missions_.finish(result.text("g"), std::max(0, score)));
      }
      case 5:
        return base::writeJson(missions_.leaderboard(request.text("i"), type(), request.number("c"), friends()));
      case 6:
        return base::writeJson(missions_.rewards(request.text("i"), request.list("j")));
      case 7:
        return keep(request, "t", "token");
      case 8:
        return base::writeJson(missions_.range(request.text("i"), type(), request.number("c"), request.number("n"),
                                               request.number("x"), friends()));
      case 9:
        return keep(secret(), "n", "n");
      case 10: {
        const Request rank = secret();
        Json player = under(under(data_, "players"), rank.text("i"));
        under(player, "ranks").set(std::to_string(rank.number("t", 1, 2)), rank.number("r"));
        return DONE;
      }
      default:
        throw Refusal("unknown request");
    }
  }

  // Drawn, because who has played alone keeps his id when he comes to a server that others share.
  std::string newPlayer() {
    Json players = under(data_, "players");
    int id = base::MersenneTwister().range(LEAST_ID, MOST_ID + 1);
    while (players.has(std::to_string(id))) ++id;
    under(players, std::to_string(id));
    return std::to_string(id);
  }

  Json data_;
  const std::string& keyText_;
  const int64_t now_;
  Timers timers_;
  Missions missions_;
};

std::shared_ptr<GameServer> inProcess;  // of the main thread

}  // namespace

GameServer::GameServer(const std::string& dataFolder, std::string keyText)
    : file_(dataFolder + "/gameserver.json"), keyText_(std::move(keyText)), data_(Json::object()) {
  const auto text = BGTask::readStorage(file_);
  if (!text) return;
  isReadable_ = base::guarded("the game server's data", [&] {
    const Json data = base::parseJson(*text);
    if (!data.isObject()) throw std::runtime_error("not an object");
    Call(data.copy(), keyText_).forgetOld();  // what fails here would fail at every request
    data_ = data;
    saved_ = *text;
  });
}

base::HttpResponse GameServer::answer(std::string_view path, std::string_view form) {
  std::lock_guard lock(mutex_);
  if (closed_) return {.error = "the server has ended", .status = 503};
  try {
    return {.body = change([&](Json data) { return Call(data, keyText_).serve(path, Request::ofForm(form)); }),
            .status = 200};
  } catch (const Refusal& refusal) {
    base::Log::info("game server: refused a request to " + std::string(path) + ": " + refusal.what());
    return {.error = base::Http::REFUSED, .status = 400};
  } catch (const std::exception&) {
    base::Log::exception("the game server could not answer " + std::string(path));
    return {.error = "the server failed", .status = 500};
  }
}

std::string GameServer::change(const std::function<std::string(Json)>& work) {
  Json data = data_.copy();
  std::string result = work(data);
  std::string text = base::writeJson(data);
  if (text != saved_) {
    save(text);
    data_ = data;
    saved_ = std::move(text);
  }
  return result;
}

void GameServer::save(const std::string& text) {
  try {
    if (!isReadable_) BGTask::keepAside(file_);
    isReadable_ = true;
    BGTask::saveStorage(file_, text);
    isSaveLost_ = false;
  } catch (const std::exception&) {
    isSaveLost_ = true;
    throw;
  }
}

// What found no room was refused, and may never be asked for again. So the disk is asked anew, with what it holds.
bool GameServer::canSave() {
  if (!isSaveLost_) return true;
  std::lock_guard lock(mutex_);
  if (isSaveLost_) {
    base::guarded("the game server's data", [&] {
      std::string text = base::writeJson(data_);
      save(text);
      saved_ = std::move(text);
    });
  }
  return !isSaveLost_;
}

void GameServer::close() {
  std::lock_guard lock(mutex_);
  closed_ = true;
}

void GameServer::startInProcess(const std::string& dataFolder, const std::string& keyText) {
  stopInProcess();
  inProcess = std::make_shared<GameServer>(dataFolder, keyText);
  base::Http::route(LOCAL_HOST, [server = inProcess](const base::HttpRequest& request) {
    return server->answer(std::string_view(request.url).substr(std::string_view(LOCAL_HOST).size()), request.body);
  });
}

void GameServer::stopInProcess() {
  base::Http::route(LOCAL_HOST, nullptr);
  if (inProcess) inProcess->close();
  inProcess.reset();
}

bool GameServer::canSaveInProcess() { return !inProcess || inProcess->canSave(); }

std::string GameServer::ownIdInProcess(const std::string& id) {
  constexpr size_t DIGITS_ONCE = 5;
  std::string result = id;
  if (!inProcess || id.size() != DIGITS_ONCE) return result;
  base::guarded("a player's new number", [&] {
    std::lock_guard lock(inProcess->mutex_);
    result = inProcess->change([&](Json data) { return Call(data, inProcess->keyText_).renumber(id); });
  });
  return result;
}

}  // namespace server
