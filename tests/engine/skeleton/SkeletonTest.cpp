/*
 * Checks a skeleton's animation over time: loading, curves, fades, layered tracks, news to
 * listeners, travel and followers. The fixture loads one rig with its animations and notes what
 * the tracks tell in a journal, which tests empty and compare. Tests either call advance(), which
 * moves the tracks, and deliver(), which sends the news gathered, or run whole frames with
 * game.app.frame(). A start by set() and an end by clear() are told within the call. Angles read
 * from bones have the opposite sign of those in the files.
 */
#include <gmock/gmock.h>

#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/skeleton/BoneFollower.h"
#include "engine/skeleton/RootMotion.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/Skeletons.h"
#include "engine/tween/Tweens.h"
#include "tests/engine/core/TestGame.h"

using namespace engine;
using testing::ElementsAre;
using testing::FloatNear;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// An arm on a body. Units and angles as files have them: y down, clockwise.
const char* const RIG = R"({ mix: 0.2,
  bones: { body: { at: [0, -100] }, arm: { parent: 'body', at: [50, 0], angle: 10 }, aim: { parent: 'arm', at: [100, 0] } },
})";
// Keys give absolute values, not offsets from the rig: 'rest' has the arm at 30, read back as -30,
// although the rig has it at 10. 'death' writes no bones, so under it the arm returns to the rig's
// -10.
const char* const ANIMATIONS = R"({ animations: {
  rest: { length: 1, bones: { arm: { angle: [[0, 30]] } } },
  turn: { length: 1, bones: { arm: { angle: [[0, 0, 'linear'], [1, 100]] } } },
  far: { length: 1, mix: 0.5, bones: { arm: { angle: [[0, 350]] }, body: { x: [[0, 40]] } } },
  walk: { length: 0.5, loop: true, travel: 100, events: [[0, 'step'], [0.25, 'other']], bones: { body: { y: [[0, 0]] } } },
  jump: { length: 1, travel: { y: [[0, 0, 'linear'], [1, -300]] } },
  hit: { track: 3, length: 0.3, mix: 0.1, events: [[0.3, 'late']], bones: { arm: { angle: [[0, -50]] } } },
  death: { length: 0.4, mix: 0, clears: true },
  curves: { length: 4, bones: {
    body: { x: [[0, 0, 'in'], [1, 100, 'out'], [2, 0, 'hold'], [3, 50]] },
    arm: { scale_x: [[0, 0], [1, 3], [3, 4], [4, 4]] } } },
  round: { length: 2, loop: true, bones: { arm: { scale_x: [[0, 0], [1, 2], [1.5, 1], [2, 0]] } } },
} })";

class SkeletonTest : public testing::Test {
 protected:
  SkeletonTest() {
    game.write("rigs/doll.rig.json5", RIG);
    game.write("rigs/doll.anim.json5", ANIMATIONS);
    game.app.addSystem<Tweens>();
    game.app.addSystem<Skeletons>();
    skeleton.setRig(Rig::get("doll"));
    tracks().start.add([this](TrackEntry& e) { journal.push_back("start " + e.name()); });
    tracks().event.add([this](TrackEntry& e, const std::string& event) { journal.push_back(e.name() + ":" + event); });
    tracks().complete.add([this](TrackEntry& e) { journal.push_back("complete " + e.name()); });
    tracks().end.add([this](TrackEntry& e) { journal.push_back("end " + e.name()); });
  }
  Tracks& tracks() { return skeleton.tracks(); }
  float arm() { return skeleton.bone("arm").angle(); }
  std::vector<std::string> take() { return std::exchange(journal, {}); }

  TestGame game;
  Object& object = Object::create("doll");
  Skeleton& skeleton = object.add<Skeleton>();
  std::vector<std::string> journal;
};

