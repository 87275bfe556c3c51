#include <gmock/gmock.h>

#include "TestGame.h"
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"

using engine::nextFrame;
using engine::Routine;
using testing::ElementsAre;

namespace {

struct Noted {  // tells when a routine's memory went
  std::vector<std::string>* journal;
  ~Noted() { journal->push_back("freed"); }
};

class Host : public engine::Component {
 public:
  void onFrame() override {
    if (std::exchange(startsInFrame, false)) start(count("in frame ", 2));
  }
  std::vector<std::string> journal;
  bool startsInFrame = false;

  Routine count(std::string name, int frames) {
    for (int i = 0; i < frames; ++i) {
      journal.push_back(name + std::to_string(i));
      co_await nextFrame();
    }
  }
  Routine waitFor(engine::RoutineHandle other) {
    co_await engine::finished(other);
    journal.push_back("after");
  }
  Routine stopsAllFromInside() {
    Noted noted{&journal};
    co_await nextFrame();
    start(count("nested", 5));
    stopAll();
    journal.push_back("goes on to its next wait");
    co_await nextFrame();
    journal.push_back("never");
  }
  Routine fails() {
    Noted noted{&journal};
    co_await nextFrame();
    throw std::runtime_error("jammed");
  }
  Routine waits(float seconds, bool real) {
    if (real) {
      co_await engine::realSeconds(seconds);
    } else {
      co_await engine::seconds(seconds);
    }
    journal.push_back((real ? "real " : "game ") + std::to_string(engine::Time::frame()));
  }
};

class Routines : public testing::Test {
 protected:
  std::vector<std::string> after(int frames, float seconds = 0.1f) {
    game.frames(frames, seconds);
    return std::exchange(host.journal, {});
  }
  TestGame game;
  Host& host = engine::Object::create("host").add<Host>();
};

TEST_F(Routines, RunTheirFirstStepAtOnceThenOneAFrameInOrderOfStart) {
  const auto first = host.start(host.count("a", 2));
  host.start(host.waitFor(first));
  host.start(host.count("b", 2));
  EXPECT_THAT(after(0), ElementsAre("a0", "b0"));
  EXPECT_THAT(after(1), ElementsAre("a1", "b1"));
  EXPECT_THAT(after(1), ElementsAre("after"));
  EXPECT_FALSE(first.running());
}

TEST_F(Routines, EndNoWaitInTheFrameInWhichItBegan) {
  host.startsInFrame = true;
  EXPECT_THAT(after(1), ElementsAre("in frame 0"));
  EXPECT_THAT(after(1), ElementsAre("in frame 1"));
}

TEST_F(Routines, StopAllOfTheirHostFromInside) {
  const auto other = host.start(host.count("other", 5));
  const auto self = host.start(host.stopsAllFromInside());
  after(0);
  EXPECT_THAT(after(1), ElementsAre("other1", "nested0", "goes on to its next wait", "freed"));
  EXPECT_FALSE(other.running() || self.running());
  EXPECT_THAT(after(3), ElementsAre());
}

TEST_F(Routines, AnExceptionEndsOnlyItsOwn) {
  host.start(host.fails());
  host.start(host.count("a", 3));
  EXPECT_THAT(after(2), ElementsAre("a0", "freed", "a1", "a2"));
  EXPECT_THAT(game.errors, ElementsAre(testing::HasSubstr("Host.routine on 'host': jammed")));
}

TEST_F(Routines, WaitInGameTimeOrRealTimeAndAlwaysAFrame) {
  host.start(host.waits(0, false));
  host.start(host.waits(0.25f, false));
  host.start(host.waits(0.25f, true));
  EXPECT_THAT(after(1), ElementsAre("game 1"));
  engine::Time::setScale(0);
  EXPECT_THAT(after(5), ElementsAre("real 3"));
  engine::Time::setScale(1);
  EXPECT_THAT(after(5), ElementsAre("game 8"));
}

TEST_F(Routines, EndWhenTheirObjectIsSwitchedOffOrGone) {
  host.start(host.count("a", 9));
  host.setEnabled(false);  // the component's own switch lets them run
  EXPECT_THAT(after(1), ElementsAre("a0", "a1"));
  host.object().setActive(false);
  host.object().setActive(true);
  EXPECT_THAT(after(1), ElementsAre());
  const auto last = host.start(host.count("b", 9));
  host.object().destroy();
  EXPECT_FALSE(last.running());
}

}  // namespace
