#include <gmock/gmock.h>

#include <thread>

#include "TestGame.h"
#include "base/Clock.h"
#include "base/Tasks.h"
#include "engine/core/App.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> heard;

class Listener : public engine::Component {
 public:
  void onRealStep() override { note("real step"); }
  void onStep() override { note("step"); }
  void onFrame() override { note("frame"); }
  void onLateFrame() override { note("late"); }
  void onPause(bool paused) override { note(paused ? "pause" : "resume"); }
  void onFocus(bool focused) override { note(focused ? "focus" : "blur"); }
  void onQuit() override { note("quit"); }
  engine::Routine watch() {
    co_await engine::nextFrame();
    note("routine");
  }

 private:
  static void note(const char* what) { heard.push_back(what); }
};

class Service : public engine::System {
 public:
  void onEvents() override { heard.push_back("events"); }
  void onStep() override { heard.push_back("physics"); }
  void onPose() override { heard.push_back("pose"); }
  void onTweens() override { heard.push_back("tweens"); }
  void onLayout() override { heard.push_back("layout"); }
  void onDraw() override { heard.push_back("draw"); }
  void onStop() override { heard.push_back("stop"); }
};

TEST(App, KeepsTheOrderOfTheFrameAndTellsOfTheDevice) {
  heard.clear();
  {
    TestGame game;
    game.app.addSystem<Service>();
    Listener& listener = engine::Object::create("listener").add<Listener>();
    listener.start(listener.watch());
    const auto after = [&] {
      game.frames(1);
      return std::exchange(heard, {});
    };
    EXPECT_THAT(after(), ElementsAre("events", "real step", "step", "physics", "frame", "pose", "routine", "tweens",
                                     "late", "layout", "draw"));
    game.app.setFocused(false);
    EXPECT_THAT(after(), ElementsAre("blur", "pause", "events"));
    game.app.showAgain();  // another size under a window without the focus
    EXPECT_THAT(after(), ElementsAre("events", "layout", "draw"));
    EXPECT_THAT(after(), ElementsAre("events", "layout", "draw"));
    EXPECT_THAT(after(), ElementsAre("events"));
    game.app.setFocused(true);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("resume", "focus"));
    game.app.quit();
  }
  EXPECT_THAT(heard, ElementsAre("quit", "stop"));
}

TEST(App, RunsAtItsFrameRateUntilSomebodyQuits) {
  class Quitter : public engine::Component {
   public:
    void onFrame() override {
      if (engine::Time::frame() == 6) engine::App::get().quit();
    }
  };
  TestGame game;
  engine::Object::create("quitter").add<Quitter>();
  game.app.setFrameRate(100);
  const double before = base::Clock::steadySeconds();
  game.app.run();
  EXPECT_EQ(engine::Time::frame(), 6);
  EXPECT_GE(base::Clock::steadySeconds() - before, 0.05);
}

TEST(App, OnATestsClockAFrameWaitsForBackgroundWork) {
  TestGame game;
  base::Clock::takeOver(1'000'000);
  bool done = false;
  base::Tasks::run([] { std::this_thread::sleep_for(std::chrono::milliseconds(20)); }, [&] { done = true; });
  game.app.frame(2.5f);
  EXPECT_TRUE(done);
  EXPECT_EQ(base::Clock::unixSeconds(), 1'000'002.5);
  base::Clock::release();
}

TEST(App, RunsAlsoWhereThePlayersFolderCannotBeMade) {
  const TestFolder home;
  home.write("file", "");
  EXPECT_NO_THROW(engine::App({.content = home.path(), .data = home.path("file/game")}));
}

TEST(App, ATestsOwnContentComesFirst) {
  const TestFolder main, extra;
  main.write("scenes/a.json5", "");
  main.write("scenes/deep/b.json5", "");
  extra.write("scenes/a.json5", "");
  const engine::App app({.content = main.path(), .extraContent = extra.path()});
  EXPECT_EQ(app.contentFile("scenes/a.json5"), extra.path("scenes/a.json5"));
  EXPECT_EQ(app.contentFile("scenes/none.json5"), "");
  EXPECT_THAT(app.contentFiles("scenes", ".json5"), ElementsAre("a", "deep/b"));
}

}  // namespace
