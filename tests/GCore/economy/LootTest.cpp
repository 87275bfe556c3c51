#include <algorithm>
#include <map>
#include <set>

#include "GCore/core/GTWrapper.h"
#include "GCore/core/ICardMeta.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/WorldData.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/PuppetMaster.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Timeline.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using Slot = ChestSlot;
constexpr Rarity C = Rarity::Common, R = Rarity::Rare, E = Rarity::Epic, L = Rarity::Legendary;

// A player with his first two cards: a Common pistol and Epic grenades.
class LootTest : public CoreFixture {
 protected:
  void SetUp() override {
    CoreFixture::SetUp();
    base::seedSharedRandom(7);
    core().completeTutorial(0);
    core().getXPTimeline().initialSetup();
  }
  PuppetMaster& loot() { return core().getPuppetMaster(); }
  SlotsMasterInternal& slots() { return core().getSlotsMasterInternal(); }
  InventoryInternal& inventory() { return core().getInventoryInternal(); }

  void ownAll(Rarity rarity) {
    for (const auto& card : inventory().getAllCards()) {
      if (card->getRarity() == rarity && !card->isAvailable()) card->upgradeToNextLevel();
    }
  }
  void reach(const std::string& world, int index) { core().setNewestLevel(level(world, index), true); }

  std::shared_ptr<ChestOpenResult> open(std::shared_ptr<Chest> chest) {
    std::shared_ptr<ChestOpenResult> result;
    loot().getOpenChestResult(
        std::move(chest), [] {}, [&](std::shared_ptr<ChestOpenResult> given) { result = std::move(given); });
    return result;
  }
  static std::vector<int> rangesOf(const Chest::Contents& c) {
    return {c.minGold, c.maxGold, c.minTokens, c.maxTokens, c.crystals};
  }
};

TEST_F(LootTest, AmountsVaryWithinTheRangesThatAreShown) {
  // In single precision; 190 would give 162 and 218 in double.
  for (const auto& [total, min, max] : {std::tuple(70, 60, 80), {190, 161, 219}, {0, 0, 0}}) {
    int from, to;
    loot().getMinMaxGold(total, from, to);
    EXPECT_EQ(std::pair(from, to), std::pair(min, max));
  }
  std::set<int> gold, tokens;
  int from, to;
  for (int i = 0; i < 2000; ++i) {
    gold.insert(loot().getDeviatedGold(300));
    tokens.insert(loot().getMinMaxTokens(50, from, to));
  }
  EXPECT_EQ(std::pair(from, to), std::pair(40, 50));
  EXPECT_EQ(std::pair(*gold.begin(), *gold.rbegin()), std::pair(258, 342));
  EXPECT_FALSE(gold.contains(300));
  EXPECT_EQ(std::tuple(*tokens.begin(), *tokens.rbegin(), tokens.size()), std::tuple(40, 50, 11u));
}

