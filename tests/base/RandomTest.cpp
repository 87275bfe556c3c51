/*
 * Checks two generators: a Mersenne Twister with its ranges, and a seeded one whose draws and
 * shuffles must be the same everywhere. Known sequences pin down the exact numbers, while counts
 * over many draws show that ranges are even.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "base/Random.h"

namespace base {
namespace {

TEST(RandomTest, MersenneTwisterGivesThePublishedNumbers) {
  MersenneTwister random(5489);
  EXPECT_EQ(random.next(), 3499211612u);
  // One number is drawn before the loop and 9998 in it, so the next is the 10,000th, the one known
  // for this seed.
  for (int i = 2; i < 10'000; ++i) random.next();
  EXPECT_EQ(random.next(), 4123659995u);
}

TEST(RandomTest, EveryNumberOfARangeIsEquallyLikely) {
  MersenneTwister random(1);
  int counts[6] = {};
  // The upper end is excluded: -2 to 3 are six values, and adding 2 gives the index 0 to 5.
  for (int i = 0; i < 60'000; ++i) ++counts[random.range(-2, 4) + 2];
  for (int count : counts) EXPECT_NEAR(count, 10'000, 500);
  EXPECT_EQ(random.range(3, 3), 3);
  // An empty or reversed range gives its lower end.
  EXPECT_EQ(random.range(3, 1), 3);
  for (int i = 0; i < 1000; ++i) {
    const float value = random.range(0.1f, 0.3f);
    ASSERT_TRUE(value >= 0.1f && value <= 0.3f);
  }
  // Two thirds of all numbers: folded without care, the lower half would come twice as often.
  int low = 0;
  // The range holds 2,863,311,530 numbers. Half of that above INT32_MIN is -715827883, so about
  // 15,000 draws should fall below it.
  for (int i = 0; i < 30'000; ++i) low += random.range(INT32_MIN, 715827882) < -715827883;
  EXPECT_NEAR(low, 15'000, 600);
}

TEST(RandomTest, OneSeedGivesEveryPlayerTheSameDraws) {
  const std::pair<int32_t, std::vector<int32_t>> cases[] = {{0, {1559595546, 1755192844, 1649316166}},
                                                            {42, {1434747710, 302596119, 269548474}},
                                                            {2000000000, {224431583, 2141996799, 1553033465}}};
  for (const auto& [seed, draws] : cases) {
    SeededRandom random(seed);
    for (int32_t draw : draws) EXPECT_EQ(random.next(), draw) << seed;
  }
  // INT32_MIN has no positive counterpart in 32 bits. It gives the same first draw as INT32_MAX.
  EXPECT_EQ(SeededRandom(INT32_MIN).next(), SeededRandom(INT32_MAX).next());
}

TEST(RandomTest, SeededShuffles) {
  const std::pair<int32_t, std::vector<int>> cases[] = {{0, {7, 8, 1, 6, 5, 0, 9, 2, 3, 4}},
                                                        {42, {6, 2, 3, 0, 5, 1, 8, 4, 7, 9}}};
  for (const auto& [seed, expected] : cases) {
    std::vector<int> list(10);
    std::iota(list.begin(), list.end(), 0);
    SeededRandom random(seed);
    // The order depends on the draws and on how shuffle uses them, so a change to either breaks
    // these lists.
    shuffle(list, random);
    EXPECT_EQ(list, expected);
  }
}

}  // namespace
}  // namespace base
