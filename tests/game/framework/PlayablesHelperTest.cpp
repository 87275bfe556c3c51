/*
 * Plays animations on a small rig written for the test and checks the helpers that set, chain and
 * cancel tracks, and those that read bones and events. The fixture writes the rig and its
 * animations, adds the skeleton system and only then gives the doll its rig. Each test steps the
 * game by frames of 0.1 s and compares what the first three tracks play.
 */
#include <gmock/gmock.h>

#include "engine/core/Object.h"
#include "engine/skeleton/Skeletons.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "tests/engine/core/TestGame.h"

using engine::TrackEntry;
using KTV::SkeletonExtensions;
using testing::ElementsAre;
using Playables = KTV::PlayablesHelper;

namespace {

class PlayablesTest : public testing::Test {
 protected:
  PlayablesTest() {
    game.write("rigs/doll.rig.json5", "{ mix: 0.2, bones: { arm: { at: [100, 0], angle: -90 } } }");
    game.write("rigs/doll.anim.json5", R"({ animations: {
      walk: { length: 1, loop: true },
      shoot: { length: 0.5, events: [[0.1, 'aim'], [0.2, 'fire'], [0.4, 'fire']] },
    } })");
    game.app.addSystem<engine::Skeletons>();
    doll.setRig(engine::Rig::get("doll"));
  }
  // Runs before the members are destroyed, so the errors can still be read here; any collected
  // during a test fails it.
  ~PlayablesTest() override { EXPECT_THAT(game.errors, ElementsAre()); }
  // What plays on the first tracks.
  std::vector<std::string> playing() {
    std::vector<std::string> result;
    for (int track = 0; track < 3; ++track) {
      const TrackEntry* entry = doll.tracks().current(track);
      result.push_back(entry ? entry->name() : "");
    }
    return result;
  }

  TestGame game;
  // Declared after game, since members are built in this order and the game has to exist first.
  engine::Skeleton& doll = engine::Object::create("doll").add<engine::Skeleton>();
};

TEST_F(PlayablesTest, TracksAreSetFollowedAndEmptied) {
  const TrackEntry& walk = Playables::KTV_SetAnimation(doll, 0, "walk", true, true, 0.7f);
  EXPECT_EQ(walk.mix(), 0.7f);
  game.frames(3, 0.1f);
  // The same entry must come back: a fresh one would stand at 0 s, not at 0.3 s.
  EXPECT_EQ(&Playables::KTV_SetAnimationIfNotPlaying(doll, 0, "walk", true), &walk);
  EXPECT_NEAR(walk.animationTime(), 0.3f, 1e-4f) << "it goes on";

  Playables::KTV_SetAnimationThenEmpty(doll, 1, "shoot", false, 0.1f);
  Playables::KTV_SetEmptyThenAnimation(doll, 2, "walk", true);
  // Shoot lasts 0.5 s, so it still plays after 0.4 s and has made way for the empty animation by
  // 0.7 s.
  game.frames(4, 0.1f);
  EXPECT_THAT(playing(), ElementsAre("walk", "shoot", "walk"));
  game.frames(3, 0.1f);
  EXPECT_THAT(playing(), ElementsAre("walk", "", "walk"));

  Playables::KTV_SetAnimation(doll, 1, "shoot", false);
  // A track that was never used: cancelling it must neither raise an error nor add tracks, as the
  // count of 3 below shows.
  Playables::KTV_CancelTrack(doll, 7);
  Playables::KTV_CancelAllTracksButOne(doll, 2);
  EXPECT_THAT(playing(), ElementsAre("", "", "walk"));
  EXPECT_EQ(doll.tracks().count(), 3);
  Playables::KTV_CancelAllTracks(doll);
  EXPECT_THAT(playing(), ElementsAre("", "", ""));
}

TEST_F(PlayablesTest, BonesAndEventsTellTheirPlaceAndTime) {
  const TrackEntry& shot = Playables::KTV_SetAnimation(doll, 0, "shoot", false);
  // Of the two events named fire, at 0.2 s and 0.4 s, the earlier one counts.
  EXPECT_FLOAT_EQ(SkeletonExtensions::KTV_GetAnimationEventTime(shot, "fire"), 0.2f);
  EXPECT_EQ(SkeletonExtensions::KTV_GetAnimationEventTime(shot, "reload"), -1);

  doll.object().setPosition({3, 1});
  doll.object().setAngle(90);
  const engine::Bone arm = doll.bone("arm");
  // The arm lies 100 rig units, or 1 world unit, along the doll's x axis. Turned by 90 degrees,
  // that axis points up, so (3, 1) becomes (3, 2).
  const engine::Vec3 place = SkeletonExtensions::KTV_GetBonePosition(arm);
  EXPECT_NEAR(place.x, 3, 1e-5f);
  EXPECT_NEAR(place.y, 2, 1e-5f);
  EXPECT_NEAR(SkeletonExtensions::KTV_GetBoneDirection(arm).x, -1, 1e-5f);
  doll.setColor({1, 0.5f, 0, 1});
  SkeletonExtensions::KTV_SetAlpha(doll, 0.3f);
  EXPECT_EQ(doll.color(), engine::Color(1, 0.5f, 0, 0.3f));
}

}  // namespace
