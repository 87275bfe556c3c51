#include "engine/audio/Audio.h"

#include <set>

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/audio/Clip.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundBank.h"
#include "engine/audio/SoundDevice.h"
#include "engine/audio/Voices.h"
#include "engine/core/App.h"
#include "engine/render/Camera.h"

namespace engine {

// Seconds between looks at whether the device is still there. While there is none they double.
constexpr double BETWEEN_LOOKS = 1, MOST_BETWEEN_LOOKS = 30;

Audio* Audio::running_ = nullptr;

struct Audio::State : base::Referable {
  std::unique_ptr<SoundDevice> device;  // goes last
  Resources<Clip> clips{"sound",
                        [](const std::string& name) {
                          const std::string path = App::get().contentFile("sounds/" + name + ".ogg");
                          if (path.empty()) throw std::runtime_error("there is no file sounds/" + name + ".ogg");
                          return std::make_unique<Clip>(path);
                        },
                        [](const std::string&) { return std::make_unique<Clip>(MISSING_LENGTH); }};
  SoundBank bank;
  Mixer mixer;
  std::unique_ptr<Voices> voices;
  std::map<std::string, std::unique_ptr<PlaylistController>, std::less<>> controllers;
  std::set<std::string> unknown;  // logged already
  double clock = 0;
  double nextLook = INFINITY, betweenLooks = BETWEEN_LOOKS;  // on a test's clock it never looks
  float masterPitch = 1;
  bool paused = false;

  // What plays goes on there; none: in silence.
  void useDevice(std::unique_ptr<SoundDevice> next) {
    voices->useDevice(next.get());
    for (auto& [name, controller] : controllers) controller->useDevice(next.get());
    device = std::move(next);
    if (!device) return;
    for (const auto& [name, group] : bank.groups) {
      for (const std::string& clip : group.clips) device->load(*clips.get(clip));
    }
  }

  // A headset is pulled out or comes late, a sound server starts anew: the game is heard by what there is then.
  void lookAfterDevice() {
    if (paused || clock < nextLook) return;
    nextLook = clock + betweenLooks;
    if (device && device->isConnected()) return;
    nextLook = INFINITY;  // not before that one has come
    std::unique_ptr<SoundDevice> old = std::move(device);
    useDevice(nullptr);
    SoundDevice::replace(std::move(old), [self = base::Ref<State>(this)](std::unique_ptr<SoundDevice> next) {
      if (!self) return;
      self->betweenLooks = next ? BETWEEN_LOOKS : std::min(2 * self->betweenLooks, MOST_BETWEEN_LOOKS);
      self->nextLook = self->clock + self->betweenLooks;
      if (next) self->useDevice(std::move(next));
    });
  }

  // Brings all that plays to this moment.
  void catchUp() {
    const double now = base::Clock::steadySeconds();
    const double seconds = std::max(0.0, now - std::exchange(clock, now));
    if (paused) return;
    mixer.update(static_cast<float>(seconds));
    voices->advance(seconds);
    for (auto& [name, controller] : controllers) controller->advance(seconds, masterPitch);
  }

  void logUnknown(const std::string& what) {
    if (unknown.insert(what).second) base::Log::error("sounds.json5 has no " + what);
  }

