#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/Delegate.h"
#include "base/Event.h"
#include "base/Handle.h"

namespace engine {

// One channel of music or ambience: plays the songs of one playlist after the other. Which controllers exist and which
// playlists they know stands in content/sounds.json5.
class PlaylistController : public base::Referable {
 public:
  enum class State { Stopped, Playing, Paused };

  ~PlaylistController() override;
  const std::string& name() const { return name_; }
  State state() const { return state_; }
  const std::string& playlist() const { return playlist_; }  // the last one started
  bool has(std::string_view playlist) const;

  // From its first song. Another song that is playing fades out meanwhile, over the new playlist's cross-fade. False,
  // and nothing changes, when the controller doesn't know the playlist.
  bool start(std::string_view playlist);
  void pause();
  void unpause();
  void stop();

  float volume() const { return volume_; }
  void setVolume(float volume);  // ends a fade
  // `done` runs once the volume is reached, never within this call. A new fade or setVolume() cancels it.
  void fadeTo(float volume, float seconds, base::Delegate<void()> done = {});

  base::Event<> songEnded;  // a song has played to its end; the next one, if any, plays already

 private:
  friend class Audio;
  struct Song;
  explicit PlaylistController(std::string name);
  void update(float seconds);

  std::string name_;
  std::string playlist_;
  State state_ = State::Stopped;
  float volume_ = 1;
  float fadeFrom_ = 1, fadeTarget_ = 1, fadeLength_ = 0, fadeTime_ = 0;
  bool fading_ = false;
  base::Delegate<void()> fadeDone_;
  size_t songIndex_ = 0;
  std::unique_ptr<Song> song_, leaving_;  // the one that plays and one that fades out
};

}  // namespace engine
