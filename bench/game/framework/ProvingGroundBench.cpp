#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "base/Clock.h"
#include "engine/core/Object.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/proving/ProvingGround.h"

namespace {

constexpr float FRAME = 1.0f / 60;

// 60 figures with 6 colliders each, 200 shots in the air and 40 crates.
void fill() {
  for (int i = 0; i < 40; ++i) {
    engine::Template::instantiate(engine::Template::load("proving/Crate"), {30.0f + static_cast<float>(i) * 2, 0, 0});
  }
}
void keepShotsFlying() {
  engine::Object& shot = engine::Template::load("proving/Shot");
  while (KTV::PoolManager::GetActivePoolSize("proving/Shot") < 200) {
    const float i = static_cast<float>(KTV::PoolManager::GetActivePoolSize("proving/Shot"));
    KTV::PoolManager::Spawn(shot, engine::Vec3(-4 - i * 0.1f, 2.6f + i * 0.01f));  // over their heads
  }
}

// How many seconds of a busy fight one second of one core brings, without a window: 20 at least.
void ProvingGroundWithoutWindow(benchmark::State& state) {
  base::Clock::takeOver(1.8e9);
  ProvingGround ground({.mode = engine::Renderer::Mode::Nothing}, 60);
  fill();
  for (auto each : state) {
    keepShotsFlying();
    ground.app.frame(FRAME);
  }
  state.counters["times_real_time"] =
      benchmark::Counter(static_cast<double>(state.iterations()) * FRAME, benchmark::Counter::kIsRate);
  base::Clock::release();
}
BENCHMARK(ProvingGroundWithoutWindow)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

// Drawn at 1280 x 720 by the software renderer: 30 frames a second at least.
void ProvingGroundDrawn(benchmark::State& state) {
  base::Clock::takeOver(1.8e9);
  ProvingGround ground({.mode = engine::Renderer::Mode::Memory}, 60);
  fill();
  for (auto each : state) {
    keepShotsFlying();
    ground.app.frame(FRAME);
    glFinish();
  }
  state.counters["fps"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
  base::Clock::release();
}
BENCHMARK(ProvingGroundDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

// From nothing to the first frame.
void FirstFrame(benchmark::State& state) {
  for (auto each : state) {
    ProvingGround ground({.mode = engine::Renderer::Mode::Memory});
    ground.app.frame(FRAME);
    glFinish();
  }
}
BENCHMARK(FirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

}  // namespace
