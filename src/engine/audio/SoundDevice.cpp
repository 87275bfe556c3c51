#include "engine/audio/SoundDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <array>
#include <cmath>
#include <unordered_map>
#include <vector>

#include "base/Log.h"
#include "base/Tasks.h"
#include "engine/audio/Clip.h"
#include "engine/audio/OggReader.h"

namespace engine {
namespace {

constexpr int MOST_SOURCES = 64;

ALenum formatOf(int channels) { return channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }

void fill(ALuint buffer, const OggReader& reader, std::span<const int16_t> samples) {
  alBufferData(buffer, formatOf(reader.channels()), samples.data(),
               static_cast<ALsizei>(samples.size() * sizeof(int16_t)), reader.rate());
}

void apply(ALuint source, const SoundDevice::Level& level) {
  alSourcef(source, AL_GAIN, level.gain);
  alSourcef(source, AL_PITCH, level.pitch);
  // On a half circle around the listener, so that the distance is always the same.
  alSource3f(source, AL_POSITION, level.pan, 0, -std::sqrt(std::max(0.0f, 1 - level.pan * level.pan)));
}

ALuint newSource() {
  ALuint source = 0;
  alGetError();
  alGenSources(1, &source);
  if (alGetError() != AL_NO_ERROR) return 0;
  alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
  return source;
}

// Keeps about two seconds of the file ahead of what is heard, so that a long frame doesn't interrupt the music.
class OggStream : public SoundDevice::Stream {
 public:
  OggStream(const std::string& path, bool loop, double fromSecond) : reader_(path), loop_(loop), source_(newSource()) {
    if (fromSecond > 0) reader_.seek(fromSecond);
    alGenBuffers(static_cast<ALsizei>(buffers_.size()), buffers_.data());
    free_.assign(buffers_.begin(), buffers_.end());
    samples_.resize(static_cast<size_t>(reader_.rate() * reader_.channels()) / 8);
    queueNext();
  }

  ~OggStream() override {
    if (source_) {
      alSourceStop(source_);
      alSourcei(source_, AL_BUFFER, 0);
      alDeleteSources(1, &source_);
    }
    alDeleteBuffers(static_cast<ALsizei>(buffers_.size()), buffers_.data());
  }

  void update(const SoundDevice::Level& level) override {
    if (!source_) return;
    apply(source_, level);
    ALint done = 0;
    for (alGetSourcei(source_, AL_BUFFERS_PROCESSED, &done); done > 0; --done) {
      ALuint buffer = 0;
      alSourceUnqueueBuffers(source_, 1, &buffer);
      free_.push_back(buffer);
    }
    // Two a frame are enough to stay ahead and cost little.
    for (int i = 0; i < 2 && !free_.empty() && !ended_; ++i) queueNext();
    ALint state = 0;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    if (!paused_ && state != AL_PLAYING && free_.size() < buffers_.size()) alSourcePlay(source_);
  }

  void pause(bool paused) override {
    paused_ = paused;
    if (source_ && paused) alSourcePause(source_);
  }

 private:
  void queueNext() {
    size_t count = reader_.read(samples_);
    if (count == 0 && loop_) {
      reader_.seek(0);
      count = reader_.read(samples_);
    }
    ended_ = count == 0;
    if (ended_ || !source_) return;
    const ALuint buffer = free_.back();
    free_.pop_back();
    fill(buffer, reader_, {samples_.data(), count});
    alSourceQueueBuffers(source_, 1, &buffer);
  }

  OggReader reader_;
  bool loop_, ended_ = false, paused_ = false;
  ALuint source_;
  std::array<ALuint, 16> buffers_{};
  std::vector<ALuint> free_;
  std::vector<int16_t> samples_;
};

}  // namespace

struct SoundDevice::State {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::vector<ALuint> idle, finishing;
  int sources = 0;
  std::unordered_map<const Clip*, ALuint> buffers;  // of those whose samples are there

  static std::unique_ptr<State> open() {
    auto state = std::make_unique<State>();
    state->device = alcOpenDevice(nullptr);
    if (state->device) state->context = alcCreateContext(state->device, nullptr);
    if (!state->context || !alcMakeContextCurrent(state->context)) return nullptr;
    alDistanceModel(AL_NONE);
    return state;
  }

