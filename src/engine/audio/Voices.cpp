#include "engine/audio/Voices.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundDevice.h"

namespace engine {

Voices::Voices(Resources<Clip>& clips, const Mixer& mixer)
    : clips_(clips), mixer_(mixer), silence_(Audio::MISSING_LENGTH) {}

void Voices::useDevice(SoundDevice* device) {
  device_ = device;
  for (Voice& voice : voices_) voice.source = 0;
}

Clip* Voices::choose(const SoundGroup& group) {
  if (group.clips.empty()) return &silence_;
  const int count = static_cast<int>(group.clips.size());
  const int first = random_.range(0, count);
  Clip* clip = clips_.get(group.clips[static_cast<size_t>(first)]);
  // Not the same one twice in a row.
  if (count > 1 && clip == lastClip_[&group]) clip = clips_.get(group.clips[static_cast<size_t>((first + 1) % count)]);
  lastClip_[&group] = clip;
  return clip;
}

int Voices::heard(const SoundGroup& group) const {
  return static_cast<int>(std::count_if(voices_.begin(), voices_.end(), [&](const Voice& voice) {
    return voice.group == &group && voice.isHeard && !voice.isLeaving();
  }));
}

Sound Voices::play(SoundGroup& group, Object* at, bool follow) {
  Voice voice;
  voice.id = ++lastId_;
  voice.group = &group;
  voice.clip = choose(group);
  voice.pitch = random_.range(group.pitch.x, group.pitch.y);
  if (at) {
    voice.at = at;
    voice.follows = follow;
    voice.hasPlace = true;
    voice.place = at->worldPosition().xy();
  }
  const auto last = lastHeard_.find(&group);
  const bool isTooSoon = last != lastHeard_.end() && time_ - last->second < group.again;
  voice.isHeard = !isTooSoon && heard(group) < group.voices;
  if (voice.isHeard) lastHeard_[&group] = time_;
  voices_.push_back(std::move(voice));
  return {lastId_};
}

void Voices::leave(Voice& voice, float fade) {
  if (fade > 0 && !voice.isLeaving()) {
    voice.fade = voice.fadeLength = fade;
  } else if (fade <= 0) {
    voice.ended = true;
    if (voice.source) device_->stop(std::exchange(voice.source, 0));
  }
}

void Voices::stop(const SoundGroup& group, const Object* at, float fade) {
  for (Voice& voice : voices_) {
    if (voice.group == &group && (!at || voice.at.get() == at)) leave(voice, fade);
  }
}

void Voices::stop(Sound sound, float fade) {
  for (Voice& voice : voices_) {
    if (voice.id == sound.id) leave(voice, fade);
  }
}

Voices::Voice* Voices::find(Sound sound) {
  const auto it = std::lower_bound(voices_.begin(), voices_.end(), sound.id,
                                   [](const Voice& voice, uint64_t id) { return voice.id < id; });
  return it != voices_.end() && it->id == sound.id && !it->isLeaving() ? &*it : nullptr;
}

bool Voices::isPlaying(const SoundGroup& group, const Object* at) const {
  return std::any_of(voices_.begin(), voices_.end(), [&](const Voice& voice) {
    return voice.group == &group && !voice.isLeaving() && (!at || voice.at.get() == at);
  });
}

float Voices::length(Sound sound) {
  const Voice* voice = find(sound);
  return voice ? voice->clip->length() : 0;
}

void Voices::onLoop(Sound sound, base::Delegate<void()> listener) {
  if (Voice* voice = find(sound)) voice->listener = std::move(listener);
}

void Voices::advance(double seconds) {
  time_ += seconds;
  for (Voice& voice : voices_) {
    if (voice.ended) continue;
    voice.position += seconds * voice.pitch * masterPitch_;
    const double length = voice.clip->length();
    if (voice.group->loop) {
      const double rounds = std::floor(voice.position / length);
      voice.position -= rounds * length;
      voice.loopsToTell += static_cast<int>(rounds);
    } else if (voice.position >= length) {
      voice.ended = true;
    }
    if (voice.fadeLength > 0) {
      voice.fade -= seconds;
      if (voice.fade <= 0) voice.ended = true;
    }
  }
}

void Voices::update(const Rect& view) {
  // A listener may start and stop sounds, so go by ids.
  std::vector<Sound> looped;
  for (Voice& voice : voices_) {
    if (voice.loopsToTell > 0 && voice.listener && !voice.isLeaving()) looped.push_back({voice.id});
  }
  for (Sound sound : looped) {
    const Voice* voice = find(sound);
    if (!voice) continue;
    const base::Delegate<void()> listener = voice->listener;
    for (int rounds = voice->loopsToTell; rounds > 0 && isPlaying(sound); --rounds) {
      base::guarded("loop notice", listener.code(), [&] { listener(); });
    }
  }

  for (Voice& voice : voices_) {
    voice.loopsToTell = 0;
    Object* at = voice.at.get();
    if (voice.follows && at) voice.place = at->worldPosition().xy();
    // Nobody is left to stop it.
    if (voice.group->loop && voice.hasPlace && (!at || !at->isActive()) && !voice.isLeaving()) leave(voice, 0.15f);
    if (!voice.isHeard && voice.group->loop && !voice.isLeaving())
      voice.isHeard = heard(*voice.group) < voice.group->voices;
    if (device_) sound(voice, view);
  }
  std::erase_if(voices_, [](const Voice& voice) { return voice.ended; });
}

void Voices::sound(Voice& voice, const Rect& view) {
  if (voice.ended) {
    const unsigned source = std::exchange(voice.source, 0);
    if (!source) return;
    if (voice.fadeLength > 0) {
      device_->stop(source);
    } else {
      device_->finish(source);  // by the clock it is over; the device may be a moment behind
    }
    return;
  }
  if (!voice.isHeard) return;

  SoundDevice::Level level;
  level.pitch = voice.pitch * masterPitch_;
  const auto own = volumes_.find(voice.group);
  level.gain = voice.group->volume * mixer_.volume(voice.group->channel) * (own == volumes_.end() ? 1 : own->second);
  if (voice.fadeLength > 0) level.gain *= static_cast<float>(std::max(voice.fade, 0.0) / voice.fadeLength);
  if (voice.hasPlace && view.width > 0) {
    // Heard from the side on which it is; beyond the picture's edge it grows quieter.
    const float side = (voice.place.x - view.centre().x) / (view.width / 2);
    level.pan = std::clamp(side * 0.6f, -0.8f, 0.8f);
    if (std::abs(side) > 1) level.gain /= 1 + 2 * (std::abs(side) - 1);
  }
  if (voice.source) {
    device_->set(voice.source, level);
  } else {
    const float from = voice.position < 0.1 ? 0 : static_cast<float>(voice.position);  // never cut into its first beat
    voice.source = device_->play(*voice.clip, voice.group->loop, from, level);
    if (!voice.source) voice.isHeard = false;  // all sources are taken
  }
}

}  // namespace engine