TEST_F(SkeletonTest, BrokenFilesNameTheirPlace) {
  const std::string bones = "{ bones: { a: {} } }", none = "{ animations: {} }";
  const auto animation = [](const std::string& text) { return "{ animations: {\n w: { length: 1, " + text + " } } }"; };
  const struct {
    std::string rig, animations, error;
  } cases[] = {
      {"{ bones: {\n a: { parent: 'b' } } }", none, "bad.rig.json5:2: there is no bone 'b' so far"},
      {"{ bones: { a: {} },\n slots: [{ name: 'a' }] }", none, "bad.rig.json5:2: there is no picture 'a'"},
      {"{ bones: { a: { angel: 3 } } }", none, "did you mean 'angle'?"},
      {bones, animation("bones: { b: {} }"), "bad.anim.json5:2: there is no bone 'b'"},
      {bones, animation("bones: { a: { x: [[0, 1], [0, 2]] } }"), "in order of time"},
      {bones, animation("bones: { a: { x: [[0, 1, 'slow']] } }"), "'slow' is none of"},
      {bones, animation("events: [[1.5, 'late']]"), "has no such time"},
      {bones, animation("track: 1e30"), "expected a whole number"},
      {bones, animation("slots: { a: {} }"), "no slot 'a'"},
  };
  int number = 0;
  for (const auto& each : cases) {
    // Each case reuses the name 'bad', so a rig already loaded under it must be dropped for the
    // new text to be read.
    Rig::forgetAll();
    game.errors.clear();
    game.write("rigs/bad.rig.json5", each.rig);
    game.write("rigs/bad.anim.json5", each.animations);
    EXPECT_EQ(Rig::get("bad")->bones().size(), 1u) << "a stand-in";
    EXPECT_THAT(game.errors, ElementsAre(HasSubstr(each.error))) << "case " << number;
    ++number;
  }
}

TEST_F(SkeletonTest, CurvesFollowTheirEases) {
  // Clears the tracks first, so that nothing fades, then poses at an exact time without advancing.
  // The factor of 100 leads back to the units of the file.
  const auto at = [this](const char* animation, float time) {
    tracks().clear();
    tracks().set(0, animation).setTime(time);
    skeleton.refresh();
    return std::pair(skeleton.bone("body").position().x * 100, skeleton.bone("arm").scale().x);
  };
  EXPECT_FLOAT_EQ(at("curves", 0.5f).first, 25);  // in: u^2
  EXPECT_FLOAT_EQ(at("curves", 1.5f).first, 25);  // out: 1 - (1 - u)^2 of the way down
  EXPECT_FLOAT_EQ(at("curves", 2.9f).first, 0);   // hold
  EXPECT_FLOAT_EQ(at("curves", 3.5f).first, 50);  // after the last key
  // The slope at 1 is the harmonic mean of 3 and 0.5, so half-way: 1.5 - 0.857143 / 8; at 3 it is flat.
  EXPECT_NEAR(at("curves", 0.5f).second, 1.5f - 0.857143f / 8, 1e-5);
  // Half-way between keys h seconds apart, a cubic with end slopes a and b is the mean of both
  // values plus h(a - b) / 8. Here the mean of 3 and 4 is 3.5, h is 2, a is 2 / (1/3 + 1/0.5) =
  // 0.857143 and b is 0.
  EXPECT_NEAR(at("curves", 2).second, 3.5f + 0.857143f * 2 / 8, 1e-5);
  // Round the seam: before 0 it falls, after it rises, so it is flat there; at 1.5 it falls by 2 a second.
  EXPECT_NEAR(at("round", 0.5f).second, 1, 1e-5);
  EXPECT_NEAR(at("round", 1.75f).second, 0.5f - 2 * 0.5f / 8, 1e-5);
}

// At a share u of its mix a fade has the weight 3u^2 - 2u^3, so 0.15625 at a quarter and 0.5 at
// half. After 0.05 s 'turn' stands at -5, and the arm has gone 0.15625 of the 25 degrees from -30.
TEST_F(SkeletonTest, ANewAnimationFadesFromWhatItsTrackShowed) {
  tracks().set(0, "rest");
  tracks().advance(0.1f);
  EXPECT_FLOAT_EQ(arm(), -30) << "a figure that appears has nothing to fade from";
  tracks().set(0, "turn");
  tracks().advance(0.05f);  // a quarter of the mix: 3/16 - 2/64
  EXPECT_NEAR(arm(), -30 + 25 * 0.15625f, 1e-4);
  tracks().set(0, "far");  // at 350, so 10 the other way round: from what showed last, over half a second
  tracks().advance(0.25f);
  EXPECT_NEAR(arm(), (-30 + 25 * 0.15625f + 10) / 2, 1e-4);
  tracks().advance(0.25f);
  EXPECT_NEAR(angleBetween(0, arm()), 10, 1e-4);
  EXPECT_FLOAT_EQ(skeleton.bone("body").position().x, 0.4f);
  tracks().set(0, "rest");  // writes no x, which goes back to where the rig has it
  tracks().advance(0.1f);
  EXPECT_NEAR(skeleton.bone("body").position().x, 0.2f, 1e-5);
}

