#pragma once

#include <vector>

namespace engine {

// A smooth line through keys that content gives: [[time, value], ...] or [[time, value, slopeIn, slopeOut], ...].
// Without slopes it runs evenly from key to key. Before the first key and after the last their values hold.
class Curve {
 public:
  struct Key {
    float time = 0, value = 0, slopeIn = 0, slopeOut = 0;
  };

  Curve() = default;
  explicit Curve(std::vector<Key> keys);                              // with slopes
  static Curve through(std::vector<std::pair<float, float>> points);  // straight lines
  static Curve constant(float value) { return through({{0, value}}); }

  float at(float time) const;  // 0 without keys
  float length() const { return keys_.empty() ? 0 : keys_.back().time; }
  bool empty() const { return keys_.empty(); }
  const std::vector<Key>& keys() const { return keys_; }

 private:
  std::vector<Key> keys_;
};

}  // namespace engine
