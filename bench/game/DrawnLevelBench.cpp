// What a person sees and waits for, drawn by the processor alone at 1280x720: benchmarks --benchmark_filter=^Drawn
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <functional>

#include "bench/game/TimedGame.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "game/framework/pools/PoolsCreator.h"
#include "game/levels/SceneInfo.h"
#include "game/player/PlayerStats.h"
#include "tests/ui/framework/ScreenRecords.cpp"  // what its screens are opened with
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

// All screens of the hub, one after the other, as they open, stand and close: no frame above 50 ms, and 180 MB at most.
// LIST_SCREENS=1 tells it of each.
void Hub(benchmark::State& state) {
  DrawnGame game;
  game.untilHub();
  const KTV::UIInstanceMain& hub = *engine::Assets::only<KTV::UIInstanceMain>();
  KTV::ScreenManagerBase& manager = *hub.Manager();
  double longest = 0, most = 0;
  std::string slowest;
  for (auto _ : state) {
    for (KTV::ScreenBase* screen : hub.Screens().All()) {
      double worst = 0;
      const auto pass = [&](const std::function<void()>& begin) {
        double start = TimedGame::processorSeconds();
        begin();
        for (int i = 0; i < 40 || manager.IsAnyScreenAnimating(); ++i) {
          game.drawnFrame();
          const double end = TimedGame::processorSeconds();
          worst = std::max(worst, end - start);
          start = end;
        }
      };
      pass([&] { manager.CloseAllScreensAndClearQueue({}); });
      pass([&] { manager.OpenScreen(screen, recordFor(screen), true); });
      const std::string& name = screen->object().name();
      if (std::getenv("LIST_SCREENS")) std::printf("%-20s %4.0f ms %4.0f MB\n", name.c_str(), worst * 1000, memory());
      most = std::max(most, memory());
      if (worst > longest) slowest = name;
      longest = std::max(longest, worst);
    }
  }
  state.SetLabel("slowest: " + slowest);
  state.counters["longest_ms"] = longest * 1000;
  state.counters["MB"] = most;
}
BENCHMARK(Hub)->Name("DrawnHub")->Unit(benchmark::kSecond)->Iterations(2);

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
