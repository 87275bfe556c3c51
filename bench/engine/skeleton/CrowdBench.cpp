/*
 * Sets up a crowd of animated skeletons once and then times app.frame(), so posing and drawing are
 * measured together. The benchmark's argument turns rasterising on or off.
 */
#include <benchmark/benchmark.h>

#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/Skeletons.h"

// A whole frame with 60 figures on a screen of 1280x720, without and with the pixels that the chip would fill.
namespace {

using namespace engine;

void crowd(benchmark::State& state) {
  App app{{.content = base::gamePath("content")}};
  app.addSystem<Renderer>(Renderer::Options{.mode = Renderer::Mode::Memory, .rasterise = state.range(0) == 1});
  app.addSystem<Skeletons>();
  Object::create("eye").add<Camera>();
  for (int i = 0; i < 60; ++i) {
    Object& object = Object::create("figure");
    // Three rows of 20: figure 25 is in column 5 of row 1, at x = -2.7 and y = -1.5.
    object.setPosition({static_cast<float>(i % 20) * 0.6f - 5.7f, static_cast<float>(i / 20) - 2.5f, 0});
    auto& skeleton = object.add<Skeleton>();
    // Each third figure is a hero, which makes 20 of them beside 40 walkers.
    skeleton.setRig(Rig::get(i % 3 ? "walker" : "hero"));
    // Each starts 0.1 seconds further into the walk than the one before, so the crowd isn't in
    // step.
    skeleton.tracks().set(0, "walk").setTime(static_cast<float>(i) * 0.1f);
  }
  for (auto _ : state) app.frame(1.0f / 60);
}
BENCHMARK(crowd)->ArgName("pixels")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
