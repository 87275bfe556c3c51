#pragma once

#include <map>
#include <string>

namespace engine {

// The volumes of the channels through which everything is heard. All of them go through "Master".
class Mixer {
 public:
  using Factors = std::map<std::string, float>;
  explicit Mixer(const Factors& volumes = {});

  float volume(const std::string& channel) const;            // with all that acts on it
  bool setVolume(const std::string& channel, float volume);  // false when there is no such channel
  void goTo(const Factors& snapshot, float seconds);         // channels that it leaves out go back to 1
  void update(float seconds);

 private:
  struct Channel {
    float volume = 1;
    float factor = 1, from = 1, to = 1;  // of the snapshots
  };
  std::map<std::string, Channel> channels_;
  float length_ = 0, time_ = 0;
};

}  // namespace engine