TEST_F(SkeletonTest, HigherTracksWriteOverLowerOnesUntilTheyAreEmptied) {
  tracks().set(0, "rest");
  tracks().advance(0.1f);
  // 'hit' fades in over its own 0.1 s, so at 0.05 s the arm is half-way from -30 to 50. The queued
  // emptying starts at its end, 0.3 s, and takes the rig's 0.2 s, so at 0.4 s the arm is half-way
  // back.
  tracks().set(3, "hit");
  tracks().queueEmpty(3);
  tracks().advance(0.05f);
  EXPECT_FLOAT_EQ(arm(), 10) << "half-way from what the track below shows";
  tracks().advance(0.2f);
  EXPECT_FLOAT_EQ(arm(), 50);
  tracks().advance(0.15f);  // it ended 0.1 s ago
  EXPECT_NEAR(arm(), 10, 1e-3);
  EXPECT_FALSE(tracks().current(3)) << "a track that fades out plays nothing";
  tracks().advance(0.1f);
  EXPECT_FLOAT_EQ(arm(), -30);
}

// A pose replaces only what a track writes: 'far' sets the body's x to 0.4 but leaves its y of 3
// and the aim's angle to the game. The x of 3 that the game had set is not kept: emptying the
// track yields the rig's 0.
TEST_F(SkeletonTest, WhatNoTrackWritesKeepsTheGamesValue) {
  Bone aim = skeleton.bone("aim"), body = skeleton.bone("body");
  aim.setAngle(20);
  body.setPosition({3, 3});
  tracks().set(0, "far");
  tracks().advance(1);
  EXPECT_FLOAT_EQ(aim.angle(), 20);
  EXPECT_FLOAT_EQ(body.position().x, 0.4f);
  EXPECT_FLOAT_EQ(body.position().y, 3);
  body.setX(5);
  EXPECT_FLOAT_EQ(body.position().x, 5) << "shows until the next pose";
  tracks().setEmpty(0, 0);
  tracks().advance(0.1f);
  EXPECT_FLOAT_EQ(body.position().x, 0) << "what a track wrote goes back to the rig's value";
}

TEST_F(SkeletonTest, TellsWhatHappensInOrder) {
  tracks().set(0, "walk");
  EXPECT_THAT(take(), ElementsAre("start walk")) << "within the call";
  const auto frame = [this](float seconds) {
    tracks().advance(seconds);
    EXPECT_THAT(journal, IsEmpty());
    tracks().deliver();
    return take();
  };
  EXPECT_THAT(frame(0.1f), ElementsAre("walk:step"));
  skeleton.refresh();
  EXPECT_THAT(frame(0), IsEmpty()) << "no time, no news";
  // Goes from 0.1 to 1.3 s, past the ends of two rounds at 0.5 and 1. At such a seam the old round
  // completes before the new one sends its step.
  EXPECT_THAT(frame(1.2f), ElementsAre("walk:other", "complete walk", "walk:step", "walk:other", "complete walk",
                                       "walk:step", "walk:other"));
  // At 1.5 s 'hit' takes over, so the round completes but sends no further step. 'rest' follows
  // 0.1 s after the end of 'hit', which is 0.4 s after its start.
  tracks().queue(0, "hit", false);  // at the end of this round, after 0.2 s; then 0.3 s long
  tracks().queue(0, "rest", false, 0.1f);
  EXPECT_THAT(frame(0.25f), ElementsAre("complete walk", "start hit"));
  EXPECT_THAT(frame(0.1f), ElementsAre("end walk")) << "when the next one has taken over";
  EXPECT_THAT(frame(0.2f), ElementsAre("hit:late", "complete hit"));
  EXPECT_THAT(frame(0.2f), ElementsAre("start rest"));
  // The fade from 'hit' is over long before 'rest' completes at 1 s, yet within one step the news
  // of the new animation comes first.
  EXPECT_THAT(frame(2), ElementsAre("complete rest", "end hit"));
  EXPECT_THAT(frame(2), IsEmpty()) << "it holds";
  tracks().set(0, "walk");
  tracks().set(0, "death");
  EXPECT_THAT(take(), ElementsAre("start walk", "start death"));
  // 'death' has a mix of 0, so both animations before it end in the next step, the older one
  // first.
  EXPECT_THAT(frame(0.1f), ElementsAre("end rest", "end walk"));
  tracks().clear(0);
  EXPECT_THAT(take(), ElementsAre("end death"));
  EXPECT_FALSE(tracks().current(0));
}

TEST_F(SkeletonTest, CallbacksMayChangeTheTracks) {
  // 'hit' is through as well, but track 0 is heard first and its listener clears track 3, so 'hit'
  // is only heard to end. The entry's own listener runs before those on the tracks, hence
  // 'complete turn' comes last.
  base::Ref<TrackEntry> hit(&tracks().set(3, "hit"));
  tracks().set(0, "turn").complete.add([this](TrackEntry&) {
    tracks().clear();
    tracks().set(0, "rest");
  });
  take();
  tracks().advance(1);  // both are through in this frame; the first to be heard clears the other
  tracks().deliver();
  EXPECT_THAT(take(), ElementsAre("end turn", "end hit", "start rest", "complete turn"));
  EXPECT_FALSE(hit);
  EXPECT_EQ(tracks().current(0)->name(), "rest");
}

