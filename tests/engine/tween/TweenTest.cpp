/*
 * Checks tweens, which move values over time, and the sequences, delayed calls, jumps and shakes
 * that go with them. Most of the work is done by one shared system: building a tween registers it
 * there, and pass() steps the system by hand with the same seconds for game time and real time.
 * Tests then look at a lamp's glow, at the object's place or at a journal of callbacks. A Tween is
 * only a name for what the system runs, so it may go stale.
 */
#include <gmock/gmock.h>

#include "base/Random.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/tween/Tweens.h"
#include "tests/engine/core/TestGame.h"

using namespace engine;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

class Lamp : public Component {
 public:
  float glow() const { return glow_; }
  void setGlow(float glow) { glow_ = glow; }
  Color color() const { return color_; }
  void setColor(Color color) { color_ = color; }

 private:
  float glow_ = 0;
  Color color_;
};

class TweenTest : public testing::Test {
 protected:
  TweenTest() { game.app.addSystem<Tweens>(); }
  void pass(float seconds) { Tweens::step(seconds, seconds); }
  std::function<void()> note(std::string word) {
    return [this, word] { journal.push_back(word); };
  }
  std::vector<std::string> take() { return std::exchange(journal, {}); }

  TestGame game;
  Object& object = Object::create("lamp");
  Lamp& lamp = object.add<Lamp>();
  std::vector<std::string> journal;
};

Tween glow(Lamp& lamp, float to, float duration) { return tween(lamp, &Lamp::glow, &Lamp::setGlow, to, duration); }

TEST(EaseTest, FollowsThePublishedCurves) {
  struct Case {
    Ease ease;
    float quarter, half, threeQuarters;
  };
  // At a quarter, an in-out curve has half of what its in curve has at a half: InOutBounce gives
  // (1 - 0.765625) / 2 = 0.1171875. Back and Elastic leave the range of 0 to 1 on the way, so
  // values in between must not be clamped.
  const Case cases[] = {
      {Ease::Linear, 0.25f, 0.5f, 0.75f},
      {Ease::InSine, 0.07612f, 0.29289f, 0.61732f},
      {Ease::OutSine, 0.38268f, 0.70711f, 0.92388f},
      {Ease::InOutSine, 0.14645f, 0.5f, 0.85355f},
      {Ease::OutQuad, 0.4375f, 0.75f, 0.9375f},
      {Ease::InOutQuad, 0.125f, 0.5f, 0.875f},
      {Ease::OutCubic, 0.578125f, 0.875f, 0.984375f},
      {Ease::InOutQuart, 0.03125f, 0.5f, 0.96875f},
      {Ease::InQuint, 0.000977f, 0.03125f, 0.237305f},
      {Ease::OutExpo, 0.823223f, 0.96875f, 0.994476f},
      {Ease::OutCirc, 0.661438f, 0.866025f, 0.968246f},
      {Ease::InBack, -0.0641366f, -0.0876975f, 0.182590f},
      {Ease::OutBack, 0.817410f, 1.0876975f, 1.0641366f},
      {Ease::OutElastic, 0.911612f, 1.015625f, 1.005524f},
      {Ease::OutBounce, 0.472656f, 0.765625f, 0.972656f},
      {Ease::InOutBounce, 0.1171875f, 0.5f, 0.8828125f},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(Enum<Ease>::nameOf(each.ease));
    EXPECT_NEAR(eased(each.ease, 0.25f), each.quarter, 2e-5);
    EXPECT_NEAR(eased(each.ease, 0.5f), each.half, 2e-5);
    EXPECT_NEAR(eased(each.ease, 0.75f), each.threeQuarters, 2e-5);
  }
  for (const auto& [name, ease] : Enum<Ease>::get().values()) {
    EXPECT_NEAR(eased(ease, 0), 0, 1e-6) << name;
    EXPECT_NEAR(eased(ease, 1), 1, 1e-6) << name;
  }
}

