/*
 * Checks the player's balances, cards, stars and counters, and what the game logs when they
 * change. The tests act through InventoryInternal, the cards or Stats, then compare three traces:
 * the logged events, the callbacks and the stored values. An event reads as its type, the value
 * before and the value after, sometimes followed by names. Since later tests sum or compare these
 * events exactly, the fixture first finishes the tutorial and throws away what that logged. Merges
 * are checked by feeding in another device's save as JSON.
 */
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Stats.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/core/WorldData.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Clock.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class InventoryTest : public CoreFixture {
 protected:
  void SetUp() override {
    CoreFixture::SetUp();
    core().completeTutorial(0);
    takeEvents();
  }
  InventoryInternal& inventory() { return core().getInventoryInternal(); }
  // Writes straight into the world data instead of playing, so a test can build any progress, such
  // as a level that is unlocked but not complete.
  void setLevel(int index, bool complete, int stars) {
    WorldData& data = core().getWorldData();
    const std::string key = level("Act1", index).getDataKey();
    data.unlock(key);
    if (complete) data.complete(key);
    data.setStars(key, stars);
  }
  // Tells as the status bar does what it hears.
  std::vector<std::string> heard;
  // One factory makes the five callbacks, which differ in their word. They are passed in the order
  // crystals, gold, XP, tokens, medals, and invokeCallbacks() calls them in that order too.
  void listen() {
    const auto hear = [this](const char* what) {
      return [this, what](int value) { heard.push_back(what + std::to_string(value)); };
    };
    inventory().setCrystalsGoldXPUpdateCB(hear("crystals "), hear("gold "), hear("xp "), hear("tokens "),
                                          hear("medals "));
  }
};

TEST_F(InventoryTest, EveryChangeIsLoggedCountedAndTold) {
  listen();
  inventory().addGold(50, true, false, true);
  // These tokens are logged as 300 to 305 but no callback hears of them, unlike the gold above.
  inventory().addTokens(5, false, false, false);
  inventory().addXP(30, true);
  inventory().addMedals(3, true);
  // Adding zero leaves neither an event nor a callback, so the three calls from here on don't show
  // up below.
  inventory().addGold(0, true, true, false);
  inventory().addXP(0, true);
  inventory().addMedals(0, true);
  EXPECT_THAT(events(), ElementsAre("2: 200 250", "34: 300 305", "1: 0 30", "35: 0 3"));
  EXPECT_THAT(heard, ElementsAre("gold 250", "xp 30", "medals 3"));
  heard.clear();
  // Tells all five balances whether they changed or not, which is how the tokens' 305 is heard at
  // last.
  inventory().invokeCallbacks();
  EXPECT_THAT(heard, ElementsAre("crystals 100", "gold 250", "xp 30", "tokens 305", "medals 3"));
  EXPECT_EQ(core().getStats().getGoldAcquired(true), 50);
  EXPECT_EQ(core().getStats().getGoldAcquired(false), 0);
  EXPECT_EQ(core().getStats().getTokensAcquired(false), 5);
}

TEST_F(InventoryTest, NobodyPaysMoreThanHeHasAndTheThingComesFirst) {
  listen();
  int goldThen = -1;
  const auto grant = [&] { goldThen = inventory().getGold(); };
  // Each price is one more than the balance of 200, 100 or 300. A refusal must return false, log
  // nothing and leave the grant uncalled, so goldThen stays -1.
  EXPECT_FALSE(inventory().spendGold(201, "hat", true, grant));
  EXPECT_FALSE(inventory().spendCrystals(101, "hat", true, grant));
  EXPECT_FALSE(inventory().doSpendTokens(301, 5, "hat", true, grant));
  EXPECT_EQ(goldThen, -1);
  EXPECT_THAT(events(), IsEmpty());

  EXPECT_TRUE(inventory().spendGold(200, "hat", true, grant));
  // The grant saw the full 200, so it ran before the gold was taken.
  EXPECT_EQ(goldThen, 200);
  EXPECT_TRUE(inventory().spendCrystals(40, "coat", false));
  // A price of zero logs no gold event, but the 30 XP that come with the purchase are still given
  // and logged.
  EXPECT_TRUE(inventory().doSpendGold(0, 30, "nothing", true, [] {}));
  EXPECT_THAT(events(), ElementsAre("2: 200 0 hat", "12: 100 60 coat", "1: 0 30"));
  EXPECT_THAT(heard, ElementsAre("gold 0", "crystals 60", "xp 30"));
  EXPECT_EQ(core().getStats().getGoldSpent(), 200);

  // A free purchase still runs its grant. The gold that the grant adds has to survive the spending
  // around it: 0 + 7 - 0 = 7.
  EXPECT_TRUE(inventory().spendGold(0, "", false, [&] { inventory().addGold(7, false, false, false); }));
  EXPECT_EQ(inventory().getGold(), 7);
  restart();
  EXPECT_EQ(inventory().getGold(), 7);
  EXPECT_EQ(inventory().getCrystals(), 60);
  EXPECT_EQ(inventory().getXP(), 30);
}