TEST_F(SkeletonTest, AFigureThatGoesBackToItsPoolHearsNoMore) {
  // The journal's listener was added earlier, so 'step' is still noted. Going inactive drops the
  // 'other' due at 0.25 s in the same frame, and it isn't sent later either.
  tracks().event.add([this](TrackEntry&, const std::string&) { object.setActive(false); });
  tracks().set(0, "walk");
  take();
  game.app.frame(0.3f);
  EXPECT_THAT(take(), ElementsAre("walk:step"));
  tracks().clear();  // as when it is handed out again
  EXPECT_THAT(take(), ElementsAre("end walk"));
  object.setActive(true);
  game.app.frame(0.3f);
  EXPECT_THAT(take(), IsEmpty());
}

TEST_F(SkeletonTest, AClearingAnimationEmptiesTheTracksAbove) {
  tracks().set(0, "rest");
  tracks().set(3, "hit");
  tracks().advance(0.1f);
  tracks().set(0, "death");
  // The higher track is emptied within set(), not in the next step.
  EXPECT_FALSE(tracks().current(3));
  tracks().advance(0.1f);
  EXPECT_FLOAT_EQ(arm(), -10);
}

TEST_F(SkeletonTest, AMissingAnimationStillCompletes) {
  tracks().set(0, "dance");
  EXPECT_THAT(game.errors, ElementsAre(HasSubstr("no animation 'dance'")));
  // Even without an animation there is a complete, so a game that waits for one doesn't wait for
  // ever.
  tracks().advance(0.1f);
  tracks().deliver();
  EXPECT_THAT(take(), ElementsAre("start dance", "complete dance"));
}

// The scales multiply: 2 * 0.5 = 1, so 0.25 s from 0.25 leads to 0.5. 'walk' has only the 2 and
// goes from 0.3 to 0.4, past both of its events and short of its end at 0.5.
TEST_F(SkeletonTest, TimesCanBeScaledAndSet) {
  tracks().setTimeScale(2);
  TrackEntry& turn = tracks().set(0, "turn");
  turn.setTimeScale(0.5f);
  turn.setTime(0.25f);
  tracks().advance(0.25f);
  EXPECT_FLOAT_EQ(turn.animationTime(), 0.5f);
  EXPECT_FLOAT_EQ(arm(), -50);
  TrackEntry& walk = tracks().set(0, "walk");
  walk.setTime(0.3f);
  take();
  tracks().advance(0.05f);
  tracks().deliver();
  EXPECT_THAT(take(), IsEmpty()) << "what lies before the set time isn't sent";
}

// A round of 'walk' takes 0.5 s and travels 100 units, which is 1 in the world and 2 at the
// object's scale. Frames of 0.3, 0.3 and 0.1 s make 1.4 rounds, or 2.8, of which the last frame
// has 0.4. Flipped, 0.25 s leads back by 1.
TEST_F(SkeletonTest, ItsObjectMovesByTheTravelOfItsAnimations) {
  auto& motion = object.add<RootMotion>();
  object.setScale(2);
  tracks().set(0, "walk");
  for (const float frame : {0.3f, 0.3f, 0.1f}) game.app.frame(frame);  // 1.4 rounds, at any rate of frames
  EXPECT_NEAR(object.position().x, 2.8f, 1e-4);
  EXPECT_NEAR(motion.delta().x, 0.4f, 1e-4);
  skeleton.setFlipped(true);
  game.app.frame(0.25f);
  EXPECT_NEAR(object.position().x, 1.8f, 1e-4);
  object.setRotation(Quat::aroundY(180));  // a mirrored figure turned round walks to the right again
  tracks().set(1, "jump");
  motion.setMultiplier(0, {0.5f, 1});
  motion.setMultiplier(1, {1, 2});
  game.app.frame(0.25f);
  EXPECT_NEAR(object.position().x, 2.3f, 1e-4);
  EXPECT_NEAR(object.position().y, 3, 1e-4) << "three units up, doubled twice, in a quarter of the time";
  EXPECT_FLOAT_EQ(Rig::get("doll")->animation("jump")->travel(0.5f).y, 1.5f);
  // Posing again without time must not apply the last travel a second time.
  skeleton.refresh();
  game.app.frame(0);
  EXPECT_NEAR(object.position().x, 2.3f, 1e-4);
}

