#include "engine/audio/PlaylistController.h"

#include <algorithm>

#include "engine/audio/Clip.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundBank.h"
#include "engine/audio/SoundDevice.h"
#include "engine/core/Math.h"

namespace engine {

struct PlaylistController::Song {
  const Clip* clip = nullptr;
  double position = 0;
  float volume = 1;
  bool repeats = false;  // without a gap
  float leaveTime = 0, leaveLength = 0;
  std::unique_ptr<SoundDevice::Stream> stream;
};

PlaylistController::PlaylistController(std::string name, const ControllerSetup& setup, const Parts& parts)
    : name_(std::move(name)), setup_(setup), parts_(parts) {}

PlaylistController::~PlaylistController() = default;

bool PlaylistController::has(std::string_view playlist) const {
  return std::find(setup_.playlists.begin(), setup_.playlists.end(), playlist) != setup_.playlists.end();
}

std::unique_ptr<PlaylistController::Song> PlaylistController::open(size_t index) const {
  auto song = std::make_unique<Song>();
  song->clip = parts_.clips.get(current_->songs[index]);
  song->volume = current_->volume;
  song->repeats = current_->repeat && current_->songs.size() == 1;
  sound(*song);
  return song;
}

void PlaylistController::sound(Song& song) const {
  song.stream.reset();
  if (!device_ || song.clip->isSilent()) return;
  base::guarded("song", [&] { song.stream = device_->stream(song.clip->path(), song.repeats, song.position); });
}

void PlaylistController::useDevice(SoundDevice* device) {
  device_ = device;
  if (song_) sound(*song_);
  if (leaving_) sound(*leaving_);
}

bool PlaylistController::start(std::string_view playlist) {
  if (!has(playlist)) {
    base::Log::error("The playlist controller '" + name_ + "' has no playlist '" + std::string(playlist) + "'");
    return false;
  }
  playlist_ = playlist;
  current_ = &parts_.bank.playlists.at(playlist_);
  leaving_.reset();
  if (state_ == State::Playing && current_->crossFade > 0) {
    leaving_ = std::move(song_);
    leaving_->leaveLength = current_->crossFade;
  }
  songIndex_ = 0;
  song_ = open(0);
  state_ = State::Playing;
  return true;
}

void PlaylistController::pause() {
  if (state_ != State::Playing) return;
  state_ = State::Paused;
  leaving_.reset();
  if (song_->stream) song_->stream->pause(true);
}

void PlaylistController::unpause() {
  if (state_ != State::Paused) return;
  state_ = State::Playing;
  if (song_->stream) song_->stream->pause(false);
}

void PlaylistController::stop() {
  state_ = State::Stopped;
  song_.reset();
  leaving_.reset();
}

void PlaylistController::setVolume(float volume) {
  fade_.reset();
  volume_ = volume;
}

void PlaylistController::fadeTo(float volume, float seconds, base::Delegate<void()> done) {
  fade_ = std::make_unique<Fade>(Fade{volume_, volume, seconds, 0, std::move(done)});
}

void PlaylistController::advance(double seconds, float pitch) {
  if (fade_) {
    fade_->time += static_cast<float>(seconds);
    volume_ = lerp(fade_->from, fade_->to, fade_->length > 0 ? clamp01(fade_->time / fade_->length) : 1);
  }
  if (leaving_) leaving_->leaveTime += static_cast<float>(seconds);
  if (state_ != State::Playing) return;
  song_->position += seconds * pitch;
  while (state_ == State::Playing && song_->position >= song_->clip->length()) {
    ++endsToTell_;
    const double beyond = song_->position - song_->clip->length();
    if (!song_->repeats) {
      if (++songIndex_ == current_->songs.size()) songIndex_ = 0;
      if (songIndex_ == 0 && !current_->repeat) {
        stop();
        return;
      }
      song_ = open(songIndex_);
    }
    song_->position = beyond;
  }
}

void PlaylistController::update(float pitch) {
  if (fade_ && fade_->time >= fade_->length) {
    const base::Delegate<void()> done = std::move(fade_->done);
    fade_.reset();
    base::guarded("end of a music fade", done.code(), [&] { done(); });
  }
  for (int ends = std::exchange(endsToTell_, 0); ends > 0; --ends) songEnded.raise();

  const float level = volume_ * parts_.mixer.volume(setup_.channel);
  if (leaving_ && leaving_->leaveTime >= leaving_->leaveLength) leaving_.reset();
  if (leaving_ && leaving_->stream) {
    const float left = 1 - leaving_->leaveTime / leaving_->leaveLength;
    leaving_->stream->update({level * leaving_->volume * left, pitch, 0});
  }
  if (state_ == State::Playing && song_->stream) song_->stream->update({level * song_->volume, pitch, 0});
}

}  // namespace engine