// Whatever the player does: no balance below zero, and each is what he began with and all that was logged since.
TEST_F(InventoryTest, BalancesFollowFromTheLog) {
  // The seed is fixed, so the step number in a failed check leads back to the same sequence of
  // actions.
  base::MersenneTwister random(7);
  const int balancesAtStart[] = {100, 200, 300};
  for (int i = 0; i < 400; ++i) {
    base::Clock::advance(1);
    const int n = random.range(0, 400);
    // Adds tokens in the middle of a purchase, even one paid in tokens. With n = 100, a purchase
    // that goes through grants 33 tokens before its price is taken.
    const auto grant = [&] {
      if (n % 5 == 0) inventory().addTokens(n / 3, true, false, false);
    };
    switch (random.range(0, 6)) {
      case 0:
        inventory().addCrystals(n / 2, true, false, true);
        break;
      case 1:
        inventory().addGold(n / 2, false, true, false);
        break;
      case 2:
        inventory().addTokens(n / 2, false, false, false);
        break;
      case 3:
        inventory().spendCrystals(n, "c", false, grant);
        break;
      case 4:
        inventory().doSpendGold(n, n % 3, "g", true, grant);
        break;
      case 5:
        inventory().doSpendTokens(n, 0, "t", false, grant);
        break;
    }
    const int now[] = {inventory().getCrystals(), inventory().getGold(), inventory().getTokens()};
    for (int value : now) ASSERT_GE(value, 0) << "step " << i;
  }
  std::map<int, int> change;
  for (const auto& each : core().getTallyforge().getData().entries()) {
    // The field "t" is the event type, "v" the value before and "f" the value after. A gold event
    // from 200 to 250 therefore adds 50 to change[2].
    change[static_cast<int>(each.value.get("t").asInt64())] +=
        static_cast<int>(each.value.get("f").asInt64() - each.value.get("v").asInt64());
  }
  EXPECT_EQ(inventory().getCrystals(), balancesAtStart[0] + change[12]);
  EXPECT_EQ(inventory().getGold(), balancesAtStart[1] + change[2]);
  EXPECT_EQ(inventory().getTokens(), balancesAtStart[2] + change[34]);
  // XP has no starting amount to add, because the player begins with none.
  EXPECT_EQ(inventory().getXP(), change[1]);
  Stats& stats = core().getStats();
  // The counters in Stats are kept apart from the log, so they must lead to the same balances by
  // their own way.
  EXPECT_EQ(inventory().getTokens(), 300 + stats.getTokensAcquired(false) - stats.getTokensSpent());
  EXPECT_EQ(inventory().getCrystals(), 100 + stats.getCrystalsAcquired(true) - stats.getCrystalsSpent());
}

TEST_F(InventoryTest, OneWeaponAndOneGearAreEquipped) {
  EXPECT_THAT([&] { card("g_gt").equip(); }, fails("Can't equip unavailable card: g_gt"));
  EXPECT_THAT([&] { inventory().doEquip(card("b_ve")); }, fails("Can't equip boosters"));
  // A card that was never upgraded can't be equipped, as the first check shows, so the three cards
  // get their first level here.
  for (const char* id : {"g_gt", "g_bmb", "w_pi"}) card(id).upgradeToNextLevel();
  card("g_gt").equip();
  card("w_pi").equip();
  card("g_bmb").equip();
  // A weapon and a gear have separate places. Equipping g_bmb pushes out g_gt, and the event names
  // both, the old card first; w_pi takes nobody's place and is named alone.
  EXPECT_THAT(events(), ElementsAre("4: 0 0 g_gt", "4: 0 0 w_pi", "4: 0 0 g_gt g_bmb"));
  EXPECT_FALSE(card("g_gt").isEquipped());
  EXPECT_THAT([&] { card("g_bmb").equip(); }, fails("Card already equipped: g_bmb"));
  EXPECT_EQ(inventory().getEquippedWeapon(), &card("w_pi"));
  EXPECT_EQ(inventory().getEquippedGear(), &card("g_bmb"));
  EXPECT_FALSE(inventory().tutorialGetUpgradeableWeapon());
  card("w_pi").addCount(2);
  EXPECT_EQ(inventory().tutorialGetUpgradeableWeapon(), &card("w_pi"));

  // The card is set to level zero while it is equipped. The getter then returns null instead of a
  // weapon that can't be used, and the same goes for a stored id that belongs to no card.
  card("w_pi").setSimulationParams(0, 0);
  EXPECT_FALSE(inventory().getEquippedWeapon());
  inventory().getCardsStorage().set("eqg", "g_lost");
  EXPECT_FALSE(inventory().getEquippedGear());
}

