#include "engine/core/App.h"

#include <stdlib.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <set>
#include <stdexcept>
#include <thread>
#include <vector>

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Tasks.h"
#include "engine/core/Assets.h"
#include "engine/core/Layers.h"
#include "engine/core/Routines.h"
#include "engine/core/SceneLoading.h"
#include "engine/core/Template.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace engine {

namespace {

constexpr float LONGEST_FRAME = 0.333f;
constexpr double LONGEST_GOODBYE = 5;  // seconds
constexpr int MOST_STEPS = 40;  // in one frame; a device that can't keep up slows the game down instead of choking

App* running = nullptr;

// Cuts passing time into fixed steps.
class Stepper {
 public:
  template <class Step>
  void advance(float delta, Step step) {
    waiting_ += delta;
    for (int i = 0; i < MOST_STEPS && waiting_ >= Time::fixedStep(); ++i) {
      waiting_ -= Time::fixedStep();
      step();
    }
    waiting_ = std::min(waiting_, static_cast<double>(Time::fixedStep()));
  }

 private:
  double waiting_ = 0;
};

std::string newTemporaryFolder() {
  std::string path = (std::filesystem::temp_directory_path() / "duskmarrow-XXXXXX").string();
  if (!mkdtemp(path.data())) throw std::runtime_error("can't make a temporary folder");
  return path;
}

}  // namespace

struct App::State {
  std::vector<std::unique_ptr<System>> systems;
  Stepper realSteps, gameSteps;
  int frameRate = 60;
  bool paused = false;
  bool focused = true;
  int picturesToShow = 0;  // whatever they show
  bool ownsData = false;
};

App::App(Options options) : options_(std::move(options)), state_(std::make_unique<State>()) {
  if (running) throw std::logic_error("the game runs already");
  state_->ownsData = options_.data.empty();
  if (state_->ownsData) options_.data = newTemporaryFolder();
  std::error_code ignored;  // whoever saves there makes it again, and says so when he can't
  std::filesystem::create_directories(options_.data, ignored);
  if (!options_.data.ends_with('/')) options_.data += '/';
  running = this;
  Time::reset();
}

App::~App() {
  quit();
  base::Tasks::waitUntilIdle(LONGEST_GOODBYE);  // what was saved just now reaches the disk
  base::Tasks::deliver();
  World::get().destroyScene(true);
  World::get().freeDestroyed();
  SceneLoading::reset();
  Assets::unloadAll();
  Template::forgetAll();
  for (auto it = state_->systems.rbegin(); it != state_->systems.rend(); ++it) {
    base::guarded("stopping a service", [&] { (*it)->onStop(); });
  }
  while (!state_->systems.empty()) state_->systems.pop_back();
  Layers::forget();
  if (state_->ownsData) {
    std::error_code ignored;
    std::filesystem::remove_all(options_.data, ignored);
  }
  running = nullptr;
}

App& App::get() {
  if (!running) throw std::logic_error("the game is not running");
  return *running;
}
bool App::exists() { return running != nullptr; }

void App::add(std::unique_ptr<System> system) { state_->systems.push_back(std::move(system)); }

void App::eachSystem(const std::function<void(System&)>& visit) const {
  for (const auto& system : state_->systems) visit(*system);
}

void App::start() {
  eachSystem([](System& system) { system.onStart(); });
  Assets::loadAll();
}

void App::frame(float realSeconds) {
  if (base::Clock::isTakenOver()) {
    base::Clock::advance(realSeconds);
    base::Tasks::waitUntilIdle();
  }
  const auto tellSystems = [this](const char* place, void (System::*hook)()) {
    for (const auto& system : state_->systems) base::guarded(place, [&] { ((*system).*hook)(); });
  };
  World& world = World::get();
  if (state_->paused) {  // the device holds the game; only its events are heard
    tellSystems("device events", &System::onEvents);
    if (showsAgain()) {
      tellSystems("layout", &System::onLayout);
      tellSystems("drawing", &System::onDraw);
      --state_->picturesToShow;
    }
    return;
  }

  Time::beginFrame(std::clamp(realSeconds, 0.0f, LONGEST_FRAME));
  base::Tasks::deliver();
  world.runStarts();
  tellSystems("device events", &System::onEvents);

  const float gameTime = Time::delta();
  Time::inStep(true);
  state_->realSteps.advance(Time::realDelta(),
                            [&] { world.run(Hook::RealStep, [](Component& component) { component.onRealStep(); }); });
  state_->gameSteps.advance(gameTime, [&] {
    world.run(Hook::Step, [](Component& component) { component.onStep(); });
    tellSystems("fixed step", &System::onStep);
  });
  Time::inStep(false);

  world.run(Hook::Frame, [](Component& component) { component.onFrame(); });
  tellSystems("pose", &System::onPose);
  Routines::get().step();
  tellSystems("tweens", &System::onTweens);
  world.run(Hook::LateFrame, [](Component& component) { component.onLateFrame(); });
  tellSystems("layout", &System::onLayout);
  tellSystems("drawing", &System::onDraw);
  if (showsAgain()) --state_->picturesToShow;
  world.freeDestroyed();
  SceneLoading::advance();
}

void App::run() {
  double last = base::Clock::steadySeconds();
  while (!quitting_) {
    const double now = base::Clock::steadySeconds();
    frame(static_cast<float>(now - last));
    last = now;
    const int rate = state_->paused ? 20 : state_->frameRate;
    const double left = now + 1.0 / rate - base::Clock::steadySeconds();
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
  }
}

void App::setFrameRate(int framesPerSecond) { state_->frameRate = framesPerSecond; }

void App::quit() {
  if (quitting_) return;
  quitting_ = true;
  World::get().tellAll("onQuit", [](Component& component) { component.onQuit(); });
}

void App::setPaused(bool paused) {
  if (state_->paused == paused) return;
  state_->paused = paused;
  World::get().tellAll("onPause", [&](Component& component) { component.onPause(paused); });
  eachSystem([&](System& system) { base::guarded("pause", [&] { system.onPause(paused); }); });
}

// Twice: the first may still go to a buffer of the old size.
void App::showAgain() { state_->picturesToShow = 2; }
bool App::showsAgain() const { return state_->picturesToShow > 0; }

void App::setFocused(bool focused) {
  if (state_->focused == focused) return;
  state_->focused = focused;
  if (focused && !options_.runInBackground) setPaused(false);
  World::get().tellAll("onFocus", [&](Component& component) { component.onFocus(focused); });
  if (!focused && !options_.runInBackground) setPaused(true);
}

std::string App::contentFile(const std::string& path) const {
  for (const std::string* folder : {&options_.extraContent, &options_.content}) {
    if (folder->empty()) continue;
    const std::filesystem::path file = std::filesystem::path(*folder) / path;
    if (std::filesystem::is_regular_file(file)) return file.string();
  }
  return "";
}

std::vector<std::string> App::contentFiles(const std::string& folder, const std::string& ending) const {
  std::set<std::string> found;
  for (const std::string* content : {&options_.extraContent, &options_.content}) {
    const std::filesystem::path top = std::filesystem::path(*content) / folder;
    if (content->empty() || !std::filesystem::is_directory(top)) continue;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
      const std::string name = entry.path().lexically_relative(top).string();
      if (entry.is_regular_file() && name.ends_with(ending)) found.insert(name.substr(0, name.size() - ending.size()));
    }
  }
  return {found.begin(), found.end()};
}

}  // namespace engine
