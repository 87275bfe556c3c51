/*
 * Checks small helpers with fixed cases: random draws with one value left out, layer masks, which
 * side a figure has its back to, counts of letters and blanks, text search and borrowed buffers.
 * The tests don't depend on each other, and only the one with a figure needs a game.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/helpers/Utils.h"
#include "tests/engine/core/TestGame.h"

using namespace KTV;
using engine::LayerMask;
using testing::ElementsAre;

namespace {

TEST(RandomUtilsTest, DrawsAllButOne) {
  const auto drawn = [](int min, int max, int except) {
    std::set<int> result;
    // The upper bound is never drawn. Four values in 300 draws make it all but certain that each
    // turns up.
    for (int i = 0; i < 300; ++i) result.insert(RandomUtils::GetRandomRangeExcept(min, max, except));
    return result;
  };
  EXPECT_THAT(drawn(0, 5, 2), ElementsAre(0, 1, 3, 4));
  EXPECT_THAT(drawn(0, 5, 0), ElementsAre(1, 2, 3, 4));
  EXPECT_THAT(drawn(-1, 2, 1), ElementsAre(-1, 0));
}

TEST(UtilsTest, Layers) {
  // With several bits set, the lowest one counts; an empty mask gives 0, just like a mask of layer
  // 0.
  EXPECT_EQ(Utils::ExtractSingleLayerId(LayerMask{1 << 3 | 1 << 5}), 3);
  EXPECT_EQ(Utils::ExtractSingleLayerId(LayerMask{}), 0);
  EXPECT_TRUE(Utils::KTV_ContainsLayer(LayerMask{1u << 31}, 31));
  // A mask has bits 0 to 31, and shifting a 32-bit value by 32 is undefined in C++, so this layer
  // has to be ruled out first.
  EXPECT_FALSE(Utils::KTV_ContainsLayer(LayerMask{~0u}, 32));
}

TEST(UtilsTest, WhoLooksAwayFromAPoint) {
  TestGame game;
  engine::Object& figure = engine::Object::create("figure");
  figure.setWorldPosition({2, 0});
  struct Case {
    float angle;
    CharacterFaceDirection facing;
    float x;
    bool isBehind;
  };
  using enum CharacterFaceDirection;
  // The figure stands at x = 2. Angles between 90 and 270 degrees turn its facing round, while 90,
  // 270 and 450 themselves don't. A point at its own x counts as behind only when it is turned
  // round.
  for (const Case& each :
       {Case{0, Right, 1, true}, Case{0, Right, 2, false}, Case{0, Left, 1, false}, Case{0, Left, 3, true},
        Case{90, Right, 1, true}, Case{450, Right, 1, true}, Case{270, Right, 1, true}, Case{180, Right, 1, false},
        Case{-180, Right, 2, true}, Case{91, Left, 1, true}}) {
    figure.setAngle(each.angle);
    EXPECT_EQ(Utils::LookAt(figure, each.facing, {each.x, 5}), each.isBehind) << each.angle << " " << each.x;
  }
}

TEST(UtilsTest, CountsLettersAsTheyAreShown) {
  EXPECT_EQ(Utils::GetNonWhiteSpaceCount("a b\tc"), 3);
  EXPECT_EQ(Utils::GetWhiteSpaceCount("\u2003\u00a0ü "), 3);
  // The blank is left out, ü counts as one and the emoji as two, as in UTF-16.
  EXPECT_EQ(Utils::GetNonWhiteSpaceCount("ü 🧟"), 3);
}

TEST(UtilsTest, FindsATextInAnother) {
  using enum StringComparison;
  EXPECT_TRUE(KTVUtils::Contains("Zombie Müller", "Müll", Ordinal));
  EXPECT_FALSE(KTVUtils::Contains("Zombie Müller", "zombie", Ordinal));
  EXPECT_TRUE(KTVUtils::Contains("Zombie Müller", "E mü", OrdinalIgnoreCase));
  EXPECT_TRUE(KTVUtils::Contains("", "", Ordinal));
  EXPECT_FALSE(KTVUtils::Contains(std::nullopt, "", Ordinal));
}

TEST(UtilsTest, BuffersComeBackForTheNextQuery) {
  const auto large = Utils::GetColliderTempBuffer(TempBufferSize::Large);
  const auto other = Utils::GetColliderTempBuffer(TempBufferSize::Large);
  const auto single = Utils::GetColliderTempBuffer(TempBufferSize::SingleItem);
  EXPECT_EQ(large.size(), 256u);
  EXPECT_EQ(single.size(), 1u);
  EXPECT_NE(large.data(), other.data());
  Utils::ReleaseColliderTempBuffer(single);
  Utils::ReleaseColliderTempBuffer(other);
  Utils::ReleaseColliderTempBuffer(large);
  // The buffer released last is handed out first.
  EXPECT_EQ(Utils::GetColliderTempBuffer(TempBufferSize::Large).data(), large.data());
  Utils::ReleaseColliderTempBuffer(large);
}

}  // namespace
