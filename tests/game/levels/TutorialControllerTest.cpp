// How a tutorial goes through its steps. They write down what happens to them.
#include <gmock/gmock.h>

#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "engine/tween/Tweens.h"
#include "game/levels/tutorial/InstantTutorialStep.h"
#include "game/levels/tutorial/TutorialController.h"
#include "tests/engine/core/TestGame.h"

using testing::IsEmpty;

namespace KTV {

// As a static this string outlives a test, so the fixture empties it before the next one begins.
// All steps write into it, which makes the order of events visible.
static std::string notes;

// Leaves its label at a start, a dot at an update and a bracketed note when it is abandoned.
// Completing writes nothing by itself; it shows in the next label.
class ToldTutorialStep : public TutorialStepBase {
 public:
  void StartStep() override {
    TutorialStepBase::StartStep();
    notes += label_ + " ";
    // A quick step is over before StartStep returns, so the controller is moved on from inside its
    // own call.
    if (isQuick_) CompleteStep();
  }
  void UpdateStep() override { notes += "."; }
  void AbandonStep() override {
    notes += "(" + label_ + " left) ";
    TutorialStepBase::AbandonStep();
  }

 private:
  friend void describe(engine::Type<ToldTutorialStep>& type);
  std::string label_;
  bool isQuick_ = false;
};
void describe(engine::Type<ToldTutorialStep>& type) {
  type.base<TutorialStepBase>();
  type.field("label", &ToldTutorialStep::label_);
  type.field("isQuick", &ToldTutorialStep::isQuick_);
}
static engine::Registered<ToldTutorialStep> registeredTold;

class TutorialSteps : public testing::Test {
 protected:
  TutorialSteps() {
    // C goes back to B when it fails, which is a step of the group before its own. D names no step
    // to go back to.
    game.write("assets/lesson.json5", R"({ in: {
      Running: { RunningTutorialsInfo: {} },
      First: { TutorialStepGroup: { steps: ['#A', '#B'] } }, Second: { TutorialStepGroup: { steps: ['#C', '#D'] } },
      Quick: { TutorialStepGroup: { steps: [{ ToldTutorialStep: { label: 'x', isQuick: true } }, { ToldTutorialStep: { label: 'y', isQuick: true } }] } },
      A: { ToldTutorialStep: { label: 'a' } }, B: { ToldTutorialStep: { label: 'b' } },
      C: { ToldTutorialStep: { label: 'c', replayStepOnFail: '#B' } }, D: { ToldTutorialStep: { label: 'd' } },
    } })");
    game.app.addSystem<engine::Tweens>();
    game.app.start();
    notes.clear();
  }
  ~TutorialSteps() override { EXPECT_THAT(game.errors, IsEmpty()); }

  // The template object is kept in the fixture, so it lives as long as the test does. The two
  // callbacks write "ready " and "done" among the notes of the steps.
  TutorialController& begin(const std::string& groups) {
    made = engine::Template::read("{ TutorialController: { stepGroups: [" + groups + "] } }", "test");
    auto& controller = *engine::Template::instantiate(*made).get<TutorialController>();
    controller.Initialize(
        nullptr, [] { notes += "ready "; }, [] { notes += "done"; });
    controller.StartTutorial();
    return controller;
  }
  static TutorialStepBase& step(const char* name) {
    return *dynamic_cast<TutorialStepBase*>(engine::Assets::find(std::string("lesson/") + name));
  }
  static int running() { return engine::Assets::only<RunningTutorialsInfo>()->RunningTutorialsCount(); }

  TestGame game;
  std::unique_ptr<engine::Object> made;
};

// Both steps end within their own start, so there is no dot between the labels, and all is over
// when begin returns.
TEST_F(TutorialSteps, QuickOnesRunWithinOneCall) {
  const TutorialController& controller = begin("'@lesson/Quick'");
  EXPECT_EQ(notes, "ready x y done");
  EXPECT_TRUE(controller.IsComplete());
  EXPECT_EQ(running(), 0);
}

// No frames run here: the dot after a label is an update that comes along with the start. When C
// fails it is left and B starts again, across the border between the groups, hence index 1.
TEST_F(TutorialSteps, FollowEachOtherAndGoBackWhenOneFails) {
  TutorialController& controller = begin("'@lesson/First', '@lesson/Second'");
  EXPECT_EQ(running(), 1);
  step("A").CompleteStep();
  step("A").CompleteStep();  // late, as when a tap and a key come together
  step("B").CompleteStep();
  step("C").FailStep();
  EXPECT_EQ(controller.CurrentStepIndex(), 1);
  step("B").CompleteStep();
  step("C").CompleteStep();
  step("D").FailStep();  // knows no better place than the beginning
  EXPECT_EQ(notes, "ready a .b .c .(c left) b .c .d .(d left) a .");

  notes.clear();
  controller.SkipToStep(step("A"));  // the first one can't be skipped to
  // Going from A to D starts neither B nor C. Skipping to the step that is already running leaves
  // it and starts it afresh, hence "(d left) d .".
  controller.SkipToStep(step("D"));
  controller.SkipToStep(step("D"));
  EXPECT_EQ(notes, "(a left) d .(d left) d .");
  // The tutorial counts as running until its last step is completed.
  step("D").CompleteStep();
  EXPECT_EQ(running(), 0);
}

}  // namespace KTV
