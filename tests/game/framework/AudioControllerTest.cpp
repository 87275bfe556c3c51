#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/core/Assets.h"
#include "engine/tween/Tweens.h"
#include "game/framework/AudioController.h"
#include "tests/GCore/CoreGame.h"

using engine::Audio;
using engine::PlaylistController;
using KTV::AudioController;
using State = PlaylistController::State;

namespace {

// Clips and songs that have no file: each is a second of silence.
class AudioControllerTest : public testing::Test, protected kvlib::CoreGame {
 protected:
  AudioControllerTest() {
    content().write("sounds.json5", R"({
      channels: { Master: 1, Sounds: 1, Music: 1 },
      snapshots: { On: {}, Off: { Master: 0 } },
      events: { SoundOff: { play: ['off'] } },
      groups: { beep: { clips: ['beep'] }, hum: { clips: ['hum'], loop: true }, off: { clips: ['off'] } },
      playlists: { Menu: { songs: ['menu'] }, Fight: { songs: ['fight'] }, Boss: { songs: ['boss'] },
                   Break: { songs: ['break'], repeat: false } },
      controllers: { UI: { playlists: ['Menu'] }, World: { playlists: ['Fight', 'Boss'] }, Between: { playlists: ['Break'] } },
    })");
    content().write("assets/audio.json5", R"({
      AudioController: {
        soundOnSnapshot: 'On', soundOffSnapshot: 'Off', soundGameplayOnSnapshot: 'On', soundGameplayOffSnapshot: 'On',
        soundOffEvent: 'SoundOff', uiPlaylistName: 'Menu',
        uiPlaylistControllerName: 'UI', ambientPlaylistControllerName: 'World', intermissionPlaylistControllerName: 'Between',
      },
      in: { Camera: { CameraStatistics: {} } },
    })");
    start();
  }
  ~AudioControllerTest() override { stop(); }
  std::unique_ptr<engine::App> startApp() override {
    auto app = std::make_unique<engine::App>(engine::App::Options{.content = content().path(), .data = folder()});
    app->addSystem<engine::Tweens>();
    app->addSystem<Audio>();
    app->start();
    return app;
  }

  AudioController& audio() { return *engine::Assets::only<AudioController>(); }
  static State state(const char* controller) { return Audio::controller(controller)->state(); }
};

TEST_F(AudioControllerTest, MusicThatIsWantedAgainGoesOn) {
  audio().ActivateUISound();
  pass(1);
  EXPECT_EQ(state("UI"), State::Playing);
  audio().DeactivatePlaylistController({AudioController::PlaylistDeactivation::UIPause});
  pass(0.2f);
  audio().ActivateUISound();
  pass(1);
  EXPECT_EQ(state("UI"), State::Playing);
  EXPECT_EQ(Audio::controller("UI")->volume(), 1);

  audio().ResumeDefencePlaylistController();  // was never paused
  EXPECT_EQ(state("World"), State::Stopped);
  audio().ActivateWorldAmbientSound("Fight", false);
  pass(1);
  EXPECT_EQ(state("UI"), State::Paused);
  audio().DeactivateDefensePlaylistController();
  pass(1);
  EXPECT_EQ(state("World"), State::Paused);
  audio().ResumeDefencePlaylistController();
  pass(1);
  EXPECT_EQ(state("World"), State::Playing);
  EXPECT_LT(Audio::controller("World")->volume(), 1);
  pass(1);
  EXPECT_EQ(Audio::controller("World")->volume(), 1);
}

TEST_F(AudioControllerTest, ABreakInterruptsTheLevelOnlyWhereItMay) {
  audio().ActivateNonInteruptedWorldAmbientSound("Boss");
  audio().ActivateIntermissionSound("Break");
  pass(0.6f);
  EXPECT_EQ(state("Between"), State::Stopped);
  EXPECT_EQ(state("World"), State::Playing);

  audio().DeactivateAllAmbientSound();
  pass(0.6f);
  audio().ActivateWorldAmbientSound("Fight", false);
  audio().ActivateIntermissionSound("Break");
  pass(0.6f);
  EXPECT_EQ(state("Between"), State::Playing);
  EXPECT_EQ(state("World"), State::Paused);
  pass(1.2f);  // its song has ended
  EXPECT_EQ(state("Between"), State::Stopped);
  EXPECT_EQ(state("World"), State::Playing);
}

TEST_F(AudioControllerTest, SilenceStaysSilent) {
  core().setSoundCallback([this](bool isOn) { audio().ActivateSound(isOn); });
  core().toggleSound();
  EXPECT_TRUE(Audio::isPlaying("off")) << "told whatever the switch says";
  audio().ActivateWorldAmbientSound("Fight", false);
  audio().OnGameplayStart();
  EXPECT_EQ(state("World"), State::Stopped);
  for (const char* nothing : {"", "[None]"}) {
    EXPECT_FALSE(audio().PlaySoundGroup(nothing));
    audio().StopSoundGroup(nothing, nullptr, true);
  }
}

TEST_F(AudioControllerTest, ALoopIsHeardOnce) {
  audio().PlayLoopingUISoundOnce("hum");
  pass(0.9f);
  EXPECT_TRUE(Audio::isPlaying("hum"));
  pass(0.2f);
  EXPECT_FALSE(Audio::isPlaying("hum"));
}

TEST_F(AudioControllerTest, RepeatsASoundWhileSomethingMoves) {
  struct Case {
    float moves, delay;
    int plays;
  };
  for (const Case& each :
       {Case{5, 2, 3}, Case{4, 2, 3}, Case{6, 2, 3}, Case{8, 2, 5}, Case{4, 0, 1}, Case{0.5f, 2, 1}}) {
    audio().StartRepeatingSound("beep", each.moves, each.delay);
    int plays = 0;
    bool was = false;
    for (float time = 0; time < 12; time += 0.2f) {
      const bool is = Audio::isPlaying("beep");
      plays += is && !was;
      was = is;
      pass(0.2f);
    }
    EXPECT_EQ(plays, each.plays) << each.moves << " s";
  }
}

}  // namespace