TEST_F(TweenTest, MovesAValueAndCallsBackInOrder) {
  glow(lamp, 8, 2).delay(1).onStart(note("start")).onUpdate(note("update")).onComplete(note("complete"));
  lamp.setGlow(4);
  pass(0.5f);
  EXPECT_THAT(take(), ElementsAre());
  lamp.setGlow(6);  // the start value is read after the delay
  // Half a second of the delay is left, so 1 s of the 2 s is played: half-way from 6 to 8.
  pass(1.5f);
  EXPECT_FLOAT_EQ(lamp.glow(), 7);
  EXPECT_THAT(take(), ElementsAre("start", "update"));
  pass(5);
  EXPECT_FLOAT_EQ(lamp.glow(), 8);
  EXPECT_THAT(take(), ElementsAre("update", "complete"));
  pass(1);
  EXPECT_THAT(take(), ElementsAre());
  EXPECT_EQ(Tweens::running(), 0u);
}

TEST_F(TweenTest, EndsExactlyOnceWhateverItsLength) {
  glow(lamp, 3, 0).onComplete(note("value"));
  sequence().onComplete(note("sequence"));
  callAfter(0, note("call")).onComplete(note("called"));
  EXPECT_THAT(journal, ElementsAre()) << "never within the call that makes it";
  // Even a step of no time ends what has no length, in the order of making. 'call' is the action
  // itself, 'called' the end of the tween that carries it.
  pass(0);
  EXPECT_THAT(take(), ElementsAre("value", "sequence", "call", "called"));
  EXPECT_FLOAT_EQ(lamp.glow(), 3);
  pass(1);
  EXPECT_THAT(take(), ElementsAre());
}

TEST_F(TweenTest, ExplicitStartValuesAreWrittenWhenBuilt) {
  lamp.setGlow(5);
  // The start is written although the delay of 10 s has yet to pass; without from() the glow would
  // still be 5.
  glow(lamp, 1, 1).from(0.0f).delay(10);
  EXPECT_FLOAT_EQ(lamp.glow(), 0);
}

TEST_F(TweenTest, LoopsRestartOrGoBackAndForth) {
  struct Case {
    int rounds;
    Loop kind;
    std::vector<float> values;  // every half second
  };
  // Where two rounds meet, a restarting tween already shows the next start, 0 at 1 s, but after
  // the last round it stays at 10. Back and forth, it ends at 0 after an even number of rounds and
  // at 10 after an odd one. With -1 it never ends, so the test has to kill it.
  const Case cases[] = {{2, Loop::Restart, {5, 0, 5, 10, 10}},
                        {2, Loop::BackAndForth, {5, 10, 5, 0, 0}},
                        {3, Loop::BackAndForth, {5, 10, 5, 0, 5, 10}},
                        {-1, Loop::BackAndForth, {5, 10, 5, 0, 5, 10, 5, 0}}};
  for (const Case& each : cases) {
    lamp.setGlow(0);
    const Tween tween = glow(lamp, 10, 1).loops(each.rounds, each.kind);
    for (size_t i = 0; i < each.values.size(); ++i) {
      pass(0.5f);
      EXPECT_FLOAT_EQ(lamp.glow(), each.values[i]) << each.rounds << " rounds, step " << i;
    }
    EXPECT_EQ(tween.running(), each.rounds < 0);
    tween.kill();
  }
}

TEST_F(TweenTest, ByItsSpeedAndByAnAmount) {
  lamp.setGlow(2);
  glow(lamp, 8, 3).speedBased().onComplete(note("there"));  // 6 units at 3 a second
  pass(1);
  EXPECT_FLOAT_EQ(lamp.glow(), 5);
  pass(1);
  EXPECT_FLOAT_EQ(lamp.glow(), 8);
  EXPECT_THAT(take(), ElementsAre("there"));
  glow(lamp, 4, 1).relative();
  pass(1);
  EXPECT_FLOAT_EQ(lamp.glow(), 12);
}

