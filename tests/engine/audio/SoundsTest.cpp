#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>

#include <cstdlib>
#include <cstring>
#include <set>
#include <thread>

#include "engine/audio/Mixer.h"
#include "engine/audio/OggReader.h"
#include "engine/audio/SoundBank.h"
#include "engine/audio/Voices.h"
#include "engine/core/Content.h"
#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "tests/engine/audio/AudioFixture.h"

// In place of the sound library's own: say once that there is no device, and that it is gone.
static bool isMissing = false, isPulledOut = false;
extern "C" ALCdevice* alcOpenDevice(const char* name) {
  static const auto open = reinterpret_cast<decltype(&alcOpenDevice)>(dlsym(RTLD_NEXT, "alcOpenDevice"));
  return std::exchange(isMissing, false) ? nullptr : open(name);
}
extern "C" void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values) {
  static const auto ask = reinterpret_cast<decltype(&alcGetIntegerv)>(dlsym(RTLD_NEXT, "alcGetIntegerv"));
  ask(device, what, size, values);
  if (what == ALC_CONNECTED && std::exchange(isPulledOut, false)) *values = 0;
}

namespace engine {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

const char* const GROUPS = R"({ channels: { Sounds: 1 }, groups: {
  reload: { clips: ['weapons/reload'] },
  flame: { clips: ['weapons/flame'], loop: true },
  missing: { clips: ['weapons/none'] },
  broken: { clips: ['broken'] },
} })";

TEST_F(AudioTest, ASoundEndsWhenItsClipHasPassed) {
  start(GROUPS);
  Object& gun = Object::create("gun");
  const Sound sound = Audio::play("reload", &gun);
  const float length = sound.length();
  EXPECT_NEAR(length, 0.96, 0.05);
  base::Clock::advance(length - 0.01);
  EXPECT_TRUE(sound.isPlaying());
  EXPECT_TRUE(Audio::isPlaying("reload", gun));
  EXPECT_FALSE(Audio::isPlaying("flame", gun));
  base::Clock::advance(0.02);
  EXPECT_FALSE(sound.isPlaying());
  EXPECT_FALSE(Audio::isPlaying("reload"));

  // At half the speed it takes twice as long; while the app is paused it stands still.
  Audio::setMasterPitch(0.5f);
  const Sound slow = Audio::play("reload");
  pass(length);
  app->setPaused(true);
  base::Clock::advance(60);
  app->setPaused(false);
  pass(length * 0.9);
  EXPECT_TRUE(slow.isPlaying());
  pass(length * 0.2);
  EXPECT_FALSE(slow.isPlaying());

  // Another life of a pooled object has not played anything yet.
  Audio::play("reload", &gun, true);
  gun.beginNewLife();
  EXPECT_FALSE(Audio::isPlaying("reload", gun));
  EXPECT_TRUE(Audio::isPlaying("reload"));
  Audio::stop("reload", 0.2f);
  EXPECT_FALSE(Audio::isPlaying("reload"));
  EXPECT_FALSE(Audio::play(""));
}

TEST_F(AudioTest, WhatIsMissingIsNamedOnceAndStillTakesItsTime) {
  write("sounds/broken.ogg", "no sound at all");
  start(GROUPS);
  for (const char* group : {"missing", "broken", "unheard-of"}) {
    SCOPED_TRACE(group);
    const Sound first = Audio::play(group), second = Audio::play(group);
    EXPECT_TRUE(first);
    EXPECT_EQ(second.length(), Audio::MISSING_LENGTH);
    EXPECT_TRUE(second.isPlaying());
    pass(Audio::MISSING_LENGTH + 0.01);
    EXPECT_FALSE(first.isPlaying() || second.isPlaying());
  }
  EXPECT_THAT(errors, ElementsAre(HasSubstr("weapons/none.ogg"), HasSubstr("broken.ogg"), HasSubstr("unheard-of")));
}

