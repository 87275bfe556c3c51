/*
 * Checks the numbers that the properties of a card give at its levels, under global multipliers
 * and with wrong content. The fixture writes a few cards before the base fixture is set up, then
 * finds them as assets and asks their properties for values. The level comes either from the call
 * or from the card w_pi, which raiseTo upgrades. Multipliers are registered with one shared object
 * and change what the properties return afterwards.
 */
#include "engine/core/Assets.h"
#include "game/player/CardPropertyGlobalMultipliersInfo.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "tests/GCore/CoreFixture.h"

namespace KTV {
namespace {

using Kind = CardUpgradePropertyValueType;

struct StrongerFor : ICardPropertyGlobalMultiplier {
  explicit StrongerFor(float amount) : amount(amount) {}
  CardPropertyType GlobalMultiplierCardPropertyType() const override { return CardPropertyType::Damage; }
  float GlobalMultiplierCardPropertyAmount() const override { return amount; }
  float amount;
};

// A pistol of twelve levels, and something that is no card.
class CardNumbers : public kvlib::CoreFixture {
 protected:
  void SetUp() override {
    content().write("assets/cards.json5", R"({ CardPropertyGlobalMultipliersInfo: {}, in: {
      Pistol: { CardUpgradeInfoBase: { cardUpgradeId: 'w_pi', cardUpgradeProperties: [
        { type: 'Damage', minLevelValue: 10, maxLevelValue: 32 }, { type: 'ClipSize', minLevelValue: 2.5, maxLevelValue: 3.5 }] } },
      Wire: { CardUpgradeInfoConstant: { constantCardUpgradeProperties: [{ type: 'Damage', value: -2.5 }] } },
      Unknown: { CardUpgradeInfoBase: { cardUpgradeId: 'w_none', cardUpgradeProperties: [{ type: 'Damage', minLevelValue: 1, maxLevelValue: 2 }] } },
      Twice: { CardUpgradeInfoBase: { cardUpgradeId: 'w_pi', cardUpgradeProperties: [
        { type: 'Damage', minLevelValue: 1, maxLevelValue: 2 }, { type: 'Damage', minLevelValue: 1, maxLevelValue: 2 }] } } } })");
    CoreFixture::SetUp();
    core().completeTutorial(0);
  }
  static CardUpgradeInfoBase& info(const char* name) {
    return dynamic_cast<CardUpgradeInfoBase&>(*engine::Assets::find(std::string("cards/") + name));
  }
  static CardUpgradePropertyBase& damage(const char* name) { return info(name).GetProperty(CardPropertyType::Damage); }
  // Goes up one level at a time and does nothing when the card is there already or higher.
  void raiseTo(int level) {
    while (card("w_pi").getLevel() < level) card("w_pi").upgradeToNextLevel();
  }
};

// From 10 to 32 there are eleven steps of 2, so level 6 gives 10 + 5 * 2 = 20. Levels outside 1 to
// 12 are held at the nearer end: -3 gives 10 and 99 gives 32.
TEST_F(CardNumbers, LieOnTheLineBetweenTheFirstAndTheLastLevel) {
  for (const auto& [level, value] :
       {std::pair{-3, 10.0f}, {0, 10.0f}, {1, 10.0f}, {6, 20.0f}, {12, 32.0f}, {99, 32.0f}}) {
    EXPECT_FLOAT_EQ(damage("Pistol").GetValue(Kind::SpecificLevel, level), value) << level;
  }
  EXPECT_FLOAT_EQ(damage("Pistol").UpgradeStep(), 2);
  EXPECT_THROW(damage("Pistol").GetValue(static_cast<Kind>(9)), std::invalid_argument);
}

// Here the level is that of the card: 20 at level 6, and 22 for the one after it. At level 12
// nothing comes next, so the value stays at 32. ClipSize shows the rounding in both directions,
// 2.5 to 2 and 3.5 to 4.
TEST_F(CardNumbers, FollowTheCard) {
  raiseTo(6);
  EXPECT_FLOAT_EQ(damage("Pistol").Value(), 20);
  EXPECT_FLOAT_EQ(damage("Pistol").GetValue(Kind::NextLevel), 22);
  EXPECT_EQ(info("Pistol").GetProperty(CardPropertyType::ClipSize).GetValueInt(Kind::MinLevel), 2);  // halves to even
  raiseTo(12);
  EXPECT_EQ(info("Pistol").GetProperty(CardPropertyType::ClipSize).IntValue(), 4);
  EXPECT_FLOAT_EQ(damage("Pistol").GetValue(Kind::NextLevel), 32);
}

// With both registered, 10 becomes 20 and not 30 or 60. UpgradeStep stays at its plain 2.
TEST_F(CardNumbers, AreMultipliedByTheFirstEffectThatCame) {
  auto& multipliers = *CardPropertyGlobalMultipliersInfo::Instance();
  const StrongerFor twice(2), thrice(3);
  multipliers.RegisterCardPropertyGlobalMultiplier(twice);
  multipliers.RegisterCardPropertyGlobalMultiplier(thrice);
  for (const Kind kind : {Kind::MinLevel, Kind::SpecificLevel}) EXPECT_FLOAT_EQ(damage("Pistol").GetValue(kind, 1), 20);
  EXPECT_FLOAT_EQ(damage("Pistol").UpgradeStep(), 2);
  // A constant takes no notice of kind and level, not even of a kind for which the Pistol's
  // property throws. It is multiplied all the same: -2.5 * 2 = -5.
  EXPECT_FLOAT_EQ(damage("Wire").GetValue(static_cast<Kind>(9), 7), -5);
  multipliers.DeregisterCardPropertyGlobalMultiplier(thrice);
  EXPECT_FLOAT_EQ(damage("Pistol").GetValue(Kind::MinLevel), 10);
  EXPECT_EQ(damage("Wire").IntValue(), -2);
}

// Pistol lists no Duration, w_none belongs to no card, and Twice lists Damage two times. The
// fixture still starts with such content; the error comes when the property or the card is asked
// for.
TEST_F(CardNumbers, FailLoudlyWhenContentIsWrong) {
  EXPECT_THROW(info("Pistol").GetProperty(CardPropertyType::Duration), std::runtime_error);
  EXPECT_FALSE(info("Pistol").HasProperty(CardPropertyType::Duration));
  EXPECT_THROW(damage("Unknown"), std::runtime_error);
  EXPECT_THROW(info("Unknown").IsUnlocked(), std::runtime_error);
  EXPECT_THROW(damage("Twice"), std::runtime_error);
}

}  // namespace
}  // namespace KTV