  // One that content doesn't name is silent.
  SoundGroup& group(std::string_view name) {
    const std::string key(name);
    if (!bank.groups.contains(key)) logUnknown("sound group '" + key + "'");
    return bank.groups[key];
  }
};

Audio::Audio() : state_(std::make_unique<State>()) { running_ = this; }

Audio::~Audio() {
  if (running_ == this) running_ = nullptr;
}

void Audio::onStart() {
  State& state = *state_;
  const std::string file = App::get().contentFile("sounds.json5");
  if (!file.empty()) base::guarded("sounds", [&] { state.bank = SoundBank::read(file); });
  state.mixer = Mixer(state.bank.channels);
  state.voices = std::make_unique<Voices>(state.clips, state.mixer);
  for (const auto& [name, setup] : state.bank.controllers) {
    const PlaylistController::Parts parts{state.bank, state.clips, state.mixer};
    state.controllers[name].reset(new PlaylistController(name, setup, parts));
  }
  state.clock = base::Clock::steadySeconds();
  if (base::Clock::isTakenOver()) return;  // on a test's clock sounds only pass their time
  state.useDevice(SoundDevice::open());
  if (!state.device) {
    base::Log::info("There is no sound device: the game plays in silence until one is connected.");
    state.betweenLooks = MOST_BETWEEN_LOOKS;  // the sound library writes some lines at each look
  }
  state.nextLook = state.clock + state.betweenLooks;
}

void Audio::onStop() {
  state_->voices.reset();
  state_->controllers.clear();
  state_->clips.clear();
}

void Audio::onPause(bool paused) {
  state_->catchUp();
  state_->paused = paused;
  if (state_->device) state_->device->pause(paused);
}

void Audio::onLayout() {
  State& state = *state_;
  state.catchUp();
  state.lookAfterDevice();
  const Camera* camera = Camera::main();
  state.voices->update(camera ? camera->view() : Rect{});
  for (auto& [name, controller] : state.controllers) controller->update(state.masterPitch);
  if (state.device) state.device->update();
}

// The running service, brought to this moment; none before it started.
Audio::State* Audio::now() {
  if (!running_ || !running_->state_->voices) return nullptr;
  running_->state_->catchUp();
  return running_->state_.get();
}

Sound Audio::play(std::string_view group, Object* at, bool follow) {
  State* state = now();
  if (!state || group.empty()) return {};
  return state->voices->play(state->group(group), at, follow);
}

void Audio::stop(std::string_view group, float fade) {
  if (State* state = now()) state->voices->stop(state->group(group), nullptr, fade);
}

void Audio::stop(std::string_view group, const Object& at, float fade) {
  if (State* state = now()) state->voices->stop(state->group(group), &at, fade);
}

bool Audio::isPlaying(std::string_view group) {
  State* state = now();
  return state && state->voices->isPlaying(state->group(group), nullptr);
}

bool Audio::isPlaying(std::string_view group, const Object& at) {
  State* state = now();
  return state && state->voices->isPlaying(state->group(group), &at);
}

void Audio::setGroupVolume(std::string_view group, float volume) {
  if (State* state = now()) state->voices->setVolume(state->group(group), volume);
}

PlaylistController* Audio::controller(std::string_view name) {
  State* state = now();
  if (!state) return nullptr;
  const auto it = state->controllers.find(name);
  if (it != state->controllers.end()) return it->second.get();
  state->logUnknown("playlist controller '" + std::string(name) + "'");
  return nullptr;
}

void Audio::fireEvent(std::string_view event, Object* at) {
  State* state = now();
  if (!state) return;
  const auto it = state->bank.events.find(std::string(event));
  if (it == state->bank.events.end()) {
    state->logUnknown("event '" + std::string(event) + "'");
    return;
  }
  for (const std::string& group : it->second.stop) stop(group);
  for (const std::string& group : it->second.play) play(group, at);
}

void Audio::goTo(std::string_view snapshot, float seconds) {
  State* state = now();
  if (!state) return;
  const auto it = state->bank.snapshots.find(std::string(snapshot));
  if (it != state->bank.snapshots.end()) {
    state->mixer.goTo(it->second, seconds);
  } else {
    state->logUnknown("snapshot '" + std::string(snapshot) + "'");
  }
}

void Audio::setMasterPitch(float pitch) {
  State* state = now();
  if (!state) return;
  state->masterPitch = std::max(pitch, 0.05f);
  state->voices->setMasterPitch(state->masterPitch);
}

float Audio::volume(std::string_view channel) {
  State* state = now();
  return state ? state->mixer.volume(std::string(channel)) : 0;
}

bool Sound::isPlaying() const {
  Audio::State* state = Audio::now();
  return state && state->voices->isPlaying(*this);
}

float Sound::length() const {
  Audio::State* state = Audio::now();
  return state ? state->voices->length(*this) : 0;
}

void Sound::onLoop(base::Delegate<void()> listener) const {
  if (Audio::State* state = Audio::now()) state->voices->onLoop(*this, std::move(listener));
}

void Sound::stop(float fade) const {
  if (Audio::State* state = Audio::now()) state->voices->stop(*this, fade);
}

}  // namespace engine