TEST_F(LootTest, RareChestsGetMoreFrequentWithTheTier) {
  for (const auto& [tier, chances] : std::map<int, std::vector<int>>{
           {1, {85, 10, 4, 1}}, {2, {65, 20, 10, 5}}, {3, {50, 25, 15, 10}}, {4, {35, 30, 20, 15}}}) {
    int counts[4] = {};
    for (int i = 0; i < 20'000; ++i) ++counts[static_cast<int>(loot().getRarity(tier))];
    for (int rarity = 0; rarity < 4; ++rarity) EXPECT_NEAR(counts[rarity] / 200.0, chances[rarity], 1) << tier;
  }
}

TEST_F(LootTest, AChestIsOnlyAsRareAsThePlayersCards) {
  const auto filtered = [&](Rarity rarity) { return loot().filterRarityForInventoryAvailability(rarity); };
  EXPECT_EQ(filtered(E), C) << "it holds Rare ones, too";
  ownAll(R);
  EXPECT_EQ(filtered(L), E);
  EXPECT_EQ(filtered(R), R);
  ownAll(L);
  EXPECT_EQ(filtered(L), L);
}

TEST_F(LootTest, ARepeatedCardIsSometimesRarer) {
  const auto raised = [&](Rarity rarity, bool completedAllTutorials) {
    const auto usual = PuppetMaster::getSlotsByRarity(rarity);
    std::vector<int> result(usual.size());
    for (int i = 0; i < 5000; ++i) {
      const Json slots = loot().createSlotsData(rarity, completedAllTutorials);
      for (size_t n = 0; n < usual.size(); ++n) {
        result[n] += slots.at(n).asInt64() - static_cast<int>(usual[n]);
      }
    }
    for (int& each : result) each = (each + 25) / 50;  // percent
    return result;
  };
  const auto near = [](int percent) { return testing::AllOf(testing::Ge(percent - 1), testing::Le(percent + 1)); };
  EXPECT_THAT(raised(R, true), ElementsAre(0, 0, 0, 0)) << "no Rare card yet";
  ownAll(R);
  ownAll(E);
  EXPECT_THAT(raised(R, true), ElementsAre(0, near(10), near(10), 0));
  EXPECT_THAT(raised(E, true), ElementsAre(0, near(15), 0, near(15), 0));
  EXPECT_THAT(raised(L, true), ElementsAre(0, 0, near(20), 0, 0));
  EXPECT_THAT(raised(R, false), ElementsAre(0, 0, 0, 0));
}

TEST_F(LootTest, TheFirstLevelsShowEachKindOfChest) {
  ownAll(R);
  ownAll(E);
  ownAll(L);
  std::vector<Rarity> rarities;
  std::set<std::pair<int, int>> gold;  // the player's and the chest's
  const auto win = [&](int index) {
    std::shared_ptr<Chest> chest;
    const int share = loot().createChestAtTempSlot(level(index < 6 ? "Act1" : "Act2", index % 6), chest, index == 0,
                                                   core().hasCompletedTutorial(GCore::TUTORIAL_END_STEP), true);
    gold.emplace(share, chest->getGold());
    return chest;
  };
  for (int index = 0; index < 7; ++index) rarities.push_back(win(index)->getRarity());
  EXPECT_THAT(rarities, ElementsAre(C, C, R, R, C, E, C));

  gold.clear();
  for (int i = 0; i < 100; ++i) win(0);
  EXPECT_THAT(gold, ElementsAre(std::pair(3, 6), std::pair(3, 7), std::pair(3, 8)));  // of 9, 10 and 11

  gold.clear();
  for (int i = 0; i < 200; ++i) win(5);
  EXPECT_THAT(gold, Contains(std::pair(14, 32))) << "of 45: both halves are rounded to even";

  // Later, or when all is known, luck decides.
  core().getTransactionsLog().set(GCore::PREF_TUTORIAL_OLD_USER, true);
  EXPECT_EQ(win(4)->getRarity(), C) << "still in the tutorial";
  core().completeTutorial(GCore::TUTORIAL_END_STEP);
  reach("Act4", 1);
  std::set<Rarity> lucky;
  for (int i = 0; i < 100; ++i) {
    const auto chest = win(0);
    lucky.insert(chest->getRarity());
    EXPECT_EQ(chest->getTier(), 2);
  }
  EXPECT_EQ(lucky.size(), 4u);
}

TEST_F(LootTest, EachKindOfChestHasItsAmounts) {
  reach("Act4", 1);  // tier 2
  EXPECT_THAT(rangesOf(loot().createStoreChestData(R, 2)), ElementsAre(136, 184, 80, 100, 0)) << "100 and 60 gold";
  EXPECT_THAT(rangesOf(loot().createOfferStartChestData(R, 2)), ElementsAre(85, 115, 80, 100, 0));
  EXPECT_THAT(rangesOf(loot().createMapChestData(R, 2)), ElementsAre(85, 115, 80, 100, 4));
  EXPECT_THAT(rangesOf(loot().createXPChestData(12)), ElementsAre(0, 0, 0, 0, 0));
  EXPECT_THAT(rangesOf(loot().createEventChestData(12)), ElementsAre(0, 0, 960, 1200, 0));
  EXPECT_THAT(rangesOf(loot().createStarChestData(3)), ElementsAre(544, 736, 0, 0, 20));

  std::string xp, medals;
  for (int level = 1; level <= 12; ++level) {
    xp += nameOf(loot().createXPChestData(level).rarity)[0];
    medals += nameOf(loot().createEventChestData(level).rarity)[0];
  }
  EXPECT_EQ(xp, "CCCRRRREEEEE");
  EXPECT_EQ(medals, "RRREEEELLLLL");

  // The daily chest gets rarer each time, and begins again after the rarest that the player's cards allow.
  const auto daily = [&](std::optional<Rarity> previous) { return loot().createDailyChestData(previous).rarity; };
  EXPECT_EQ(daily({}), C);
  EXPECT_EQ(daily(C), C);
  ownAll(R);
  ownAll(E);
  EXPECT_THAT((std::vector{daily({}), daily(C), daily(R), daily(E), daily(L)}), ElementsAre(R, R, E, R, R));
  EXPECT_THAT(rangesOf(loot().createDailyChestData({})), ElementsAre(85, 115, 80, 100, 4));
}

TEST_F(LootTest, OpenedChestsKeepWhatTheyPromise) {
  ownAll(R);
  ownAll(E);
  ownAll(L);
  reach("Act4", 1);
  const auto promised = [&](Slot slot, Rarity rarity, int tier) {
    std::vector<std::pair<Rarity, int>> result;
    Chest chest(
        slots(), slot, {},
        Chest::createChestData({.rarity = rarity, .tier = tier, .slotsData = Json::list({0, 0, 1, 1})}, false, false));
    for (const auto& each : chest.getDistributions()) result.emplace_back(each.rarity, each.getAtLeastCount());
    return result;
  };
  EXPECT_THAT(promised(Slot::Slot1, R, 2), ElementsAre(std::pair(C, 7), std::pair(R, 2)));
  EXPECT_THAT(promised(Slot::Star, R, 2), ElementsAre(std::pair(C, 15), std::pair(R, 4)));

  int multiplied = 0;
  for (int i = 0; i < 4000; ++i) {
    const Rarity rarity = static_cast<Rarity>(i % 4);
    const int tier = i / 4 % 4 + 1;
    const Json record = Chest::createChestData(loot().createStoreChestData(rarity, tier), false, false);
    const auto chest = std::make_shared<Chest>(slots(), Slot::Slot1, ChestDescription(), record);
    const auto result = open(chest);
    const int wanted = Cifri::chestsGetCardsCountForRarityTier(rarity, tier);
    std::map<Rarity, int> counts;
    std::set<std::string> ids;
    int total = 0;
    for (const ICardMeta& each : result->cardsMeta) {
      EXPECT_GE(each.getCount(), 1);
      EXPECT_TRUE(ids.insert(each.card().getId()).second);
      counts[each.card().getRarity()] += each.getCount();
      total += each.getCount();
    }
    for (const auto& each : chest->getDistributions()) EXPECT_GE(counts[each.rarity], each.getAtLeastCount());
    EXPECT_GE(total, wanted);
    const bool isMore = total > wanted + static_cast<int>(result->cardsMeta.size());
    if (rarity == C) EXPECT_FALSE(isMore);
    multiplied += isMore;
  }
  EXPECT_GT(multiplied, 50);
}

TEST_F(LootTest, ABeginnersChestHasWhatHeCarries) {
  ICard& rifle = *inventory().getCardById(Inventory::WEAPON_M16);
  if (!rifle.isAvailable()) rifle.upgradeToNextLevel();
  rifle.equip();
  inventory().getCardById(Inventory::GEAR_GRENADE)->equip();
  const auto chest = std::make_shared<Chest>(
      slots(), Slot::Store1, ChestDescription(),
      Chest::createChestData({.rarity = C, .tier = 1, .slotsData = loot().createSlotsData(C, false)}, false, false));
  const auto result = open(chest);
  std::vector<std::string> cards;
  for (const ICardMeta& each : result->cardsMeta) cards.push_back(each.card().getId());
  EXPECT_THAT(cards, ElementsAre(Inventory::WEAPON_PISTOL, Inventory::WEAPON_M16, Inventory::GEAR_GRENADE));
}

TEST_F(LootTest, CardsThatThePlayerNoLongerHasAreReplaced) {
  const auto chest = [&](Json cards) {
    return std::make_shared<Chest>(
        slots(), Slot::Store1, ChestDescription(),
        Chest::createChestData({.rarity = L, .tier = 4, .slotsData = std::move(cards)}, false, false));
  };
  const auto cards = open(chest(Json::list({3, 1})))->cardsMeta;
  ASSERT_EQ(cards.size(), 2u);
  EXPECT_EQ(cards[0].card().getRarity(), E);
  EXPECT_EQ(cards[1].card().getRarity(), C);
  EXPECT_THAT(cards[0].getCount() + cards[1].getCount(), testing::AnyOf(120, 121));
  EXPECT_THAT(open(chest(Json::list()))->cardsMeta, IsEmpty());
}

TEST_F(LootTest, TheTutorialsRareChestLetsUpgradeItsCard) {
  ownAll(R);
  reach("Act1", 2);
  std::shared_ptr<Chest> chest;
  loot().createChestAtTempSlot(level("Act1", 2), chest, false, false, true);
  const auto result = open(chest);
  EXPECT_FALSE(result->canDoubleCards());
  EXPECT_EQ(result->cardsMeta.back().card().getRarity(), R);
  EXPECT_EQ(result->cardsMeta.back().getCount(), 3);
}

// --- twice ---

// An A/B service that remembers the question and waits with its answer.
struct LateService : GTWrapper {
  struct State {
    std::string question, names, rewards;
    AnswerCallback answer;
  };
  explicit LateService(State& state) : state(state) {}
  void ask(const std::string& question, const std::vector<GTAlt>& options, AnswerCallback cb, bool) override {
    state = {question, "", "", std::move(cb)};
    for (const GTAlt& each : options) state.names += each.name + " " + base::writeJson(each.props.get("price")) + " ";
  }
  void reward(const std::string& reward, const Json& attr) override { state.rewards += reward + base::writeJson(attr); }
  State& state;
};

TEST_F(LootTest, TheContentsOfALevelsChestCanBeDoubled) {
  LateService::State service;
  core().setGTWrapper(std::make_unique<LateService>(service));
  ownAll(R);
  reach("Act4", 1);
  const auto put = [&](Rarity rarity, int tier) {
    return slots().createChestAtTempSlot(
        {.rarity = rarity, .tier = tier, .gold = 100, .tokens = 10, .slotsData = Json::list({0, 0})}, false, false);
  };
  const auto ask = [&](std::shared_ptr<Chest> chest) {
    const auto answers = std::make_shared<std::vector<std::shared_ptr<ChestOpenResult>>>();
    loot().getOpenChestResult(
        std::move(chest), [] {}, [=](std::shared_ptr<ChestOpenResult> result) { answers->push_back(result); });
    return answers;
  };

  auto answers = ask(put(C, 1));
  EXPECT_EQ(service.question, "double_chest_cont");
  EXPECT_EQ(service.names, "ad 80 cr12 96 cr15 120 cr2 80 cr08 64 ");
  GenericAns video("ad");
  service.answer(video);
  EXPECT_TRUE(answers->at(0)->canDoubleCards());
  EXPECT_EQ(answers->at(0)->getDoubleCardsPriceInCrystals(), 0);

  const auto chest = put(R, 2);
  answers = ask(chest);
  EXPECT_EQ(service.question, "double_chest_cont_2");
  EXPECT_EQ(service.names, "cr2 240 cr12 288 cr15 360 cr08 192 ");
  GenericAns crystals("cr12");
  service.answer(crystals);
  const auto result = answers->at(0);
  EXPECT_EQ(result->getDoubleCardsPriceInCrystals(), 288);
  ICard& card = result->cardsMeta[0].card();
  const int count = result->cardsMeta[0].getCount(), owned = card.getTotalCount();
  const int gold = inventory().getGold(), tokens = inventory().getTokens();
  takeEvents();
  result->cardDoubler(*result);
  EXPECT_EQ(result->cardsMeta[0].getCount(), 2 * count);
  EXPECT_EQ(card.getTotalCount(), owned + count);
  EXPECT_EQ(std::pair(inventory().getGold(), inventory().getTokens()), std::pair(gold + 100, tokens + 10));
  EXPECT_EQ(std::pair(result->gold, result->tokens), std::pair(200, 20));
  EXPECT_THAT(events(), Contains(R"(25: 0 0 {"a":"cr12","g":""} )" + chest->getId()));
  EXPECT_EQ(service.rewards, R"(double_chest_r2{"price":288})");

  // What the service answers after the chest is gone opens no other one.
  answers = ask(put(C, 1));
  const auto next = put(R, 2);
  service.answer(crystals);
  EXPECT_THAT(*answers, ElementsAre(nullptr));
  answers = ask(next);
  slots().deleteChest(*next);
  service.answer(crystals);
  EXPECT_THAT(*answers, ElementsAre(nullptr));
}

}  // namespace
}  // namespace kvlib