  ~State() {
    for (ALuint source : idle) alDeleteSources(1, &source);
    for (ALuint source : finishing) alDeleteSources(1, &source);
    for (const auto& [clip, buffer] : buffers) alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    if (context) alcDestroyContext(context);
    if (device) alcCloseDevice(device);
  }

  void fillClip(const Clip& clip, const OggReader& reader, std::span<const int16_t> samples) {
    const auto [it, isNew] = buffers.try_emplace(&clip);
    if (!isNew) return;
    alGenBuffers(1, &it->second);
    fill(it->second, reader, samples);
  }
};

std::unique_ptr<SoundDevice> SoundDevice::open() {
  std::unique_ptr<State> state = State::open();
  return state ? std::unique_ptr<SoundDevice>(new SoundDevice(std::move(state))) : nullptr;
}

void SoundDevice::replace(std::unique_ptr<SoundDevice> old, Taker taker) {
  const auto state = std::make_shared<std::unique_ptr<State>>(old ? std::move(old->state_) : nullptr);
  base::Tasks::run(
      [state] {
        state->reset();  // there can be one at a time
        *state = State::open();
      },
      [state, taker = std::move(taker)] {
        taker(*state ? std::unique_ptr<SoundDevice>(new SoundDevice(std::move(*state))) : nullptr);
      });
}

SoundDevice::SoundDevice(std::unique_ptr<State> state) : state_(std::move(state)) {}
SoundDevice::~SoundDevice() = default;

bool SoundDevice::isConnected() const {
  ALCint connected = 1;  // what a library that can't tell leaves
  alcGetIntegerv(state_->device, ALC_CONNECTED, 1, &connected);
  return connected;
}

void SoundDevice::load(Clip& clip) {
  if (clip.isSilent() || state_->buffers.contains(&clip)) return;
  struct Loaded {
    std::unique_ptr<OggReader> reader;
    std::vector<int16_t> samples;
  };
  auto loaded = std::make_shared<Loaded>();
  base::Tasks::run(
      [loaded, path = clip.path()] {
        loaded->reader = std::make_unique<OggReader>(path);
        loaded->samples = loaded->reader->readAll();
      },
      [loaded, self = base::Ref<SoundDevice>(this), target = base::Ref<Clip>(&clip)] {
        if (self && target && loaded->reader) self->state_->fillClip(*target, *loaded->reader, loaded->samples);
      });
}

unsigned SoundDevice::play(Clip& clip, bool loop, float fromSecond, const Level& level) {
  if (clip.isSilent()) return 0;
  if (!state_->buffers.contains(&clip)) {
    base::guarded("sound", [&] {
      OggReader reader(clip.path());
      state_->fillClip(clip, reader, reader.readAll());
    });
  }
  if (state_->idle.empty() && state_->sources < MOST_SOURCES) {
    if (const ALuint source = newSource()) {
      state_->idle.push_back(source);
      ++state_->sources;
    }
  }
  const auto buffer = state_->buffers.find(&clip);
  if (state_->idle.empty() || buffer == state_->buffers.end()) return 0;
  const ALuint source = state_->idle.back();
  state_->idle.pop_back();
  alSourcei(source, AL_BUFFER, static_cast<ALint>(buffer->second));
  alSourcei(source, AL_LOOPING, loop);
  alSourcef(source, AL_SEC_OFFSET, fromSecond);
  apply(source, level);
  alSourcePlay(source);
  return source;
}

void SoundDevice::set(unsigned source, const Level& level) { apply(source, level); }

void SoundDevice::stop(unsigned source) {
  alSourceStop(source);
  alSourcei(source, AL_BUFFER, 0);
  state_->idle.push_back(source);
}

void SoundDevice::finish(unsigned source) {
  alSourcei(source, AL_LOOPING, AL_FALSE);
  state_->finishing.push_back(source);
}

void SoundDevice::update() {
  std::vector<ALuint> ended;
  std::erase_if(state_->finishing, [&](ALuint source) {
    ALint playing = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &playing);
    if (playing == AL_PLAYING) return false;
    ended.push_back(source);
    return true;
  });
  for (ALuint source : ended) stop(source);
}

std::unique_ptr<SoundDevice::Stream> SoundDevice::stream(const std::string& path, bool loop, double fromSecond) {
  return std::make_unique<OggStream>(path, loop, fromSecond);
}

void SoundDevice::pause(bool paused) {
  const char* name = paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
  const auto call = reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(state_->device, name));
  if (call) call(state_->device);
}

}  // namespace engine
