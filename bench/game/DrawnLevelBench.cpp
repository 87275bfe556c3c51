// What a person sees and waits for, drawn by the processor alone at 1280x720: benchmarks --benchmark_filter=^Drawn
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>

#include "bench/game/TimedGame.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "game/framework/pools/PoolsCreator.h"
#include "game/levels/SceneInfo.h"
#include "game/player/PlayerStats.h"
#include "ui/framework/ScreenBase.h"

namespace {

// Drawn into memory by one thread, whatever the machine has.
class DrawnGame : public TimedGame {
 public:
  DrawnGame() : TimedGame(onOneThread()) {}
  void drawnFrame() {
    frame();
    glFinish();
  }

 private:
  static Game::Options onOneThread() {
    setenv("LP_NUM_THREADS", "0", 0);
    return {.picture = Game::Picture::Memory, .drawsUnseen = true};
  }
};

double memory() {  // MB, with the driver's code
  size_t whole = 0, used = 0;
  std::ifstream("/proc/self/statm") >> whole >> used;
  return static_cast<double>(used) * 4096 / (1 << 20);
}

// From the start of the program to its first picture: at most 500 ms. Only the first game of a process tells.
void FirstPicture(benchmark::State& state) {
  for (auto _ : state) DrawnGame().drawnFrame();
}
BENCHMARK(FirstPicture)->Name("DrawnFirstPicture")->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

// Ten seconds of a fight against twenty in each part of the country: at most 20 ms a frame, none above 33 ms, and
// 200 MB in all. SAVE_PICTURES=folder keeps some frames, to compare what a change does to them.
void Fight(benchmark::State& state) {
  using Kind = KTV::EnemyAssetType;
  static constexpr Kind KINDS[] = {Kind::ZombieMale01Walking, Kind::ZombieFemaleThrow01, Kind::ZombieMale02,
                                   Kind::ZombieSpecialFast01, Kind::ZombieSpecialFat01,  Kind::ZombieFemaleWeapon01};
  DrawnGame game;
  game.untilHub();
  engine::Assets::only<KTV::UIInstanceMain>()->Manager()->CloseAllScreensAndClearQueue({});
  game.enterLevel(static_cast<size_t>(state.range(0)));
  game.untilFight();
  for (const Kind kind : KINDS) {  // made ready as the level does it with its own
    bool isReady = false;
    engine::Assets::only<KTV::PoolsCreator>()->CreatePool(kind, 4, [&] { isReady = true; });
    game.until([&] { return isReady; });
  }
  const std::string scene = KTV::LevelController::Instance()->CurrentLevel()->GameplayScene()->SceneName();
  state.SetLabel(scene);
  engine::Input::get()->gamepadAxis("rightx", 1);
  engine::Input::get()->gamepadAxis("righttrigger", 1);
  double longest = 0;
  int frames = 0;
  for (auto _ : state) {
    if (frames++ % 120 == 0) {
      for (int i = 0; i < 4; ++i) {
        const float x = (i % 2 ? 5.0f : -5.0f) * (1 + static_cast<float>(i) * 0.1f);
        const float hero = KTV::PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
        TimedGame::send(KINDS[(frames / 120 * 4 + i) % 6], hero + x);
      }
    }
    KTV::PlayerStats::Instance()->ResetHealth();
    const double start = TimedGame::processorSeconds();
    game.drawnFrame();
    longest = std::max(longest, TimedGame::processorSeconds() - start);
    if (const char* folder = std::getenv("SAVE_PICTURES"); folder && frames % 150 == 0) {
      engine::Renderer::get()->savePicture(std::string(folder) + "/" + scene + "_" + std::to_string(frames) + ".png");
    }
  }
  state.counters["longest_ms"] = longest * 1000;
  state.counters["MB"] = memory();
}
BENCHMARK(Fight)->Name("DrawnFight")->DenseRange(0, 4)->Unit(benchmark::kMillisecond)->Iterations(600);

// Twice through the screens of the hub: MB with each of them, and the longest frame, which reads a screen's pictures.
void Hub(benchmark::State& state) {
  static constexpr const char* NAMES[] = {"Home",  "Store", "Daily",    "Inventory",
                                          "Skins", "Modes", "WorldMap", "Settings"};
  DrawnGame game;
  game.untilHub();
  KTV::ScreenManagerBase& manager = *engine::Assets::only<KTV::UIInstanceMain>()->Manager();
  const std::vector<KTV::ScreenBase*> screens = manager.object().allInChildren<KTV::ScreenBase>();
  size_t number = 0;
  double longest = 0;
  std::string each;
  for (auto _ : state) {
    const std::string name = NAMES[number++ % std::size(NAMES)];
    manager.CloseAllScreensAndClearQueue({});
    game.until([&] { return manager.OpenScreensCount() == 0 && !manager.IsAnyScreenAnimating(); });
    manager.OpenScreen(*std::find_if(screens.begin(), screens.end(),
                                     [&](KTV::ScreenBase* screen) { return screen->object().name() == name; }),
                       {}, true);
    for (int i = 0; i < 60; ++i) {
      const double start = TimedGame::processorSeconds();
      game.drawnFrame();
      longest = std::max(longest, TimedGame::processorSeconds() - start);
    }
    each += " " + std::to_string(std::lround(memory()));
  }
  state.SetLabel(each);
  state.counters["longest_ms"] = longest * 1000;
}
BENCHMARK(Hub)->Name("DrawnHub")->Unit(benchmark::kSecond)->Iterations(16);

// An evening of twenty levels, from all parts of the country: MB in each of them. It must not go on growing.
void Evening(benchmark::State& state) {
  DrawnGame game;
  game.untilHub();
  const std::vector<KTV::World*>& parts = KTV::LevelController::Instance()->Worlds();
  size_t number = 0;
  double most = 0;
  std::string each;
  for (auto _ : state) {
    const size_t part = number % parts.size();
    game.enterLevel(part, number / parts.size() * 2 % parts[part]->Levels().size());
    game.untilFight();
    for (int i = 0; i < 120; ++i) game.drawnFrame();
    most = std::max(most, memory());
    each += " " + std::to_string(std::lround(memory()));
    game.leaveLevel();
    ++number;
  }
  state.SetLabel(each);
  state.counters["MB"] = most;
}
BENCHMARK(Evening)->Name("DrawnEvening")->Unit(benchmark::kSecond)->Iterations(20);

}  // namespace