TEST_F(TweenTest, KillNeverCallsAndCompleteCallsAtOnce) {
  const Tween killed = glow(lamp, 10, 1).onComplete(note("killed"));
  pass(0.5f);
  killed.kill();
  pass(1);
  EXPECT_FLOAT_EQ(lamp.glow(), 5);
  EXPECT_FALSE(killed);

  const Tween completed = glow(lamp, 9, 100).delay(100).onStart(note("start")).onComplete(note("complete"));
  // Skips the delay and the whole length, writes the end value and runs both callbacks before it
  // returns.
  completed.complete();
  EXPECT_FLOAT_EQ(lamp.glow(), 9);
  EXPECT_THAT(take(), ElementsAre("start", "complete"));
  completed.complete();
  pass(300);
  EXPECT_THAT(take(), ElementsAre());
}

TEST_F(TweenTest, AStaleNameTouchesNothing) {
  const Tween old = glow(lamp, 1, 0);
  pass(0);
  // If the old name still reached this tween, kill() or complete() would end it, and a time scale
  // of 0 would hold the glow at 1 instead of 5.5.
  const Tween reused = glow(lamp, 10, 1);
  old.kill();
  old.complete();
  old.timeScale(0);
  pass(0.5f);
  EXPECT_TRUE(reused.running());
  EXPECT_FLOAT_EQ(lamp.glow(), 5.5f);
}

TEST_F(TweenTest, EndsWithoutAWordWithItsTargetOrItsLife) {
  glow(lamp, 1, 1).onUpdate(note("life"));
  object.beginNewLife();
  pass(1);
  EXPECT_FLOAT_EQ(lamp.glow(), 0);

  Object& owner = Object::create("owner");
  callAfter(1, note("owned")).owner(owner);
  glow(lamp, 1, 1).onComplete(note("target"));
  Sequence both = sequence();
  both.append(glow(lamp, 1, 1).onComplete(note("inner"))).onComplete(note("sequence"));
  owner.destroy();
  object.destroy();
  both.complete();
  pass(2);
  EXPECT_THAT(take(), ElementsAre("sequence")) << "a sequence goes on without the part that is gone";
}

TEST_F(TweenTest, KeepsItsOwnTimeScaleAndMayIgnoreTheGames) {
  const Tween slow = glow(lamp, 10, 1).timeScale(0.5f);
  float real = 0;
  tweenValue(0.0f, 10, 1, [&](float v) { real = v; }).unscaled();
  // The first number is game time, the second real time. At half speed 0.2 s count as 0.1, so the
  // glow is 1 of 10, while the unscaled tween goes by the 0.5 s.
  Tweens::step(0.2f, 0.5f);
  EXPECT_FLOAT_EQ(lamp.glow(), 1);
  EXPECT_FLOAT_EQ(real, 5);
  EXPECT_FLOAT_EQ(slow.elapsed(), 0.1f);
}

TEST_F(TweenTest, SeeksAndRewindsWithoutAWord) {
  const Tween tween = glow(lamp, 10, 2).onStart(note("start")).onComplete(note("complete"));
  EXPECT_FLOAT_EQ(tween.elapsed(), 0);
  tween.seek(1.5f);
  EXPECT_FLOAT_EQ(lamp.glow(), 7.5f);
  // A time past the end is cut to the end but doesn't complete the tween: after rewind() it still
  // plays in full and calls both callbacks.
  tween.seek(99);
  EXPECT_FLOAT_EQ(lamp.glow(), 10);
  tween.rewind();
  EXPECT_FLOAT_EQ(lamp.glow(), 0);
  EXPECT_THAT(take(), ElementsAre());
  pass(2);
  EXPECT_THAT(take(), ElementsAre("start", "complete"));
}

