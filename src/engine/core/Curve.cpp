/*
 * Evaluates a cubic Hermite curve over keys that are kept sorted by time. through() gives bare
 * points the slopes that make each piece straight; at() finds the two keys around a time and
 * blends them.
 */
#include "engine/core/Curve.h"

#include <algorithm>
#include <utility>

namespace engine {

Curve::Curve(std::vector<Key> keys) : keys_(std::move(keys)) {
  std::stable_sort(keys_.begin(), keys_.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
}

Curve Curve::through(std::vector<std::pair<float, float>> points) {
  std::stable_sort(points.begin(), points.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  std::vector<Key> keys;
  for (const auto& [time, value] : points) keys.push_back({time, value, 0, 0});
  for (size_t i = 1; i < keys.size(); ++i) {
    const float length = keys[i].time - keys[i - 1].time;
    // Two points at the same time make a jump; slope 0 avoids dividing by their distance of 0.
    const float slope = length > 0 ? (keys[i].value - keys[i - 1].value) / length : 0;
    keys[i - 1].slopeOut = slope;
    keys[i].slopeIn = slope;
  }
  return Curve(std::move(keys));
}

float Curve::at(float time) const {
  if (keys_.empty()) return 0;
  // Finds the first key strictly later than the time, so of several keys at one time the last
  // counts, and length below is above 0.
  auto after = std::upper_bound(keys_.begin(), keys_.end(), time, [](float t, const Key& key) { return t < key.time; });
  if (after == keys_.begin()) return keys_.front().value;
  if (after == keys_.end()) return keys_.back().value;
  const Key& a = *(after - 1);
  const Key& b = *after;
  const float length = b.time - a.time;
  const float t = (time - a.time) / length;
  const float t2 = t * t, t3 = t2 * t;
  // Slopes are per unit of time while t runs from 0 to 1, hence the factor length.
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.slopeOut + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * length * b.slopeIn;
}

}  // namespace engine
