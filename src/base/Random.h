#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

namespace base {

// MT19937. Draws are mapped here and not by the standard's distributions, which differ between libraries.
class MersenneTwister {
 public:
  MersenneTwister();  // seeded from the system
  explicit MersenneTwister(uint32_t seed);

  uint32_t next();
  int range(int from, int to);        // in [from, to), uniform; `from` when the range is empty
  float range(float from, float to);  // in [from, to], both ends included
  double unit();                      // in [0, 1)

 private:
  std::array<uint32_t, 624> state_;
  int position_ = 624;
};

// The subtractive generator with 55 integers that fixes the order of waves and missions: one seed gives every player
// the same draws. Wraps at 32 bits.
class SeededRandom {
 public:
  explicit SeededRandom(int32_t seed);

  int32_t next();               // in [0, 2^31 - 1)
  double unit();                // in [0, 1)
  int range(int from, int to);  // in [from, to)

 private:
  std::array<int32_t, 56> state_{};
  int first_ = 0;
  int second_ = 21;
};

// The one generator for everything that needs no order of its own. Tests seed it to replay a run.
MersenneTwister& sharedRandom();
void seedSharedRandom(uint32_t seed);

// Swaps each element with one drawn from itself and those behind it.
template <class T, class Generator>
void shuffle(std::vector<T>& list, Generator& random) {
  for (int i = 0; i + 1 < static_cast<int>(list.size()); ++i) {
    std::swap(list[i], list[random.range(i, static_cast<int>(list.size()))]);
  }
}

}  // namespace base
