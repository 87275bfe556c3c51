#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>

#include "NativeComm/BaseCore.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/storage2/Storage2.h"
#include "base/Clock.h"
#include "tests/engine/core/TestGame.h"

namespace NativeComm::storage2 {

// The platform's saved games behind the bridge: one text for each player and save, with a number that grows with each
// change. A save that doesn't know the latest change is refused and its device gets both copies to merge. Storages of
// several devices share one bridge: "save@1" and "save@2" are the same save.
class SavedGames : public NComm {
 public:
  struct Request {
    int command, reqId, arg1, arg2;
    Json data;
  };
  struct Game {
    Text text;
    int index = 0;
  };

  using NComm::NComm;
  explicit SavedGames(BaseCore& core) : NComm(core) {}
  void initListener() override {}

  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override {
    if (component != COMP_GAME_LIB) return;
    requests.push_back({command, reqId, arg1, arg2, data});
    if (!silent) answer(requests.back());
  }

  void answer(const Request& request) {
    using components::GameLib;
    const std::string name = request.data.get("n").asString();
    const bool loads = request.command == GameLib::GET_STORAGE_DATA;
    const std::string user = request.data.get(loads ? "i" : "u").asString();
    Game& game = games[name.substr(0, name.find('@')) + "/" + user];
    Json data = Json::object({{"n", name}, {"i", user}});
    if (loads) {
      if (game.text && !offline) data.set("s", *game.text);
      return reply(GameLib::R_GET_STORAGE_DATA, 0, !offline, game.index, data);
    }
    const std::string text = request.data.get("s").asString();
    const bool isCurrent = request.arg1 == 1 || request.arg2 == game.index;
    if (!offline && isCurrent) game = {text, game.index + 1};
    reply(GameLib::R_SET_STORAGE_DATA, request.reqId, !offline && isCurrent, 0, nullptr);
    if (offline) return;
    if (isCurrent) {
      // The number of the new state travels with the next load.
      data.set("s", text);
      return reply(GameLib::R_GET_STORAGE_DATA, 0, true, game.index, data);
    }
    data.set("l", Json::list({*game.text, text}));
    reply(GameLib::R_RESOLVE_STORAGE_CONFLICT, 0, true, 0, data);
  }

  void reply(int command, int reqId, bool ok, int arg2, const Json& data) {
    onNativeMessage(COMP_GAME_LIB, command, reqId, ok ? 1 : 2, arg2, data);
  }

  std::map<std::string, Game> games;
  std::vector<Request> requests;
  bool offline = false;
  bool silent = false;  // no answer at all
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
