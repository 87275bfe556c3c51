#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/Random.h"
#include "engine/audio/Clip.h"
#include "engine/audio/Sound.h"
#include "engine/audio/SoundBank.h"
#include "engine/core/Object.h"
#include "engine/core/Resources.h"

namespace engine {

class Mixer;
class SoundDevice;

// The sounds that play. Their ends follow from the seconds that advance() is given; the device, if there is one, is led
// by them.
class Voices {
 public:
  Voices(Resources<Clip>& clips, const Mixer& mixer);
  void useDevice(SoundDevice* device);  // another one, or none: what plays goes on there

  Sound play(SoundGroup& group, Object* at, bool follow);
  void stop(const SoundGroup& group, const Object* at, float fade);  // `at` none: wherever they are
  void stop(Sound sound, float fade);
  bool isPlaying(const SoundGroup& group, const Object* at) const;
  bool isPlaying(Sound sound) { return find(sound); }
  float length(Sound sound);
  void onLoop(Sound sound, base::Delegate<void()> listener);

  int heard(const SoundGroup& group) const;  // how many of its sounds aren't one too many

  void setVolume(const SoundGroup& group, float volume) { volumes_[&group] = volume; }
  void setMasterPitch(float pitch) { masterPitch_ = pitch; }

  void advance(double seconds);
  void update(const Rect& view);  // loop notices, places, levels

 private:
  struct Voice {
    uint64_t id;
    const SoundGroup* group;
    Clip* clip;
    LifeRef<Object> at;
    bool follows = false, hasPlace = false;
    Vec2 place;
    float pitch = 1;
    double position = 0;    // seconds into the clip
    double fade = 0;        // seconds left of a fade to silence
    double fadeLength = 0;  // 0: doesn't fade
    bool isHeard = false;   // not one too many
    int loopsToTell = 0;
    base::Delegate<void()> listener;
    unsigned source = 0;
    bool ended = false;

    bool isLeaving() const { return ended || fadeLength > 0; }
  };
  Voice* find(Sound sound);  // none once it has ended or fades out
  Clip* choose(const SoundGroup& group);
  void leave(Voice& voice, float fade);
  void sound(Voice& voice, const Rect& view);

  Resources<Clip>& clips_;
  const Mixer& mixer_;
  SoundDevice* device_ = nullptr;
  Clip silence_;
  std::vector<Voice> voices_;  // by id
  std::map<const SoundGroup*, float> volumes_;
  std::map<const SoundGroup*, double> lastHeard_;
  std::map<const SoundGroup*, const Clip*> lastClip_;
  // Its own generator: what is heard must not change what happens.
  base::MersenneTwister random_{1};
  double time_ = 0;
  float masterPitch_ = 1;
  uint64_t lastId_ = 0;
};

}  // namespace engine