TEST_F(AudioTest, LoopsTellTheirRoundsAndEndWithTheirObject) {
  start(GROUPS);
  Object& torch = Object::create("torch");
  const Sound flame = Audio::play("flame", &torch, true);
  int rounds = 0;
  flame.onLoop([&] { ++rounds; });
  pass(flame.length() * 2.5);
  EXPECT_EQ(rounds, 2);
  // The usual answer to the first round: stop it from inside.
  const Sound menu = Audio::play("flame");
  int heard = 0;
  menu.onLoop([&] {
    ++heard;
    Audio::stop("flame");
  });
  pass(menu.length() * 3);
  EXPECT_EQ(heard, 1);

  const Sound again = Audio::play("flame", &torch, true);
  pass(0.1);
  EXPECT_TRUE(again.isPlaying());
  torch.setActive(false);
  pass(0.1);
  EXPECT_FALSE(again.isPlaying());
}

TEST_F(AudioTest, AGroupIsHeardNoMoreOftenThanItMay) {
  start(GROUPS);
  Resources<Clip> clips("sound", [](const std::string&) { return std::make_unique<Clip>(2.0f); }, {});
  const Mixer mixer;
  Voices voices(clips, mixer);
  SoundGroup group;
  group.clips = {"a"};
  group.voices = 2;
  group.again = 0.5f;
  const Sound first = voices.play(group, nullptr, false);
  voices.play(group, nullptr, false);  // too soon
  EXPECT_EQ(voices.heard(group), 1);
  for (int i = 0; i < 2; ++i) {
    voices.advance(0.6);
    voices.play(group, nullptr, false);
    EXPECT_EQ(voices.heard(group), 2);  // the last one is one too many
  }
  voices.stop(first, 0);
  EXPECT_EQ(voices.heard(group), 1);
}

TEST(Mixer, MovesToASnapshotInItsTime) {
  Mixer mixer({{"Master", 0.5f}, {"Music", 0.8f}, {"Sounds", 1}});
  EXPECT_FLOAT_EQ(mixer.volume("Music"), 0.4f);
  mixer.goTo({{"Music", 0}}, 2);
  mixer.update(1);
  EXPECT_FLOAT_EQ(mixer.volume("Music"), 0.2f);
  EXPECT_FLOAT_EQ(mixer.volume("Sounds"), 0.5f);
  mixer.goTo({}, 0);  // at once, from half way
  EXPECT_FLOAT_EQ(mixer.volume("Music"), 0.4f);
}

TEST_F(AudioTest, MistakesInContentAreNamedWithTheirPlace) {
  struct Case {
    const char *content, *message;
  };
  const Case cases[] = {
      {"{ groups: {\n shot: { clips: ['a'], channel: 'Sound' } }, channels: { Sounds: 1 } }",
       ":2: there is no channel"},
      {"{\n groups: { shot: { volume: 1 } } }", ":2: "},
      {"{ channels: { Sounds: 1 }, groups: { shot: {\n clips: ['a'], pitch: [2, 1] } } }", "pitch"},
      {"{ channels: { Music: 1 },\n controllers: { World: { playlists: ['Fight'] } } }", ":2: there is no playlist"},
      {"{\n\n snapshots: { Off: { Master: 0, Musik: 0 } } }", ":3: there is no channel 'Musik'"},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.content);
    write("sounds.json5", each.content);
    try {
      SoundBank::read(folder + "/sounds.json5");
      ADD_FAILURE() << "was taken";
    } catch (const ContentError& error) {
      EXPECT_THAT(error.what(), AllOf(HasSubstr("sounds.json5"), HasSubstr(each.message)));
    }
  }
}

