// Screens as the game opens them: through their manager, with their steps, sounds and animations.

#include <benchmark/benchmark.h>

#include "base/Log.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Ui.h"
#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/UIInstanceMain.h"

namespace screens_bench {

class BenchScreen : public KTV::ScreenAnimated {
 public:
  void PerformBack() override { CloseSelf(); }
};
class BenchManager : public KTV::ScreenManagerBase {};

// The template text in Hub mentions both types by name, so they are described and registered here.
// Their bases are declared too, since Hub looks the objects up as ScreenManagerBase and
// ScreenBase.
void describe(engine::Type<BenchScreen>& type) { type.base<KTV::ScreenAnimated>(); }
void describe(engine::Type<BenchManager>& type) { type.base<KTV::ScreenManagerBase>(); }
static engine::Registered<BenchScreen> screenRegistered;
static engine::Registered<BenchManager> managerRegistered;

// About 200 widgets on each: a popup with a list of buttons that have captions and icons.
struct Hub {
  explicit Hub(int count) {
    // The systems are added before the app starts, and the screens are built only after that.
    base::Log::mute(true);
    app.addSystem<engine::Renderer>(engine::Renderer::Options{
        .mode = engine::Renderer::Mode::Memory, .width = 1920, .height = 1080, .rasterise = false});
    app.addSystem<engine::Input>(engine::Input::Options{.devices = false});
    app.addSystem<engine::Tweens>();
    app.addSystem<engine::Ui>();
    app.start();
    std::string rows, all;
    // Each row has its own caption, with a price that grows by 7: Row3 reads "Buy 21".
    for (int i = 0; i < 28; ++i) {
      rows += " Row" + std::to_string(i) + ": { use: 'ui/GreenButton', icon: 'ui/icons/gold', text: 'Buy " +
              std::to_string(i * 7) + "' },";
    }
    // With a count of 0 the tree holds just the canvas and its manager, which is the measure that
    // the 35 screens are compared with.
    for (int i = 0; i < count; ++i) {
      all += " Screen" + std::to_string(i) +
             ": { use: 'ui/Screen', BenchScreen: {}, in: { Shade: { use: 'screens/Shade' }, Window: { use: 'ui/Popup',"
             " text: 'Store', in: { Content: { in: { List: { use: 'ui/ScrollList', in: { Content: { in: {" +
             rows + "} } } } } } } } } },";
    }
    tree = engine::Template::read(
        "{ rect: {}, Canvas: {}, BenchManager: { uiInstance: '@screens/Main' }, in: {" + all + "} }", "screens");
    engine::Object& object = engine::Template::instantiate(*tree);
    manager = object.get<KTV::ScreenManagerBase>();
    screens = object.allInChildren<KTV::ScreenBase>();
    for (KTV::ScreenBase* screen : screens) {  // each has been seen once
      screen->Initialize(engine::Assets::only<KTV::UIInstanceMain>());
      screen->SetCanvasActive(true);
    }
    // One frame with every canvas active, so that the work of a first showing is done before
    // anything is measured. The frame after the loop below lets the switching off take effect as
    // well.
    app.frame(1.0f / 60);
    for (KTV::ScreenBase* screen : screens) screen->SetCanvasActive(false);
    app.frame(1.0f / 60);
  }

  // Members are destroyed from the last to the first, so the app, declared before the tree,
  // outlives it. The manager and the screens are plain pointers to objects of the instance and own
  // nothing.
  engine::App app{{.content = base::gamePath("content")}};
  std::unique_ptr<engine::Object> tree;
  KTV::ScreenManagerBase* manager;
  std::vector<KTV::ScreenBase*> screens;
};

void FrameWithClosedScreensOfTheHub(benchmark::State& state) {  // 35 of them: at most 0.1 ms more than without
  Hub hub(static_cast<int>(state.range(0)));
  // Nothing is opened here: the screens exist with their canvases off, and the frame shows what
  // they still cost.
  for (auto _ : state) hub.app.frame(1.0f / 60);
}
BENCHMARK(FrameWithClosedScreensOfTheHub)->Arg(0)->Arg(35)->Unit(benchmark::kMicrosecond);

// To the end of its first frame. At most 5 ms.
void OpenScreenOfTheHub(benchmark::State& state) {
  Hub hub(1);
  for (auto _ : state) {
    // Opening and the first frame are timed together, since work that the opening leaves to the
    // frame belongs to the wait.
    hub.manager->OpenScreen(hub.screens[0], {}, true);
    hub.app.frame(1.0f / 60);
    // Closing and its frame stay out of the measured time, but they must run, or the next round
    // would open a screen that is already open.
    state.PauseTiming();
    hub.manager->CloseScreen(hub.screens[0], false);
    hub.app.frame(1.0f / 60);
    state.ResumeTiming();
  }
}
BENCHMARK(OpenScreenOfTheHub)->Unit(benchmark::kMicrosecond);

}  // namespace screens_bench