TEST_F(TweenTest, SequencesPlayTheirPartsInTime) {
  lamp.setGlow(1);
  Sequence s = sequence();
  // join() starts together with the part appended before it, so the first two run from 0 to 1 and
  // from 0 to 2 s. The call stands at the end so far, 2 s, the interval lasts to 3 and the last
  // tween to 5. An empty Tween adds no time.
  s.append(glow(lamp, 3, 1).onComplete(note("up")))
      .join(tweenX(object, 10, 2).onComplete(note("right")))
      .call(note("call"))
      .interval(1)
      .append(glow(lamp, 7, 2))  // from where the first one ended
      .append(Tween())
      .callAt(1.5f, note("at"));
  s.onComplete(note("end"));
  pass(1);
  EXPECT_FLOAT_EQ(lamp.glow(), 3);
  EXPECT_FLOAT_EQ(object.position().x, 5);
  pass(1);
  // Parts are heard in the order of their starts, not of their ends: 'right' began at 0 and comes
  // before the call at 1.5 s, though it ended at 2.
  EXPECT_THAT(take(), ElementsAre("up", "right", "at", "call"));
  pass(2);
  EXPECT_FLOAT_EQ(lamp.glow(), 5);
  EXPECT_THAT(take(), ElementsAre());
  pass(1);
  EXPECT_FLOAT_EQ(lamp.glow(), 7);
  EXPECT_THAT(take(), ElementsAre("end"));
}

// Whatever the times: rounding never leaves the last one a hair before its end.
TEST_F(TweenTest, ASequenceEndsAllItsParts) {
  for (int i = 1; i <= 50; ++i) {
    const float time = static_cast<float>(i) / 7;
    sequence().interval(time).append(glow(lamp, 3, 0.1f / 7).onComplete(note("end")));
    pass(10);
    EXPECT_THAT(take(), ElementsAre("end")) << i;
  }
}

TEST_F(TweenTest, ASequenceMayHaveAnEaseLoopsAndOthersInside) {
  // Up to 4 in a second and on to 6 in another, eased as a whole, there and back.
  Sequence inner = sequence();
  inner.append(glow(lamp, 6, 1));
  Sequence outer = sequence();
  // The ease bends the clock of the whole sequence, inner one included. At 0.875 the first part
  // has reached 3.5; at 1.5 the inner one is half-way from 4 to 6. On the way back it has to
  // return to that 4, which it found when it first started.
  outer.append(glow(lamp, 4, 1)).append(inner).ease(Ease::OutQuad).loops(2, Loop::BackAndForth);
  std::vector<float> seen;
  for (int i = 0; i < 8; ++i) {
    pass(0.5f);
    seen.push_back(lamp.glow());
  }
  // The clock of two seconds stands at 2(1 - (1 - t)^2): 0.875, 1.5, 1.875, 2 and back.
  EXPECT_THAT(seen, ElementsAre(FloatNear(3.5f, 1e-4f), FloatNear(5, 1e-4f), FloatNear(5.75f, 1e-4f), 6,
                                FloatNear(5.75f, 1e-4f), FloatNear(5, 1e-4f), FloatNear(3.5f, 1e-4f), 0));

  outer = sequence();
  outer.append(glow(lamp, 2, 1)).call(note("round")).loops(3);
  // Steps of 0.75 s pass over the ends at 1 and 2 s without landing on them, yet the call is heard
  // once for each round.
  for (int i = 0; i < 4; ++i) pass(0.75f);
  EXPECT_THAT(take(), ElementsAre("round", "round", "round"));
  EXPECT_FLOAT_EQ(lamp.glow(), 2);
}

TEST_F(TweenTest, CallbacksMayDoAnything) {
  Tween second;
  glow(lamp, 1, 1).onUpdate([&] { second.kill(); });
  second = glow(lamp, 1, 1).onComplete(note("second"));
  Tween self;
  self = glow(lamp, 5, 3).onUpdate([&] { self.complete(); }).onComplete(note("self"));
  // This adds tweens in the middle of a step, and the 100 new calls wait for the next one. What it
  // throws is reported as an error and stops neither the step nor its own onComplete.
  callAfter(0, [&] {
    for (int i = 0; i < 100; ++i) callAfter(0, note("made"));
    throw std::runtime_error("broken call");
  }).onComplete(note("after the throw"));
  pass(0.5f);
  EXPECT_THAT(take(), ElementsAre("self", "after the throw"));
  EXPECT_THAT(game.errors, ElementsAre(testing::HasSubstr("broken call")));
  pass(0.5f);
  EXPECT_EQ(take().size(), 100u);
  Tweens::killAll(lamp);
  EXPECT_EQ(Tweens::running(), 0u);
}

