#include "tests/GCore/CoreGame.h"

#include <algorithm>
#include <stdexcept>

#include "GCore/core/GTWrapper.h"
#include "GCore/core/ICardMeta.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/StoreManager.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "server/GameServer.h"

namespace kvlib {

// --- stand-ins for the game layer ---

std::vector<ICardMeta> StandInLevel::getCardsReward() {
  std::vector<ICardMeta> result;
  // The ids are looked up at the call, so a test can fill `cards` before there is a core, but each
  // must be an id that the inventory knows.
  for (const auto& [id, count] : cards) result.emplace_back(*GCore::get().getInventory().getCardById(id), count);
  return result;
}

StandInWorld::StandInWorld(std::string id, std::initializer_list<LevelType> types) : id(std::move(id)) {
  for (const LevelType type : types) levels.push_back(std::make_unique<StandInLevel>(type));
}

std::vector<LevelInterface*> StandInWorld::getLevels() {
  std::vector<LevelInterface*> result;
  for (const auto& level : levels) result.push_back(level.get());
  return result;
}

// --- the game ---

CoreGame::CoreGame() {
  base::Clock::takeOver(BEGIN);
  base::Log::mute(true);
  // The listener holds `this`, which is why the destructor has to remove it.
  base::Log::listen([this](base::Log::Level level, const std::string& line) {
    if (level == base::Log::Level::Error) errors.push_back(line);
  });

  constexpr LevelType N = LevelType::Normal;
  for (int act = 1; act <= 5; ++act) addWorld("Act" + std::to_string(act), {N, N, N, N, N, LevelType::Boss});
  addWorld("Challenge1", {LevelType::Challenge, LevelType::Challenge, LevelType::Challenge});
  // The first challenge hangs on the second level of Act1, the first arena level on the third.
  // These are plain pointers, so the levels of Act1 must stay where they are.
  world("Challenge1").levels[0]->unlocker = world("Act1").levels[1].get();
  addWorld("Arena1", {LevelType::Arena, LevelType::Arena, LevelType::Arena});
  world("Arena1").levels[0]->unlocker = world("Act1").levels[2].get();
  for (const auto& level : world("Arena1").levels) level->gold = 150;
  addWorld("Endless1", {LevelType::Endless});
  addWorld("Defense1", {LevelType::Defense});
  addWorld("Try1", {LevelType::TryWeapon, LevelType::TryTrooper});
}

CoreGame::~CoreGame() {
  // Stopping comes first, while the log is still listened to and the clock is still the test's.
  stop();
  base::Log::listen(nullptr);
  base::Log::mute(false);
  base::Clock::release();
}

std::vector<WorldInterface*> CoreGame::worldsToBind() {
  std::vector<WorldInterface*> result;
  for (const auto& each : worlds) result.push_back(each.get());
  return result;
}

void CoreGame::start() { start(Until::WorldsBound); }

void CoreGame::start(Until until) {
  if (app_) throw std::logic_error("the game runs already");
  GCore::destroy();  // tests without a core may have asked for one
  app_ = startApp();
  server::GameServer::startInProcess(data_.path(), GCore::settings().requestKeyText);
  GCore& core = GCore::get();
  core.setGTWrapper(std::make_unique<GTWrapper>());
  if (until == Until::CoreMade) return;

  bool inited = false;
  core.initCore([&] { inited = true; });
  // At most 20 rounds of 0.25 s, so the core has five seconds of game time to report.
  for (int i = 0; i < 20 && !inited; ++i) pass(0.25f);
  if (!inited) throw std::runtime_error("the core doesn't start");
  if (until == Until::CoreInited) return;

  core.setStandardExecution();
  if (until == Until::StandardExecution) return;

  std::vector<ICardDataInterface*> cardList;
  // The core is given bare pointers into cards_, which therefore has to live as long as the core
  // does. The cards cleared here belonged to a core that is already destroyed.
  cards_.clear();
  for (const auto& each : core.getInventory().getAllCards()) {
    cards_.push_back(std::make_unique<StandInCard>(each->getId()));
    cardList.push_back(cards_.back().get());
  }
  core.setWorldData(worldsToBind(), cardList);
  core.getStoreManager().initStore(
      [this](std::shared_ptr<ProductPurchaseResult> result) { purchases.push_back(std::move(result)); });
}

std::unique_ptr<engine::App> CoreGame::startApp() {
  auto app = std::make_unique<engine::App>(engine::App::Options{.content = content_.path(), .data = data_.path()});
  app->start();
  return app;
}

void CoreGame::stop() {
  if (!app_) return;
  // The engine quits while core and server still exist, and the app itself goes last.
  app_->quit();
  GCore::destroy();
  server::GameServer::stopInProcess();
  app_.reset();
}

void CoreGame::pass(float seconds) {
  constexpr float FRAME = 0.05f;
  // Rounds to whole frames: 0.25 s gives 5.5, cut to 5 frames. Even pass(0) runs one frame.
  const int frames = std::max(1, static_cast<int>(seconds / FRAME + 0.5f));
  for (int i = 0; i < frames; ++i) app_->frame(FRAME);
}

void CoreGame::sleep(double seconds) {
  // The last second is left to pass(), so sleep(3600) jumps 3599 s and then runs 20 frames. Less
  // than a second would ask the clock to go back.
  base::Clock::advance(seconds - 1);
  pass(1);
}

StandInWorld& CoreGame::addWorld(std::string id, std::initializer_list<LevelType> types) {
  return *worlds.emplace_back(std::make_unique<StandInWorld>(std::move(id), types));
}

StandInWorld& CoreGame::world(const std::string& id) {
  for (const auto& each : worlds) {
    if (each->id == id) return *each;
  }
  throw std::logic_error("no world " + id);
}

LevelBinder& CoreGame::level(const std::string& world, int index) {
  LevelBinder* found = core().findLevelByWorldAndIndex(world, index);
  if (!found) throw std::logic_error("no level " + std::to_string(index) + " in " + world);
  return *found;
}

std::shared_ptr<EndLevelResult> CoreGame::play(const std::string& world, int index, bool completed, int stars) {
  LevelBinder& played = level(world, index);
  std::shared_ptr<EndLevelResult> result;
  played.preStartLevel([&] { played.startLevel(); });
  pass(60);
  played.endLevelPhaseOne(completed, stars, 80, 60, 50, 10, 100);
  played.endLevelPhaseTwo([&](std::shared_ptr<EndLevelResult> given) { result = std::move(given); });
  // Waits up to five seconds for the account; the result is null if none came, and the caller has
  // to check.
  for (int i = 0; i < 20 && !result; ++i) pass(0.25f);
  return result;
}

ICard& CoreGame::card(const std::string& id) {
  ICard* found = core().getInventory().getCardById(id);
  if (!found) throw std::logic_error("no card " + id);
  return *found;
}

std::vector<std::string> CoreGame::events() {
  std::vector<std::string> result;
  for (const auto& each : core().getTallyforge().getData().entries()) {
    std::string text = base::writeJson(each.value.get("t")) + ":";
    for (const char* key : {"v", "f", "d", "p"}) {
      const Json value = each.value.get(key);
      // Strings go in without quotes and absent keys leave no gap: t 3 with only v 5 and d "x"
      // reads "3: 5 x".
      if (!value.isNull()) text += " " + (value.isString() ? value.asString() : base::writeJson(value));
    }
    result.push_back(text);
  }
  return result;
}

std::vector<std::string> CoreGame::takeEvents() {
  std::vector<std::string> result = events();
  core().getTallyforge().getData().clear();
  return result;
}

}  // namespace kvlib
