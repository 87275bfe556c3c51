#include <gmock/gmock.h>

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

TEST_F(GameTime, ASecondControllerRemovesItself) {
  engine::Object& second = engine::Object::create("second");
  second.add<TimeController>();
  EXPECT_TRUE(second.isDestroyed());
  game.frames(2);
  EXPECT_NEAR(TimeController::GameTime(), 2 / 60.0, 1e-6);
}

}  // namespace