TEST(SoundFiles, AllThatTheGameNamesCanBeHeard) {
  const SoundBank bank = SoundBank::read("content/sounds.json5");
  std::set<std::string> files;
  for (const auto& [name, group] : bank.groups) files.insert(group.clips.begin(), group.clips.end());
  for (const auto& [name, playlist] : bank.playlists) files.insert(playlist.songs.begin(), playlist.songs.end());
  EXPECT_FALSE(files.empty());
  for (const std::string& file : files) {
    int loudest = 0;
    EXPECT_NO_THROW({
      for (int16_t each : OggReader("content/sounds/" + file + ".ogg").readAll())
        loudest = std::max(loudest, std::abs(each));
    });
    EXPECT_GT(loudest, 3000) << file << " is too quiet";
    EXPECT_LT(loudest, 32767) << file << " is cut off";
  }
}

// The library can write what it plays into a file.
class AudioDeviceTest : public AudioTest {
 protected:
  AudioDeviceTest() {
    write("al.conf", "[general]\ndrivers = wave\nchannels = stereo\n[wave]\nfile = " + folder + "/out.wav\n");
    setenv("ALSOFT_CONF", (folder + "/al.conf").c_str(), 1);
    setenv("ALSOFT_DRIVERS", "wave", 1);
    base::Clock::release();
  }
  void placeGun(const char* sound) {
    Object::create("camera").add<Camera>();
    Object& gun = Object::create("gun");
    gun.setPosition({3, 0, 0});
    Audio::play(sound, &gun);
  }
  void hear(double seconds) {
    for (double left = seconds; left > 0; left -= 0.025) {
      app->frame(0.025f);
      std::this_thread::sleep_for(std::chrono::milliseconds(25));
    }
  }
  // How loud the last device was that was opened, on the left and on the right.
  std::pair<double, double> end() {
    app.reset();
    EXPECT_THAT(errors, IsEmpty());
    std::ifstream file(folder + "/out.wav", std::ios::binary);
    const std::string wave((std::istreambuf_iterator<char>(file)), {});
    const size_t samples = wave.find("data") + 8;
    if (samples >= wave.size()) ADD_FAILURE() << "nothing was written";
    const bool isFloat = static_cast<unsigned char>(wave[34]) == 32;
    double left = 0, right = 0;
    const size_t width = isFloat ? 4 : 2;
    for (size_t at = samples; at + 2 * width <= wave.size(); at += 2 * width) {
      const auto value = [&](size_t from) -> double {
        if (isFloat) {
          float result;
          std::memcpy(&result, wave.data() + from, 4);
          return result;
        }
        int16_t result;
        std::memcpy(&result, wave.data() + from, 2);
        return result / 32768.0;
      };
      left += std::abs(value(at));
      right += std::abs(value(at + width));
    }
    return {left, right};
  }
};

TEST_F(AudioDeviceTest, ADeviceSoundsOnTheSideOfTheObject) {
  start("{ channels: { Sounds: 1 }, groups: { reload: { clips: ['weapons/reload'] } } }");
  placeGun("reload");
  hear(0.5);
  const auto [left, right] = end();
  EXPECT_GT(right, 1.0);
  EXPECT_GT(right, left * 1.5);
}

TEST_F(AudioDeviceTest, WhatPlaysGoesOnWhenTheDeviceComesLateAndIsPulledOut) {
  isMissing = true;
  start(R"({ channels: { Sounds: 1, Music: 1 }, groups: { flame: { clips: ['weapons/flame'], loop: true } },
    playlists: { Song: { songs: ['weapons/flame'] } }, controllers: { World: { playlists: ['Song'] } } })");
  placeGun("flame");
  Audio::controller("World")->start("Song");
  base::Clock::takeOver(1e9);
  pass(31);
  base::Clock::release();
  EXPECT_TRUE(std::filesystem::exists(folder + "/out.wav")) << "nobody looked again";
  hear(0.1);
  isPulledOut = true;
  hear(1.5);
  EXPECT_FALSE(isPulledOut) << "nobody asked";
  const auto [left, right] = end();
  EXPECT_GT(right, left * 1.05) << "the gun, on the right, is silent";
  EXPECT_LT(right, left * 1.7) << "the song, on both sides, is silent";
}

}  // namespace
}  // namespace engine
