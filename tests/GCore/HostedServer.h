#pragma once

#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "GCore/core/GCore.h"
#include "base/Http.h"
#include "base/Tasks.h"
#include "server/GameServer.h"
#include "tests/engine/core/TestGame.h"

namespace kvlib {

// The game server on a machine of its own: it goes on when the game ends, keeps what the game reports, and has bad
// days. Make it before the game starts.
class HostedServer {
 public:
  static constexpr const char* HOST = "https://hosted.invalid";
  enum class Mood {
    Well,
    Silent,    // no answer in time, and nothing happened
    Gone,      // did what it was asked, but its answer was lost
    Nonsense,  // answers `nonsense`, and nothing happened
    Slow,      // does what it is asked, and answers when its mood changes
  };

  HostedServer() : server_(folder_.path(), GCore::settings().requestKeyText) {
    GCore::settings().developmentHost = GCore::settings().serverHost = HOST;
    base::Http::route(HOST, [this](const base::HttpRequest& request) { return answer(request); });
  }
  ~HostedServer() {
    setMood(Mood::Well);
    base::Http::route(HOST, nullptr);
    GCore::settings().developmentHost = GCore::settings().serverHost = "";
  }
  HostedServer(const HostedServer&) = delete;
  HostedServer& operator=(const HostedServer&) = delete;

  void setMood(Mood mood, std::string nonsense = "") {
    std::unique_lock lock(mutex_);
    mood_ = mood;
    nonsense_ = std::move(nonsense);
    moodChanged_.notify_all();
    moodChanged_.wait(lock, [this] { return mood_ == Mood::Slow || late_ == 0; });
  }
  std::function<void()> onRequest;  // runs before it does anything, on the request's thread
  std::vector<Json> takeEvents() {  // that it has accepted, in the order of their arrival
    std::lock_guard lock(mutex_);
    return std::exchange(events_, {});
  }

 private:
  base::HttpResponse answer(const base::HttpRequest& request) {
    std::unique_lock lock(mutex_);  // requests come on several threads
    if (onRequest) onRequest();
    if (mood_ == Mood::Silent) return {.error = "no answer in time"};
    if (mood_ == Mood::Nonsense) return {.body = nonsense_};
    base::HttpResponse response = server_.answer(request.url.substr(std::string_view(HOST).size()), request.body);
    if (response.ok()) keepEvents(request.body);
    if (mood_ == Mood::Gone) return {.error = "connection lost"};
    if (mood_ == Mood::Slow) {
      ++late_;
      base::Tasks::ended();  // the game's frames go on meanwhile
      moodChanged_.wait(lock, [this] { return mood_ != Mood::Slow; });
      base::Tasks::began();
      --late_;
      moodChanged_.notify_all();
    }
    return response;
  }
  void keepEvents(const std::string& form) {
    for (const auto& [name, value] : base::Http::parseForm(form)) {
      if (name != "j") continue;
      const Json package = base::parseJson(value);
      for (const auto& each : package.get("l").entries()) events_.push_back(each.value);
    }
  }

  TestFolder folder_;
  server::GameServer server_;
  std::mutex mutex_;  // of what follows
  Mood mood_ = Mood::Well;
  int late_ = 0;  // answers that wait
  std::condition_variable moodChanged_;
  std::string nonsense_;
  std::vector<Json> events_;
};

}  // namespace kvlib
