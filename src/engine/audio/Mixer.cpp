#include "engine/audio/Mixer.h"

#include "engine/core/Math.h"

namespace engine {

Mixer::Mixer(const Factors& volumes) {
  for (const auto& [name, volume] : volumes) channels_[name].volume = volume;
}

float Mixer::volume(const std::string& channel) const {
  const auto own = [&](const std::string& name) {
    const auto it = channels_.find(name);
    return it == channels_.end() ? 1.0f : it->second.volume * it->second.factor;
  };
  return channel == "Master" ? own(channel) : own(channel) * own("Master");
}

bool Mixer::setVolume(const std::string& channel, float volume) {
  const auto it = channels_.find(channel);
  if (it == channels_.end()) return false;
  it->second.volume = std::max(volume, 0.0f);
  return true;
}

void Mixer::goTo(const Factors& snapshot, float seconds) {
  for (auto& [name, channel] : channels_) {
    const auto it = snapshot.find(name);
    channel.from = channel.factor;
    channel.to = it == snapshot.end() ? 1 : it->second;
  }
  length_ = seconds;
  time_ = 0;
  update(0);
}

void Mixer::update(float seconds) {
  time_ += seconds;
  const float part = length_ > 0 ? clamp01(time_ / length_) : 1;
  for (auto& [name, channel] : channels_) channel.factor = lerp(channel.from, channel.to, part);
}

}  // namespace engine
