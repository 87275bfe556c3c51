/*
 * Builds a large save once and measures two costs on it: starting the core again and committing
 * the transactions log. LongPlayedGame starts the game of the tests, fills in levels, cards and
 * events, and commits them so that a restart can find them. Both benchmarks report their own
 * times, one in processor time and one in wall time. They ask isWhole() afterwards, so a run that
 * lost data ends in an error instead of a good number.
 */
#include <benchmark/benchmark.h>
#include <time.h>

#include <chrono>

#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/core/WorldData.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Http.h"
#include "server/Protocol.h"
#include "tests/GCore/CoreGame.cpp"  // benchmarks play the same game as tests

namespace kvlib {
namespace {

// The clock adds up the processor time of all threads of the process, so work that a start hands
// to another thread still counts, while time spent asleep doesn't.
double processorSeconds() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// A player who has come back for a year: 500 levels, all cards, 1,000 events that no server has taken.
class LongPlayedGame : public CoreGame {
 public:
  LongPlayedGame() {
    for (int act = 1; act <= 5; ++act) {
      // New levels go in at the front, so the levels that a world already has stay at its end.
      auto& levels = world("Act" + std::to_string(act)).levels;
      while (levels.size() < 100) levels.insert(levels.begin(), std::make_unique<StandInLevel>(LevelType::Normal));
    }
    start();
    WorldData& data = core().getWorldData();
    for (const auto& each : core().getWorlds()) {
      if (!each->isCampaignWorld()) continue;
      each->unlock();
      each->setSeen();
      for (const auto& level : each->getLevels()) {
        const std::string key = level->getDataKey();
        data.unlock(key);
        data.complete(key);
        data.setStars(key, 3);
        data.setSeen(key);
      }
    }
    for (const auto& each : core().getInventory().getAllCards()) {
      Json record = each->getCardStorage();
      record.set(ICard::PREF_COUNT, 500);
      record.set(ICard::PREF_LEVEL, each->getMaxLevel());
    }
    core().completeTutorial(GCore::TUTORIAL_END_STEP);
    // Nothing is put back after the pushes, so the save gets these events only if this Json shares
    // its contents with the one behind getData(). isWhole() counts them there.
    Json events = core().getTallyforge().getData();
    while (events.size() < 1000) {
      // The size before the push numbers the event, so events that are there already count towards
      // the 1,000. The event at index 10 gets v 10 and f 15.
      const int i = static_cast<int>(events.size());
      events.push(Json::object({{"t", 2},
                                {"i", 1'700'000'000 + i},
                                {"v", i},
                                {"f", i + 5},
                                {"d", "upgrade"},
                                {"p", "w_sg"},
                                {"e", "1.20"}}));
    }
    // startWithYearOldSave() stops this game and starts it again, so the state filled in above has
    // to be committed first.
    core().getTransactionsLog().commit();
    pass(1);
  }
  // Whether it is still that save.
  bool isWhole() {
    return core().getTallyforge().getData().size() >= 1000 && core().getWorldData().getStars("Act5_99") == 3;
  }
};

// From the process's first word to the core until the worlds are bound, in processor time of all threads.
void startWithYearOldSave(benchmark::State& state) {
  LongPlayedGame game;
  for (auto _ : state) {
    // Stopping is left out of the time. In the first round it ends the game that the constructor
    // started.
    game.stop();
    const double before = processorSeconds();
    game.start();
    state.SetIterationTime(processorSeconds() - before);
    if (!game.isWhole()) return state.SkipWithError("the save has lost something");
  }
}
BENCHMARK(startWithYearOldSave)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(30);

// What one commit costs the main thread.
void commitYearOldGame(benchmark::State& state) {
  LongPlayedGame game;
  // Each request to this host gets an error for an answer, so no server takes the events while the
  // commits are timed.
  base::Http::route(server::LOCAL_HOST, [](const base::HttpRequest&) { return base::HttpResponse{.error = "closed"}; });
  int count = 0;
  for (auto _ : state) {
    // The count differs in each round, so each commit has a change to deal with.
    game.core().getTransactionsLog().set("count", ++count);
    game.core().getInventoryInternal().addGold(1, false, false, false);
    const auto start = std::chrono::steady_clock::now();
    game.core().getTransactionsLog().commit();
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    // This time passes after the clock has been read, so work done here isn't part of the commit's
    // cost.
    game.pass(0.5f);
  }
  if (!game.isWhole()) state.SkipWithError("the save has lost something");
}
BENCHMARK(commitYearOldGame)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(100);

}  // namespace
}  // namespace kvlib
