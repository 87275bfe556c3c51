#include <gmock/gmock.h>

#include <set>

#include "base/Random.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "tests/engine/core/TestGame.h"

using KTV::TimeController;
using testing::ElementsAre;

namespace {

struct Caller : base::Referable {
  void act() { ++acts; }
  int acts = 0;
};

class GameTime : public testing::Test {
 protected:
  TestGame game;
  TimeController& controller = engine::Object::create("time").add<TimeController>();
  Caller caller;
  base::Delegate<void()> act = base::method<&Caller::act>(&caller);
};

TEST_F(GameTime, ActionsRunInTheNextFrameInWhichTimeAdvances) {
  game.frames(1);
  TimeController::ExecuteDelayedAction(&caller, act);
  TimeController::ExecuteDelayedAction(&caller, [&] {
    EXPECT_EQ(caller.acts, 1);  // in order of request
    TimeController::ExecuteDelayedAction(&caller, act);
    TimeController::ExecuteDelayedAction(&caller, [] { throw std::runtime_error("jammed"); });
  });
  TimeController::PauseTimeScale = 0;  // counts from the frame after the next
  game.frames(1);
  EXPECT_EQ(caller.acts, 1);
  game.frames(5);
  EXPECT_EQ(caller.acts, 1);
  TimeController::PauseTimeScale = 1;
  game.frames(2);
  EXPECT_EQ(caller.acts, 2);
  EXPECT_NEAR(TimeController::GameTime(), 3 / 60.0, 1e-6);
  EXPECT_THAT(game.errors, ElementsAre(testing::HasSubstr("jammed")));
}

TEST_F(GameTime, ACancellationTakesBackOneRun) {
  const auto other = std::make_unique<Caller>();
  TimeController::CancelDelayedAction(&caller, act);  // nothing is pending
  TimeController::ExecuteDelayedAction(&caller, act);
  TimeController::CancelDelayedAction(&caller, base::method<&Caller::act>(&caller));
  TimeController::ExecuteDelayedAction(&caller, act);
  game.frames(2);
  EXPECT_EQ(caller.acts, 1);

  auto gone = std::make_unique<Caller>();
  TimeController::ExecuteDelayedAction(gone.get(), act);
  gone.reset();
  game.frames(2);
  EXPECT_EQ(caller.acts, 1);  // its owner went first

  engine::Object& pooled = engine::Object::create("pooled");
  TimeController::ExecuteDelayedAction(&pooled, act);
  pooled.beginNewLife();
  TimeController::ExecuteDelayedAction(&pooled, act);
  game.frames(2);
  EXPECT_EQ(caller.acts, 2);  // only its new user's
}

// Whatever is put off, taken back, outlived and stood still in whatever order: the same runs as from a plain list.
TEST_F(GameTime, PutsOffAsAPlainListWould) {
  struct Run {
    size_t owner, action;
    bool isTakenBack = false, isOutlived = false;
  };
  std::vector<Run> list;
  std::vector<size_t> runs, expected;
  std::vector<engine::Object*> owners;
  for (int i = 0; i < 3; ++i) owners.push_back(&engine::Object::create("owner"));
  std::vector<base::Delegate<void()>> actions;
  const auto putOff = [&](size_t owner, size_t action) {
    TimeController::ExecuteDelayedAction(owners[owner], actions[action]);
    list.push_back({owner, action});
  };
  for (size_t i = 0; i < 4; ++i) {
    actions.emplace_back([&, i] {
      runs.push_back(i);
      if (i < 2) putOff(i, i + 1);  // a later frame's
    });
  }
  base::MersenneTwister random(3);
  const auto any = [&](const auto& of) { return static_cast<size_t>(random.range(0, static_cast<int>(of.size()))); };
  for (int step = 0; step < 5000; ++step) {
    const size_t owner = any(owners), action = any(actions);
    const int deed = random.range(0, 12);
    if (deed < 6) {
      putOff(owner, action);
    } else if (deed < 8) {
      TimeController::CancelDelayedAction(owners[owner], actions[action]);
      const auto isMeant = [&](const Run& run) {
        return run.owner == owner && run.action == action && !run.isOutlived;
      };
      const auto first = std::find_if(list.begin(), list.end(), isMeant);
      if (first != list.end()) first->isTakenBack = true;
    } else if (deed == 8) {
      if (random.range(0, 2)) {
        owners[owner]->beginNewLife();
      } else {
        owners[owner]->destroy();
        owners[owner] = &engine::Object::create("owner");
      }
      for (Run& run : list) run.isOutlived |= run.owner == owner;
    } else {
      const bool standsStill = deed == 9;
      const std::vector<Run> due = standsStill ? std::vector<Run>() : std::exchange(list, {});
      for (const Run& run : due) {
        if (!run.isTakenBack && !run.isOutlived) expected.push_back(run.action);
      }
      game.frames(1, standsStill ? 0 : 0.01f);
      ASSERT_EQ(runs, expected) << "after step " << step;
    }
  }
  EXPECT_GT(runs.size(), 1000u);
}

// Against a plain list, whatever comes in between: pauses, cancellations, owners that go, requests within actions.
TEST_F(GameTime, AnyMixOfActionsRunsAsAPlainListWould) {
  struct Run {
    int owner, action;
    double asked;
  };
  std::vector<Run> list;
  std::set<std::pair<int, int>> cancelled;
  std::vector<std::unique_ptr<Caller>> owners;
  for (int i = 0; i < 4; ++i) owners.push_back(std::make_unique<Caller>());
  std::vector<int> ran, expected;
  std::vector<base::Delegate<void()>> actions;
  base::MersenneTwister random(3);
  const auto ask = [&](int owner, int action) {
    TimeController::ExecuteDelayedAction(owners[static_cast<size_t>(owner)].get(),
                                         actions[static_cast<size_t>(action)]);
    list.push_back({owner, action, TimeController::GameTime()});
  };
  for (int i = 0; i < 4; ++i) {
    actions.emplace_back([&, i] {
      ran.push_back(i);
      if (i == 0) ask(1, 2);
    });
  }

  for (int frame = 0; frame < 3000; ++frame) {
    for (int step = random.range(0, 4); step > 0; --step) {
      const int owner = random.range(0, 4), action = random.range(0, 4);
      const bool isPending = std::any_of(list.begin(), list.end(),
                                         [&](const Run& run) { return run.owner == owner && run.action == action; });
      if (random.range(0, 3) > 0) {
        if (!isPending) ask(owner, action);
      } else {
        TimeController::CancelDelayedAction(owners[static_cast<size_t>(owner)].get(),
                                            actions[static_cast<size_t>(action)]);
        if (isPending) cancelled.insert({owner, action});
      }
    }
    if (random.range(0, 20) == 0) {
      const int gone = random.range(0, 4);
      owners[static_cast<size_t>(gone)] = std::make_unique<Caller>();
      std::erase_if(list, [&](const Run& run) { return run.owner == gone; });
      std::erase_if(cancelled, [&](const auto& pair) { return pair.first == gone; });
    }
    TimeController::PauseTimeScale = random.range(0, 4) == 0 ? 0 : 1;
    const std::vector<Run> before = std::exchange(list, {});
    const double time = TimeController::GameTime();
    game.frames(1);
    const bool isMoving = TimeController::GameTime() > time;
    for (const Run& run : before) {
      if (isMoving && !cancelled.erase({run.owner, run.action})) expected.push_back(run.action);
    }
    if (!isMoving) list.insert(list.begin(), before.begin(), before.end());
    ASSERT_EQ(ran, expected) << "in frame " << frame;
  }
  EXPECT_GT(ran.size(), 1000u);
}

TEST_F(GameTime, ASecondControllerRemovesItself) {
  engine::Object& second = engine::Object::create("second");
  second.add<TimeController>();
  EXPECT_TRUE(second.isDestroyed());
  game.frames(2);
  EXPECT_NEAR(TimeController::GameTime(), 2 / 60.0, 1e-6);
}

}  // namespace
