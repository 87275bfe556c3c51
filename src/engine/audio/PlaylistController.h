#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/Delegate.h"
#include "base/Event.h"
#include "base/Handle.h"
#include "engine/core/Resources.h"

namespace engine {

class Clip;
class Mixer;
class SoundDevice;
struct ControllerSetup;
struct Playlist;
struct SoundBank;

// One channel of music or ambience: plays the songs of one playlist after the other. Which controllers exist and which
// playlists they know stands in content/sounds.json5.
class PlaylistController : public base::Referable {
 public:
  enum class State { Stopped, Playing, Paused };

  const std::string& name() const { return name_; }
  State state() const { return state_; }
  const std::string& playlist() const { return playlist_; }  // the last one started
  bool has(std::string_view playlist) const;

  // From its first song. A song that is playing fades out meanwhile, over the new playlist's cross-fade. False, and
  // nothing changes, when the controller doesn't know the playlist.
  bool start(std::string_view playlist);
  void pause();
  void unpause();
  void stop();

  float volume() const { return volume_; }
  void setVolume(float volume);  // ends a fade
  // `done` runs once the volume is reached, never within this call. A new fade or setVolume() cancels it.
  void fadeTo(float volume, float seconds, base::Delegate<void()> done = {});

  base::Event<> songEnded;  // a song has played to its end; the next one, if any, plays already

  ~PlaylistController() override;

 private:
  friend class Audio;
  struct Song;
  struct Parts {  // of the sound service
    const SoundBank& bank;
    Resources<Clip>& clips;
    const Mixer& mixer;
  };
  PlaylistController(std::string name, const ControllerSetup& setup, const Parts& parts);
  void useDevice(SoundDevice* device);  // another one, or none: the song goes on there
  std::unique_ptr<Song> open(size_t index) const;
  void sound(Song& song) const;  // from where it is
  void advance(double seconds, float pitch);
  void update(float pitch);  // notices and levels

  std::string name_;
  const ControllerSetup& setup_;
  Parts parts_;
  SoundDevice* device_ = nullptr;
  std::string playlist_;
  const Playlist* current_ = nullptr;
  State state_ = State::Stopped;
  size_t songIndex_ = 0;
  std::unique_ptr<Song> song_, leaving_;  // the one that plays and one that fades out
  int endsToTell_ = 0;

  float volume_ = 1;
  struct Fade {
    float from = 1, to = 1, length = 0, time = 0;
    base::Delegate<void()> done;
  };
  std::unique_ptr<Fade> fade_;
};

}  // namespace engine
