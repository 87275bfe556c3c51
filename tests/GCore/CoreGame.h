#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "GCore/core/EndLevelResult.h"
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/WorldBinder.h"
#include "GCore/core/WorldInterface.h"
#include "tests/engine/core/TestGame.h"

namespace kvlib {

// A level as the game layer would configure it.
struct StandInLevel : LevelInterface {
  explicit StandInLevel(LevelType type) : type(type) {}
  void setBinder(LevelBinderInterface* given) override { binder = given; }
  int getVersion() override { return 1; }
  bool isBoosterlessLevel() override { return boosterless; }
  LevelType getLevelType() override { return type; }
  LevelBinderInterface* getCampaignUnlockerLevel() override { return unlocker ? unlocker->binder : nullptr; }
  int getGoldReward() override { return gold; }
  int getCrystalsReward() override { return crystals; }
  std::vector<ICardMeta> getCardsReward() override;

  LevelType type;
  bool boosterless = false;
  StandInLevel* unlocker = nullptr;
  int gold = 0, crystals = 0;
  std::vector<std::pair<std::string, int>> cards;  // ids and copies
  LevelBinderInterface* binder = nullptr;
};

struct StandInWorld : WorldInterface {
  StandInWorld(std::string id, std::initializer_list<LevelType> types);
  std::string getId() override { return id; }
  std::vector<LevelInterface*> getLevels() override;
  void setBinder(WorldBinderInterface* given) override { binder = given; }
  void startSimulation(int levelIndex, int hitPercentage) override { simulated = {levelIndex, hitPercentage}; }

  std::string id;
  std::vector<std::unique_ptr<StandInLevel>> levels;
  WorldBinderInterface* binder = nullptr;
  std::pair<int, int> simulated{-1, 0};
};

struct StandInCard : ICardDataInterface {
  explicit StandInCard(std::string id) : id(std::move(id)) {}
  std::string getId() override { return id; }
  std::string id;
};

// The whole game core on a desktop without a window: on a clock that only the test moves, in a folder that goes with
// it, with the game server in the process.
class CoreGame {
 public:
  static constexpr double BEGIN = 1'750'000'000;  // 2025-06-15 15:06:40 UTC, a Sunday; local time is the same

  CoreGame();
  virtual ~CoreGame();

  // The process: from its first line until the worlds are bound, and its end, which writes what is committed.
  void start();
  void stop();
  void restart() {
    stop();
    start();
  }
  // How far start() goes; for tests of the start-up itself.
  enum class Until { CoreMade, CoreInited, StandardExecution, WorldsBound };
  void start(Until until);

  GCore& core() { return GCore::get(); }
  engine::App& app() { return *app_; }
  std::string folder() const { return data_.path(); }  // of the player's files
  TestFolder& content() { return content_; }           // empty but for what the test writes

  void pass(float seconds);    // the game runs
  void sleep(double seconds);  // time passes at once, then the game runs for a second
  void pause() { app_->setPaused(true); }
  void resume() { app_->setPaused(false); }

  StandInWorld& world(const std::string& id);
  StandInWorld& addWorld(std::string id, std::initializer_list<LevelType> types);
  LevelBinder& level(const std::string& world, int index);
  // Plays a level from its first preparation to the account of it.
  std::shared_ptr<EndLevelResult> play(const std::string& world, int index, bool completed = true, int stars = 3);
  ICard& card(const std::string& id);

  // The events that wait for the server, each as "type: v f d p" without what is absent.
  std::vector<std::string> events();
  std::vector<std::string> takeEvents();  // and forgets them

  // "Act1" to "Act5" with six levels each, the last one a boss, then "Challenge1", "Arena1", "Endless1", "Defense1" and
  // "Try1". Bound in this order.
  std::vector<std::unique_ptr<StandInWorld>> worlds;
  std::vector<std::shared_ptr<ProductPurchaseResult>> purchases;  // that the store reported
  std::vector<std::string> errors;                                // that were logged

 protected:
  // Starts the engine; tests of more than the core give it more systems and the game's content.
  virtual std::unique_ptr<engine::App> startApp();
  // What is bound: the stand-ins, unless the game's own content is there.
  virtual std::vector<WorldInterface*> worldsToBind();

 private:
  TestFolder data_, content_;
  std::vector<std::unique_ptr<StandInCard>> cards_;
  std::unique_ptr<engine::App> app_;
};

}  // namespace kvlib
