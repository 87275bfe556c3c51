/*
 * Measures the layout of a single text that keeps changing, without a renderer, and then whole
 * frames with a hundred labels whose text stays as it is.
 */
#include <benchmark/benchmark.h>

#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Object.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/text/WorldText.h"

namespace {

using engine::Renderer;

void LayOutACountdown(benchmark::State& state) {  // a label that changes with every frame
  engine::App app({.content = base::gamePath("content")});
  engine::TextLayout layout;
  int second = 0;
  // A new text in each round means that no earlier layout fits. The number isn't held below 60, so
  // the text grows by a digit at 10, 100 and so on.
  for (auto _ : state) layout.set("02:45:" + std::to_string(++second), {}, {0, 0, 400, 100});
}
BENCHMARK(LayOutACountdown)->Unit(benchmark::kMicrosecond);

void DrawAHundredLabels(benchmark::State& state) {  // a full screen: well under a millisecond
  engine::App app({.content = base::gamePath("content")});
  app.addSystem<Renderer>(Renderer::Options{.mode = Renderer::Mode::Memory, .rasterise = false});
  engine::Object::create("eye").add<engine::Camera>();
  for (int i = 0; i < 100; ++i) engine::Object::create("label").add<engine::WorldText>().setText("Chapel Road 2-7");
  // No time passes in these frames.
  for (auto _ : state) app.frame(0);
}
BENCHMARK(DrawAHundredLabels)->Unit(benchmark::kMicrosecond);

}  // namespace