TEST_F(InventoryTest, BoostersComeWithTheFourthLevel) {
  EXPECT_FALSE(inventory().boostersAvailable());
  EXPECT_FALSE(card("b_ve").isAvailable());
  // Index 3 is the fourth level. Unlocking it is enough: it is neither complete nor has it stars.
  // Boosters then stand at level 1 without an upgrade, while weapons such as w_pi stay
  // unavailable.
  setLevel(3, false, 0);
  EXPECT_TRUE(inventory().boostersAvailable());
  EXPECT_EQ(card("b_ve").getLevel(), 1);
  EXPECT_EQ(card("v_t").getLevel(), 1);
  EXPECT_FALSE(card("w_pi").isAvailable());

  for (const char* id : {"b_ve", "b_dro", "v_t"}) {
    card(id).boosterTutorialAddActivations();
    card(id).boosterActivate();
  }
  EXPECT_THAT(inventory().getActiveBoosterCards(LevelType::Normal), ElementsAre(&card("b_ve"), &card("b_dro")));
  EXPECT_THAT(inventory().getActiveBoosterCards(LevelType::Endless), ElementsAre(&card("b_ve")));
  // Clearing touches the boosters that suit the given level type. Here b_ve is used up, while
  // b_dro, which doesn't count in an endless level, stays active for the arena.
  inventory().clearActiveBoosterCards(LevelType::Endless);
  EXPECT_THAT(inventory().getActiveBoosterCards(LevelType::Arena), ElementsAre(&card("b_dro"), &card("v_t")));
  EXPECT_EQ(card("b_ve").boosterGetActivationCount(), 1) << "used up";
}

TEST_F(InventoryTest, StarsAreSummedAnewWhenASaveWasMerged) {
  const std::pair<bool, int> levels[] = {{true, 3}, {true, 2}, {false, 0}, {true, 3}};
  // The sum is 3 + 2 = 5. It stops at the incomplete third level, so the three stars of the fourth
  // aren't counted.
  for (int i = 0; i < 4; ++i) setLevel(i, levels[i].first, levels[i].second);
  core().onCherenEkran();
  EXPECT_EQ(inventory().getTotalStars(), 5) << "those up to the first level that is left";
  EXPECT_THAT(events(), ElementsAre("7: 0 5"));

  inventory().addXP(800, false);
  // Fields merge by different rules. XP keeps the bigger value, 800 over 500, while the equipped
  // weapon and the star total are taken from the other save, even though 4 is less than 5.
  inventory().merge(base::parseJson(R"({"xp":500,"eqw":"w_m16","strs":4,"w_pi":{"c":1}})"));
  EXPECT_EQ(inventory().getXP(), 800);
  EXPECT_EQ(inventory().getEquippedWeaponId(), "w_m16");
  EXPECT_EQ(card("w_pi").getTotalCount(), 1);
  EXPECT_EQ(inventory().getTotalStars(), 4);
  core().onCherenEkran();
  EXPECT_EQ(inventory().getTotalStars(), 4) << "nobody asked for it";
  inventory().setShouldResyncStars();
  core().onCherenEkran();
  EXPECT_EQ(inventory().getTotalStars(), 5);
}

TEST_F(InventoryTest, CountersOfTwoDevicesKeepTheBiggerValue) {
  Stats& stats = core().getStats();
  LevelBinder& third = level("Act1", 2);
  EXPECT_FALSE(stats.getDifficultyForLevel(level("Act3", 5), 4));
  for (int i = 0; i < 3; ++i) stats.incrWL(true, third);
  // Three wins and no loss give 3, not a division by zero. After two losses it is 3 / 2 = 1.5, and
  // with a win elsewhere the total for nullptr is 4 / 2 = 2.
  EXPECT_EQ(stats.getWinLoseRatio(&third), 3);
  for (int i = 0; i < 2; ++i) stats.incrWL(false, third);
  EXPECT_EQ(stats.getWinLoseRatio(&third), 1.5);
  stats.incrWL(true, level("Act1", 1));
  EXPECT_EQ(stats.getWinLoseRatio(nullptr), 2);
  EXPECT_EQ(stats.getLevelPlaysCount(&third), 5);

  stats.setDifficultyForLevel(level("Act3", 5), 4, "normal");
  // Counters aren't added up: wins stay at 4 over 3 and losses become 9 over 2. A difficulty that
  // is already set stays, and one that is missing here is taken over. The key ends in the number
  // passed along, 4, and not in the level's index, 5.
  stats.merge(base::parseJson(R"({"w":3,"l":9,"wd_Act3_4":"hard","wd_Act2_0":"easy","aw":2})"));
  EXPECT_EQ(stats.getWL(true, nullptr), 4);
  EXPECT_EQ(stats.getWL(false, nullptr), 9);
  EXPECT_EQ(stats.getDifficultyForLevel(level("Act3", 5), 4), "normal");
  EXPECT_EQ(stats.getDifficultyForLevel(level("Act2", 0), 0), "easy");
  EXPECT_EQ(stats.getAdWatches(), 2);
}

}  // namespace
}  // namespace kvlib
