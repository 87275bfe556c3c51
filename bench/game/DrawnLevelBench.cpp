// What a person sees and waits for, drawn by the processor alone at 1280x720: benchmarks --benchmark_filter=^Drawn
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <time.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>

#include "app/Game.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/core/Assets.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PoolManager.h"
#include "game/framework/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/SceneInfo.h"
#include "game/levels/SpawnDatabase.h"
#include "game/levels/World.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "ui/framework/UIInstanceMain.h"

namespace {

using engine::Assets;
using KTV::GameState;

constexpr float FRAME = 1.0f / 60;

// A game that is drawn into memory by one thread, whatever the machine has.
class DrawnGame {
 public:
  DrawnGame() {
    setenv("LP_NUM_THREADS", "0", 0);
    base::Log::mute(true);
    base::Clock::takeOver(1.8e9);
    base::seedSharedRandom(5);
    game_ = std::make_unique<Game>(
        Game::Options{.picture = Game::Picture::Memory, .drawsUnseen = true, .save = Game::Save::Returning});
  }
  ~DrawnGame() {
    game_.reset();
    base::Clock::release();
    base::Log::mute(false);
  }
  void frame() {
    game_->app().frame(FRAME);
    glFinish();
  }
  template <class Condition>
  void until(Condition holds) {
    for (int i = 0; i < 60 * 60; ++i) {
      if (holds()) return;
      frame();
    }
    throw std::runtime_error("the game hangs on its way");
  }
  // The first level of a part of the country; says its scene.
  std::string enter(size_t part) {
    until([] {
      const KTV::ScreenManagerBase* hub = Assets::only<KTV::UIInstanceMain>()->Manager();
      return hub && hub->OpenScreensCount() > 0 && !hub->IsAnyScreenAnimating();
    });
    Assets::only<KTV::UIInstanceMain>()->Manager()->CloseAllScreensAndClearQueue({});
    KTV::LevelController& levels = *KTV::LevelController::Instance();
    KTV::World& world = *levels.Worlds().at(part);
    levels.UpdateCurrentLevel(&world, world.Levels().front());
    Assets::only<KTV::SceneTransitionController>()->OnLevelSelected(*levels.CurrentLevel());
    until([] { return Assets::only<KTV::GameController>()->GameState() == GameState::Gameplay; });
    return levels.CurrentLevel()->GameplayScene()->SceneName();
  }

 private:
  std::unique_ptr<Game> game_;
};

double processorSeconds() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double memory() {  // MB, with the driver's code
  size_t whole = 0, used = 0;
  std::ifstream("/proc/self/statm") >> whole >> used;
  return static_cast<double>(used) * 4096 / (1 << 20);
}

// From the start of the program to its first picture: at most 500 ms. Only the first game of a process tells.
void FirstPicture(benchmark::State& state) {
  for (auto _ : state) DrawnGame().frame();
}
BENCHMARK(FirstPicture)->Name("DrawnFirstPicture")->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

// Ten seconds of a fight against twenty in each part of the country. The aim is 13 ms a frame, none above 33 ms, and
// 200 MB for the whole game. Not there yet: 35 ms a frame on a core of 2.1 GHz, half of it for the pieces of figures,
// which are small, many and lie over each other, and more where new pictures appear.
void Fight(benchmark::State& state) {
  using Kind = KTV::EnemyAssetType;
  static constexpr Kind KINDS[] = {Kind::ZombieMale01Walking, Kind::ZombieFemaleThrow01, Kind::ZombieMale02,
                                   Kind::ZombieSpecialFast01, Kind::ZombieSpecialFat01,  Kind::ZombieFemaleWeapon01};
  DrawnGame game;
  const std::string scene = game.enter(static_cast<size_t>(state.range(0)));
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
        KTV::SpawnDatabase::Instance()
            ->SpawnEnemy(KINDS[(frames / 120 * 4 + i) % 6], engine::Vec3(hero + x, 0))
            ->Initialize(nullptr, KTV::EnemySpawnSource::Wave,
                         KTV::LevelController::Instance()->CurrentLevel()->VisualDatabase(),
                         KTV::WeakSpotPosition::Default);
      }
    }
    KTV::PlayerStats::Instance()->ResetHealth();
    const double start = processorSeconds();
    game.frame();
    longest = std::max(longest, processorSeconds() - start);
    if (const char* folder = std::getenv("SAVE_PICTURES"); folder && frames % 150 == 0) {
      engine::Renderer::get()->savePicture(std::string(folder) + "/" + scene + "_" + std::to_string(frames) + ".png");
    }
  }
  state.counters["longest_ms"] = longest * 1000;
  state.counters["MB"] = memory();
}
BENCHMARK(Fight)->Name("DrawnFight")->DenseRange(0, 4)->Unit(benchmark::kMillisecond)->Iterations(600);

}  // namespace
