#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <memory>
#include <set>
#include <sstream>

#include "NativeComm/BaseCore.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/storage2/Storage2.h"
#include "base/Clock.h"
#include "tests/NativeComm/BridgeGame.h"

namespace NativeComm::storage2 {

// The platform's saved games behind the bridge: one text for each player and save. A device that saves without having
// seen the latest change gets both copies to merge, and saves again. Storages of several devices share one bridge here:
// "save@1" and "save@2" are the same save on two devices.
class SavedGames : public NComm {
 public:
  struct Request {
    int command, reqId, arg1, arg2;
    Json data;
  };
  struct Game {
    Text text;
    int changes = 0;
    std::map<std::string, int> seen;  // by each device, up to which change
  };

  explicit SavedGames(BaseCore& core) : NComm(core) {}
  void initListener() override {}

  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override {
    if (component != COMP_GAME_LIB) return;
    requests.push_back({command, reqId, arg1, arg2, data});
    if (late) {
      unanswered.push_back(requests.back());
    } else {
      answer(requests.back());
    }
  }
  void answerAll() {
    for (const Request& request : std::exchange(unanswered, {})) answer(request);
  }

  void answer(const Request& request) {
    using components::GameLib;
    const std::string name = request.data.get("n").asString();
    const bool loads = request.command == GameLib::GET_STORAGE_DATA;
    const std::string user = request.data.get(loads ? "i" : "u").asString();
    Game& game = gameOf(name, user);
    const bool online = !offline.contains(name);
    Json data = Json::object({{"n", name}, {"i", user}});
    if (loads) {
      if (online) game.seen[name] = game.changes;
      if (online && game.text) data.set("s", *game.text);
      return reply(GameLib::R_GET_STORAGE_DATA, 0, online, game.changes, data);
    }
    const std::string text = request.data.get("s").asString();
    const bool accepted = online && (request.arg1 == 1 || game.seen[name] == game.changes);
    const Text other = game.text;
    if (accepted) game.text = text;
    if (accepted) game.seen[name] = ++game.changes;
    reply(GameLib::R_SET_STORAGE_DATA, request.reqId, accepted, 0, nullptr);
    if (accepted || !online) return;
    game.seen[name] = game.changes;
    data.set("l", Json::list({other.value_or(""), text}));
    reply(GameLib::R_RESOLVE_STORAGE_CONFLICT, 0, true, 0, data);
  }

  void reply(int command, int reqId, bool ok, int arg2, const Json& data) {
    onNativeMessage(COMP_GAME_LIB, command, reqId, ok ? 1 : 2, arg2, data);
  }
  Game& gameOf(const std::string& name, const std::string& user) {
    return games[name.substr(0, name.find('@')) + "/" + user];
  }
  int count(int command) const {
    return static_cast<int>(std::count_if(requests.begin(), requests.end(),
                                          [&](const Request& request) { return request.command == command; }));
  }

  std::map<std::string, Game> games;
  std::vector<Request> requests;
  std::set<std::string> offline;  // devices
  bool late = false;              // answers wait for answerAll()
  std::vector<Request> unanswered;
};

// A running game with the platform core, a folder for storages and the saved games' service, on the test's clock.
class StorageGame : public testing::Test {
 protected:
  struct Core : BaseCore {
    Core() : BaseCore(false) { setNComm(std::make_unique<SavedGames>(*this)); }
  };

  StorageGame() { base::Clock::takeOver(1'700'000'000); }
  ~StorageGame() override { base::Clock::release(); }

  void load(Storage2& storage, bool cloud = false) {
    Storage2::Registry registry;
    registry[storage.getName()] = &storage;
    bool loaded = false;
    Storage2::masterInit(registry, cloud, false, {false, folder}, [&] { loaded = true; });
    settle();
    ASSERT_TRUE(loaded);
  }
  std::unique_ptr<Storage2> open(const std::string& name, const Text& password = {}) {
    auto storage = std::make_unique<Storage2>(name, password, false);
    load(*storage);
    return storage;
  }
  // Long enough for a save, a merge and the save that follows.
  void settle(float seconds = 3) { game.frames(static_cast<int>(seconds * 10), 0.1f); }

  std::string fileText(const std::string& name) const {
    std::stringstream text;
    text << std::ifstream(folder + name, std::ios::binary).rdbuf();
    return text.str();
  }
  void writeFile(const std::string& name, const std::string& text) { std::ofstream(folder + name) << text; }
  bool hasFile(const std::string& name) const { return std::filesystem::exists(folder + name); }

  TestGame game;
  std::string folder = game.app.dataFolder();
  Core core;
  SavedGames& cloud = static_cast<SavedGames&>(core.getNComm());
};

}  // namespace NativeComm::storage2
