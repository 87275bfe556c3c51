/*
 * Checks the game's own clock and the actions put off until a later frame. An action is requested
 * together with an owner; it runs in the next frame in which time advances, unless it is cancelled
 * or its owner is destroyed or begins a new life. The fixture offers one controller and a caller
 * that counts its runs. The last random test repeats the same requests on a plain list and
 * compares the order of the runs.
 */
#include <gmock/gmock.h>

#include "base/Random.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "tests/engine/core/TestGame.h"

using KTV::TimeController;
using testing::ElementsAre;

namespace {

// Referable, so that it can serve as an owner whose end is noticed.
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
    // Requested while the actions are running, so it waits for a later frame: the count is still 1
    // after this one.
    TimeController::ExecuteDelayedAction(&caller, act);
    // The exception must end up among the game's errors and not stop the frame or the action
    // requested before it.
    TimeController::ExecuteDelayedAction(&caller, [] { throw std::runtime_error("jammed"); });
  });
  TimeController::PauseTimeScale = 0;  // counts from the frame after the next
  game.frames(1);
  EXPECT_EQ(caller.acts, 1);
  game.frames(5);
  EXPECT_EQ(caller.acts, 1);
  TimeController::PauseTimeScale = 1;
  // The first of these two frames still stands still, as a new scale counts one frame late; the
  // second runs the action.
  game.frames(2);
  EXPECT_EQ(caller.acts, 2);
  // Of the nine frames, three advanced: the first, the one after the requests and the last.
  EXPECT_NEAR(TimeController::GameTime(), 3 / 60.0, 1e-6);
  EXPECT_THAT(game.errors, ElementsAre(testing::HasSubstr("jammed")));
}

TEST_F(GameTime, ACancellationTakesBackOneRun) {
  const auto other = std::make_unique<Caller>();
  // Must leave no trace that would swallow the request in the next line.
  TimeController::CancelDelayedAction(&caller, act);  // nothing is pending
  TimeController::ExecuteDelayedAction(&caller, act);
  // A delegate built anew matches, since owner, object and method are the same.
  TimeController::CancelDelayedAction(&caller, base::method<&Caller::act>(&caller));
  TimeController::ExecuteDelayedAction(&caller, act);
  game.frames(2);
  EXPECT_EQ(caller.acts, 1);

  auto gone = std::make_unique<Caller>();
  // The action belongs to caller, which lives on, so only the loss of the owner can keep it from
  // running.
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
  // One request as the plain list sees it. Marked entries stay in their place, which keeps the
  // order of the others.
  struct Run {
    size_t owner, action;
    bool isTakenBack = false, isOutlived = false;
  };
  std::vector<Run> list;
  std::vector<size_t> runs, expected;
  std::vector<engine::Object*> owners;
  for (int i = 0; i < 3; ++i) owners.push_back(&engine::Object::create("owner"));
  std::vector<base::Delegate<void()>> actions;
  // Enters the request on both sides, also when an action makes it during a frame.
  const auto putOff = [&](size_t owner, size_t action) {
    TimeController::ExecuteDelayedAction(owners[owner], actions[action]);
    list.push_back({owner, action});
  };
  for (size_t i = 0; i < 4; ++i) {
    actions.emplace_back([&, i] {
      runs.push_back(i);
      // Action 0 asks for 1 and action 1 asks for 2, which asks for nothing, so these chains end.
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
      // An entry already taken back still matches. A second cancellation of the same pair
      // therefore marks it again and leaves later requests to run.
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
      // The list is emptied before the frame, so that requests made by running actions land in the
      // new list and are expected in a later frame.
      const std::vector<Run> due = standsStill ? std::vector<Run>() : std::exchange(list, {});
      for (const Run& run : due) {
        if (!run.isTakenBack && !run.isOutlived) expected.push_back(run.action);
      }
      game.frames(1, standsStill ? 0 : 0.01f);
      ASSERT_EQ(runs, expected) << "after step " << step;
    }
  }
  // Guards against a pass in which hardly anything ran.
  EXPECT_GT(runs.size(), 1000u);
}

TEST_F(GameTime, ASecondControllerRemovesItself) {
  engine::Object& second = engine::Object::create("second");
  second.add<TimeController>();
  EXPECT_TRUE(second.isDestroyed());
  // Two frames count as two, not twice over for two controllers.
  game.frames(2);
  EXPECT_NEAR(TimeController::GameTime(), 2 / 60.0, 1e-6);
}

}  // namespace