TEST_F(TweenTest, TurnsTheShorterWayOrManyTimes) {
  // From 350 to 10 is 20 degrees by way of 360, so half-way is 0.
  object.setAngle(350);
  tweenAngle(object, 10, 1);
  pass(0.5f);
  EXPECT_NEAR(angleBetween(0, object.angle()), 0, 1e-3);
  pass(0.5f);
  EXPECT_NEAR(object.angle(), 10, 1e-3);

  object.setRotation(Quat::aroundY(180) * Quat::aroundZ(10));
  // The amount is relative and isn't shortened: half of -730 from 10 is -355, the same as 5, and
  // the end is -720, the same as 0. The half turn about y has to survive this.
  tweenTurn(object, -730, 1);
  pass(0.5f);
  EXPECT_NEAR(object.angle(), 5, 1e-2);
  pass(0.5f);
  EXPECT_NEAR(angleBetween(0, object.angle()), 0, 1e-2);
  EXPECT_NEAR(object.right().x, -1, 1e-4) << "it still faces left";
}

TEST_F(TweenTest, JumpsInArcsAndLandsWhereItShould) {
  // Two arcs of 2 s, each 3 high, are laid over the straight way. At 1 s that gives a quarter of
  // the rise of 2, plus 3; at 2 s the object touches the line at 1.
  tweenJump(object, {8, 2, 0}, 3, 2, 4);
  pass(1);  // the top of the first arc
  EXPECT_THAT(object.position().x, 2);
  EXPECT_FLOAT_EQ(object.position().y, 0.5f + 3);
  pass(1);
  EXPECT_FLOAT_EQ(object.position().y, 1);
  pass(2);
  EXPECT_EQ(object.position(), Vec3(8, 2, 0));
}

TEST_F(TweenTest, ShakesWithinItsStrengthAndComesBack) {
  base::seedSharedRandom(1);
  // A fixed seed gives the same shake in each run, which the limits on its turns and swings rely
  // on.
  object.setPosition({5, 5, 0});
  shakePosition(object, {2, 0, 0}, 1, {.vibrato = 20, .randomness = 40});
  int turns = 0;
  float before = 5, direction = 0, early = 0, late = 0;
  for (int i = 0; i < 100; ++i) {
    pass(0.01f);
    const Vec3 now = object.position();
    EXPECT_LE(std::abs(now.x - 5), 2);
    EXPECT_FLOAT_EQ(now.y, 5);
    float& most = i < 50 ? early : late;
    most = std::max(most, std::abs(now.x - 5));
    if ((now.x - before) * direction < 0) ++turns;
    // Kept while nothing moves, so that a still step doesn't hide the next turn.
    if (now.x != before) direction = now.x - before;
    before = now.x;
  }
  EXPECT_FLOAT_EQ(object.position().x, 5);
  EXPECT_GE(turns, 17);
  EXPECT_GT(early, 1.2f);
  EXPECT_LT(late, 1.1f);
}

TEST_F(TweenTest, RunsInTheFrameAfterTheRoutines) {
  game.app.start();
  tweenAlpha(lamp, 0, 0.5f);
  game.app.frame(0.25f);
  EXPECT_EQ(lamp.color(), (Color{1, 1, 1, 0.5f}));
  // At a scale of 0 game time stands still, and the tween with it. The scale isn't held by the
  // fixture, so the test sets it back to 1 at its end.
  Time::setScale(0);
  game.app.frame(0.25f);
  game.app.frame(0.25f);
  EXPECT_EQ(lamp.color(), (Color{1, 1, 1, 0.5f}));
  Time::setScale(1);
}

}  // namespace
