/*
 * Times Storage2::commit() on the calling thread, with a save that play() has filled. The clock is
 * taken over first, then the app, a bare core, the storage and its registry are set up, and
 * masterInit() ties them together. Frames run between the commits, outside the timed span.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "NativeComm/BaseCore.h"
#include "NativeComm/storage2/Storage2.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "engine/core/App.h"

namespace NativeComm::storage2 {
namespace {

// The save of a player who has come back for a year: 500 levels, 28 cards, 1,000 events that no server has taken yet.
void play(Storage2& storage) {
  Json levels = Json::object();
  for (int i = 0; i < 500; ++i) {
    // A hundred levels go to each act: i = 234 gives "Act3_34", and i = 499 gives "Act5_99".
    const std::string key = "Act" + std::to_string(i / 100 + 1) + "_" + std::to_string(i % 100);
    levels.set(key + "_l", false);
    levels.set(key + "_c", true);
    // The value runs through 1, 2 and 3, so the levels don't all hold the same one.
    levels.set(key + "_s", i % 3 + 1);
    levels.set(key + "_e", true);
  }
  Json cards = Json::object();
  for (int i = 0; i < 28; ++i) {
    cards.set("card_" + std::to_string(i), Json::object({{"c", i}, {"l", 7}, {"n", false}, {"p", true}}));
  }
  Json events = Json::list();
  for (int i = 0; i < 1000; ++i) {
    events.push(Json::object({{"t", 2},
                              {"i", 1'700'000'000 + i},
                              {"v", i},
                              {"f", i + 5},
                              {"d", "upgrade"},
                              {"p", "shotgun"},
                              {"e", "1.20.3"}}));
  }
  storage.set("wsd", levels).set("pi", Json::object({{"cards", cards}})).set("evnt", events);
}

// What one commit costs the main thread; the rest happens beside it.
void commitYearOldSave(benchmark::State& state) {
  base::Clock::takeOver(1'700'000'000);
  engine::App app({.content = "none"});
  {
    // The core, storage and registry live in this inner block, so they are gone before the clock
    // is released below.
    struct Core : BaseCore {
      Core() : BaseCore(false) {}
    } core;
    Storage2 storage("save", "password", false);
    Storage2::Registry registry;
    // The registry holds a bare pointer. The storage is declared before it and so outlives it.
    registry["save"] = &storage;
    Storage2::masterInit(registry, false, false, {false, app.dataFolder()}, [] {});
    app.frame(0.3f);
    play(storage);
    int32_t count = 0;
    for (auto _ : state) {
      // A new number in each round gives the commit a change to write.
      storage.set("count", ++count);
      const auto start = std::chrono::steady_clock::now();
      storage.commit();
      state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
      // These three frames move the app on by 0.9 seconds between two commits and aren't timed.
      for (int i = 0; i < 3; ++i) app.frame(0.3f);
    }
  }
  base::Clock::release();
}
BENCHMARK(commitYearOldSave)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(200);

}  // namespace
}  // namespace NativeComm::storage2
