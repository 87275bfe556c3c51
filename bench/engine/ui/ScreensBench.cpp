/*
 * Measures what UI screens cost while closed, while open, when opened, when made anew, and when
 * asked what lies under a point. Screens sets up the app with its systems, reads a store popup as
 * a template, makes the wanted number of copies and leaves them closed. The benchmarks begin from
 * there and switch the Canvas of a copy on or off around app.frame().
 */
#include <benchmark/benchmark.h>

#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Ui.h"

namespace {

using namespace engine;

// About 200 widgets: a popup with a list of buttons that have captions and icons.
class Screens {
 public:
  // The template is read even if count is 0, so that MakeAndOpenScreen() can make its first copy
  // itself. Without a given mode the renderer gets Mode::Nothing. Input runs without devices, so
  // nobody's mouse disturbs a run.
  explicit Screens(int count, Renderer::Mode mode = Renderer::Mode::Nothing) {
    app.addSystem<Renderer>(Renderer::Options{.mode = mode, .width = 1920, .height = 1080, .rasterise = false});
    app.addSystem<Input>(Input::Options{.devices = false});
    app.addSystem<Ui>();
    app.start();
    std::string rows;
    for (int i = 0; i < 28; ++i) {
      rows += " Row" + std::to_string(i) + ": { use: 'ui/GreenButton', icon: 'ui/icons/gold', text: 'Buy " +
              std::to_string(i * 7) + "' },";
    }
    screen = Template::read(
        "{ use: 'ui/Screen', in: { Window: { use: 'ui/Popup', text: 'Store', in: { Content: { in: {"
        " List: { use: 'ui/ScrollList', in: { Content: { in: {" +
            rows + "} } } } } } } } } }",
        "screen");
    for (int i = 0; i < count; ++i) all.push_back(&Template::instantiate(*screen));
    // Each copy is open for one frame and closed for the next, so the work of a first opening is
    // over before a benchmark begins.
    for (Object* each : all) each->get<Canvas>()->setEnabled(true);  // each has been seen once
    app.frame(1.0f / 60);
    for (Object* each : all) each->get<Canvas>()->setEnabled(false);
    app.frame(1.0f / 60);
  }

  // Declared first and so destroyed last, after the template in `screen`.
  App app{{.content = base::gamePath("content")}};
  // The template that copies are made from. It isn't one of the copies in `all`.
  std::unique_ptr<Object> screen;
  std::vector<Object*> all;
};

void FrameWithClosedScreens(benchmark::State& state) {  // 35 of them: at most 0.1 ms more than without
  Screens screens(static_cast<int>(state.range(0)), Renderer::Mode::Memory);
  for (auto _ : state) screens.app.frame(1.0f / 60);
}
// The run with 0 screens is the base to subtract from the run with 35.
BENCHMARK(FrameWithClosedScreens)->Arg(0)->Arg(35)->Unit(benchmark::kMicrosecond);

void FrameWithOpenScreen(benchmark::State& state) {
  Screens screens(1, Renderer::Mode::Memory);
  // The first frame after this is timed too, so opening the screen is part of the first round.
  screens.all[0]->get<Canvas>()->setEnabled(true);
  for (auto _ : state) screens.app.frame(1.0f / 60);
}
BENCHMARK(FrameWithOpenScreen)->Unit(benchmark::kMicrosecond);

// As a game does it: the canvas comes on, texts are filled in, the group takes input; to the end of the first frame.
// At most 5 ms.
void OpenScreen(benchmark::State& state) {
  Screens screens(1, Renderer::Mode::Memory);
  Object& screen = *screens.all[0];
  // Collected once before the loop, as the screen is hidden between rounds but not destroyed.
  const auto labels = screen.allInChildren<Label>();
  int number = 0;
  for (auto _ : state) {
    screen.get<Canvas>()->setEnabled(true);
    // Each label gets another number than in the round before, so its text has to be laid out
    // again. The remainder keeps it to four digits.
    for (Label* label : labels) label->setText("Buy " + std::to_string(++number % 10000));
    screen.get<CanvasGroup>()->setInteractable(true);
    screens.app.frame(1.0f / 60);
    // Closing, with a frame of its own, isn't timed. The next round then opens a screen that has
    // really been closed.
    state.PauseTiming();
    screen.get<Canvas>()->setEnabled(false);
    screen.get<CanvasGroup>()->setInteractable(false);
    screens.app.frame(1.0f / 60);
    state.ResumeTiming();
  }
}
BENCHMARK(OpenScreen)->Unit(benchmark::kMicrosecond);

// One that isn't there yet.
void MakeAndOpenScreen(benchmark::State& state) {
  Screens screens(0, Renderer::Mode::Memory);
  for (auto _ : state) {
    // Here the copy itself is part of the time, unlike in OpenScreen(), where it was made and
    // shown beforehand.
    Object& screen = Template::instantiate(*screens.screen);
    screen.get<Canvas>()->setEnabled(true);
    screens.app.frame(1.0f / 60);
    state.PauseTiming();
    // Destroyed outside the time and in each round, so that the app doesn't fill up with open
    // screens.
    screen.destroy();
    screens.app.frame(1.0f / 60);
    state.ResumeTiming();
  }
}
BENCHMARK(MakeAndOpenScreen)->Unit(benchmark::kMicrosecond);

void FindWhatIsTouched(benchmark::State& state) {
  Screens screens(1);
  screens.all[0]->get<Canvas>()->setEnabled(true);
  // One frame runs with the canvas on before anything is looked up, so the loop times the search
  // alone.
  screens.app.frame(1.0f / 60);
  // The point is the middle of the 1920x1080 screen.
  for (auto _ : state) benchmark::DoNotOptimize(EventSystem::get().objectAt({960, 540}));
}
BENCHMARK(FindWhatIsTouched)->Unit(benchmark::kMicrosecond);

}  // namespace
