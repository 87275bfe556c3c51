#include "tests/engine/audio/AudioFixture.h"

namespace engine {
namespace {

using State = PlaylistController::State;

const char* const MUSIC = R"({ channels: { Music: 1 },
  playlists: {
    Two: { songs: ['weapons/flame', 'weapons/spark'] },  // 2 s and 1 s
    Once: { songs: ['weapons/spark'], repeat: false },
    Lost: { songs: ['music/none'], crossFade: 0.5 },
  },
  controllers: { World: { playlists: ['Two', 'Once', 'Lost'] }, Menu: { playlists: ['Once'] } } })";

TEST_F(AudioTest, SongsFollowEachOtherByTheClock) {
  start(MUSIC);
  PlaylistController& world = *Audio::controller("World");
  int ended = 0;
  world.songEnded.add([&] { ++ended; });
  EXPECT_EQ(world.state(), State::Stopped);
  EXPECT_TRUE(world.start("Two"));
  pass(1.9);
  EXPECT_EQ(ended, 0);
  pass(0.2);
  EXPECT_EQ(ended, 1);
  world.pause();
  pass(5);
  EXPECT_EQ(ended, 1);
  world.unpause();
  pass(1);
  EXPECT_EQ(ended, 2);
  pass(9);  // three rounds
  EXPECT_EQ(ended, 8);

  EXPECT_TRUE(world.start("Once"));
  pass(1.1);
  EXPECT_EQ(ended, 9);
  EXPECT_EQ(world.state(), State::Stopped);
  world.unpause();  // only what was paused goes on
  EXPECT_EQ(world.state(), State::Stopped);

  EXPECT_TRUE(world.start("Lost"));  // silence, but it ends
  pass(1.1);
  EXPECT_EQ(ended, 10);

  EXPECT_FALSE(Audio::controller("Menu")->has("Two"));
  EXPECT_FALSE(Audio::controller("Menu")->start("Two"));
  EXPECT_EQ(Audio::controller("Nobody"), nullptr);
}

TEST_F(AudioTest, AFadeCompletesOnceUnlessAnotherReplacesIt) {
  start(MUSIC);
  PlaylistController& world = *Audio::controller("World");
  world.start("Two");
  std::vector<std::string> done;
  world.fadeTo(0, 0.5f, [&] {
    done.push_back("out");
    world.pause();
  });
  pass(0.25);
  EXPECT_NEAR(world.volume(), 0.5f, 0.01f);
  world.fadeTo(1, 0.5f, [&] { done.push_back("in"); });
  pass(2);
  EXPECT_THAT(done, testing::ElementsAre("in"));
  EXPECT_EQ(world.volume(), 1);
  EXPECT_EQ(world.state(), State::Playing);

  world.fadeTo(0, 0, [&] { done.push_back("at once"); });
  EXPECT_EQ(done.size(), 1u);  // never within the call
  pass(0.05);
  EXPECT_EQ(done.size(), 2u);
}

}  // namespace
}  // namespace engine