TEST_F(SkeletonTest, AFrameMovesTheObjectThenSaysSoThenSendsEvents) {
  object.add<RootMotion>();
  std::vector<float> seen;
  skeleton.posed.add([&] {
    // A fifth of a round, 0.2, has been travelled when this is called. The event is sent
    // afterwards and sees the 7 set here.
    seen.push_back(object.position().x);
    object.setPosition({7, 0, 0});  // as limits would
  });
  tracks().event.add([&](TrackEntry&, const std::string&) { seen.push_back(object.position().x); });
  tracks().set(0, "walk");
  game.app.frame(0.1f);
  EXPECT_THAT(seen, ElementsAre(FloatNear(0.2f, 1e-5f), 7));
}

TEST_F(SkeletonTest, BonesKnowWhereTheyAreHoweverTheFigureIsTurned) {
  // The arm points straight up from (0.5, 1), so the aim, 1 along it, is at (0.5, 2) in the
  // figure. Turned by 90 about z that becomes (-2, 0.5), and with the object at x = 10 it is (8,
  // 0.5).
  skeleton.bone("arm").setAngle(90);
  const Bone aim = skeleton.bone("aim");
  EXPECT_FALSE(skeleton.bone("tail"));
  struct Case {
    bool flipped;
    Quat rotation;
    Vec2 position;
    float angle;
  };
  const Case cases[] = {{false, {}, {10.5f, 2}, 90},
                        {true, {}, {9.5f, 2}, 90},
                        {false, Quat::aroundY(180), {9.5f, 2}, 90},
                        {false, Quat::aroundZ(90), {8, 0.5f}, 180},
                        {true, Quat::aroundZ(90), {8, -0.5f}, 180}};
  object.setPosition({10, 0, 0});
  // This one sits below the skeleton's object and isn't told which skeleton to follow; the loose
  // one has to be.
  auto& held = object.addChild("held").add<BoneFollower>();
  held.setBone("aim");
  auto& loose = Object::create("loose").add<BoneFollower>();
  loose.setSkeleton(&skeleton);
  loose.setBone("aim");
  for (const Case& each : cases) {
    skeleton.setFlipped(each.flipped);
    object.setRotation(each.rotation);
    EXPECT_NEAR(aim.worldPosition().x, each.position.x, 1e-4);
    EXPECT_NEAR(aim.worldPosition().y, each.position.y, 1e-4);
    EXPECT_NEAR(std::abs(aim.worldAngle()), each.angle, 1e-3);
    game.app.frame(0.01f);
    for (const BoneFollower* follower : {&held, &loose}) {
      const Affine& place = follower->object().place();
      EXPECT_NEAR(distance(place.origin.xy(), each.position), 0, 1e-4);
      const Vec3 side = skeleton.figurePlace().turn({-1, 0, 0});  // the bone's y axis
      EXPECT_NEAR((place.axisY - side).xy().length(), 0, 1e-4) << "mirrored with the figure";
    }
  }
}

TEST_F(SkeletonTest, ABoneCanBeTurnedToPointSomewhere) {
  Bone aim = skeleton.bone("aim");
  skeleton.bone("arm").setAngle(35);
  for (const bool flipped : {false, true}) {
    skeleton.setFlipped(flipped);
    // localAngle() turns an angle in the figure into one relative to the parent: with the arm at
    // 35 and no flip, 120 becomes 85.
    aim.setAngle(aim.localAngle(120));
    EXPECT_NEAR(aim.figureAngle(), 120, 1e-3);
  }
}

TEST_F(SkeletonTest, FollowersAreInPlaceForWhatTheRestOfTheFrameDoes) {
  auto& follower = object.addChild("hand").add<BoneFollower>();
  follower.setBone("aim");
  const float y = follower.object().worldPosition().y;
  Bone body = skeleton.bone("body");
  // In the frame of 0.2 s this moves the body from 0 to 1. The follower is there in the same
  // frame, so the tween has to run before followers are placed.
  tween<float>(
      skeleton, [body] { return body.position().x; }, [body](float x) { body.setX(x); }, 5, 1);
  game.app.frame(0.2f);
  EXPECT_FLOAT_EQ(follower.object().worldPosition().y, y);
  EXPECT_NEAR(follower.object().worldPosition().x, 1 + 0.5f + std::cos(10 / DEGREES), 1e-4);
  skeleton.object().destroy();
  // A Bone may outlive its skeleton: it then tests false, and a setter called on it must still
  // return.
  EXPECT_FALSE(body);
  body.setX(3);
}

}  // namespace
