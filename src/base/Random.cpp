/*
 * Provides two generators, each with its own state: one for general draws and one whose sequence
 * depends on its seed alone. Both refresh a table of earlier numbers and map each draw onto a
 * range by their own arithmetic. The order and number of draws are part of the result: one extra
 * call shifts all that follow.
 */
#include "base/Random.h"

#include <random>

#include "base/Wrapping.h"

namespace base {

MersenneTwister::MersenneTwister() : MersenneTwister(std::random_device()()) {}

MersenneTwister::MersenneTwister(uint32_t seed) {
  state_[0] = seed;
  for (uint32_t i = 1; i < state_.size(); ++i) {
    state_[i] = 1812433253u * (state_[i - 1] ^ state_[i - 1] >> 30) + i;
  }
}

uint32_t MersenneTwister::next() {
  const int size = static_cast<int>(state_.size());
  if (position_ == size) {
    for (int i = 0; i < size; ++i) {
      const uint32_t mixed = (state_[i] & 0x80000000u) | (state_[(i + 1) % size] & 0x7FFFFFFFu);
      // Renewed in place and upwards: from i = 227 on, the index i + 397 wraps to words that are
      // already new.
      state_[i] = state_[(i + 397) % size] ^ mixed >> 1 ^ (mixed & 1 ? 0x9908B0DFu : 0);
    }
    position_ = 0;
  }
  uint32_t result = state_[position_++];
  result ^= result >> 11;
  result ^= result << 7 & 0x9D2C5680u;
  result ^= result << 15 & 0xEFC60000u;
  return result ^ result >> 18;
}

int MersenneTwister::range(int from, int to) {
  if (to <= from) return from;
  const uint32_t count = static_cast<uint32_t>(to) - static_cast<uint32_t>(from);
  // For a count of 10 this is 6: the draws 0 to 5 are thrown away and the remaining 4294967290
  // divide evenly.
  const uint32_t uneven = -count % count;  // 2^32 modulo count: so many draws would favour the first numbers
  uint32_t draw = next();
  while (draw < uneven) draw = next();
  return static_cast<int>(static_cast<uint32_t>(from) + draw % count);
}

float MersenneTwister::range(float from, float to) {
  // Dividing by 2^32 - 1 lets the largest draw reach `to`; unit() divides by 2^32 and stays below
  // 1.
  return static_cast<float>(from + (static_cast<double>(to) - from) * (next() / 4294967295.0));
}

double MersenneTwister::unit() { return next() / 4294967296.0; }

namespace {

constexpr int32_t LARGEST = INT32_MAX;

int32_t lifted(int32_t value) { return value < 0 ? wrappingSum(value, LARGEST) : value; }

}  // namespace

SeededRandom::SeededRandom(int32_t seed) {
  // INT32_MIN has no positive counterpart. Seeds 5 and -5 give the same sequence.
  const int32_t size = seed == INT32_MIN ? LARGEST : seed < 0 ? -seed : seed;
  int32_t previous = wrappingDifference(161803398, size);
  int32_t current = 1;
  state_[55] = previous;
  for (int i = 1; i <= 54; ++i) {
    // 21 and 55 share no divisor, so the steps 21, 42, 8 and so on fill each place from 1 to 54
    // once; place 0 stays unused.
    const int place = 21 * i % 55;
    state_[place] = current;
    current = lifted(wrappingDifference(previous, current));
    previous = state_[place];
  }
  for (int round = 0; round < 4; ++round) {
    for (int i = 1; i <= 55; ++i) state_[i] = lifted(wrappingDifference(state_[i], state_[1 + (i + 30) % 55]));
  }
}

int32_t SeededRandom::next() {
  if (++first_ == 56) first_ = 1;
  if (++second_ == 56) second_ = 1;
  int32_t result = wrappingDifference(state_[first_], state_[second_]);
  // The largest value would make unit() return 1.
  if (result == LARGEST) --result;
  result = lifted(result);
  state_[first_] = result;
  return result;
}

double SeededRandom::unit() { return next() / static_cast<double>(LARGEST); }

int SeededRandom::range(int from, int to) {
  // The width can exceed 32 bits with a sign, so the offset is added in 64.
  return static_cast<int>(from + static_cast<int64_t>(unit() * (static_cast<double>(to) - from)));
}

MersenneTwister& sharedRandom() {
  static MersenneTwister generator;
  return generator;
}

void seedSharedRandom(uint32_t seed) { sharedRandom() = MersenneTwister(seed); }

}  // namespace base
