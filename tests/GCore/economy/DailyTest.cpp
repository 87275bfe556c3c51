#include <map>

#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/Daily.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Timeline.h"
#include "NativeComm/components/Misc.h"
#include "tests/GCore/CoreFixture.h"
#include "tests/GCore/HostedServer.h"
#include "tests/GCore/Phone.h"

namespace kvlib {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Ge;
using testing::Le;
using Reward = Daily::Reward;
using Range = std::pair<int, int>;

auto isIn(int from, int to) { return AllOf(Ge(from), Le(to)); }

class DailyTest : public CoreFixture {
 protected:
  DailyTest() {  // as long a campaign as the rewards know
    worlds.clear();
    constexpr LevelType N = LevelType::Normal;
    for (int act = 1; act <= 10; ++act) addWorld("Act" + std::to_string(act), {N, N, N});
  }
  void SetUp() override {
    CoreFixture::SetUp();
    core().completeTutorial(0);
    core().getXPTimeline().initialSetup();
    setTier(2);
  }
  Daily& daily() { return *core().getDailyReward(); }
  InventoryInternal& inventory() { return core().getInventoryInternal(); }
  void setTier(int tier) { core().setNewestLevel(level("Act" + std::to_string(3 * tier - 2), 1), true); }
  void ownAll(Rarity rarity) {
    for (const auto& card : inventory().getAllCards()) {
      if (card->getRarity() == rarity && !card->isAvailable()) card->upgradeToNextLevel();
    }
  }

  DailyRewardClaimResult claim(Reward r) {
    return get([&](auto cb) { daily().claim(r, cb); });
  }
  DailyRewardClaimResult claimWithAd(Reward r) {
    return get([&](auto cb) { daily().claimWithAd(r, cb); });
  }
  Seconds timeLeft(Reward r) {
    bool isAdTimer;
    const Seconds left = daily().getTimeLeft(r, isAdTimer);
    return isAdTimer ? -left : left;
  }

 private:
  DailyRewardClaimResult get(const Action<Daily::ClaimCallback>& ask) {
    std::optional<DailyRewardClaimResult> result;
    ask([&](DailyRewardClaimResult given) { result = std::move(given); });
    for (int i = 0; i < 40 && !result; ++i) pass(0.5f);
    return result.value();
  }
};

TEST_F(DailyTest, EachRewardComesTwiceThenItsTimeRuns) {
  const int gold = inventory().getGold();
  takeEvents();
  const auto first = claim(Reward::Gold);
  EXPECT_THAT(first.gold, isIn(22, 38));
  EXPECT_THAT(takeEvents(), Contains("17: 0 0 Gold"));
  EXPECT_NEAR(timeLeft(Reward::Gold), -240, 2);
  Range ad;
  daily().getGoldReward(ad.first, ad.second);
  EXPECT_EQ(ad, Range(45, 75));
  EXPECT_THAT([&] { claim(Reward::Gold); }, fails("Can not claim reward: Gold"));

  sleep(100);
  const auto second = claimWithAd(Reward::Gold);
  EXPECT_THAT(second.gold, isIn(45, 75));
  EXPECT_THAT(takeEvents(), Contains("17: 1 0 Gold"));
  EXPECT_EQ(inventory().getGold(), gold + first.gold + second.gold);
  EXPECT_EQ(daily().getSpecialPoints(), 2);
  EXPECT_NEAR(timeLeft(Reward::Gold), 3500, 10);
  EXPECT_THAT([&] { claimWithAd(Reward::Gold); }, fails("Reward Gold can not be claimed with ad"));

  sleep(3500);
  EXPECT_TRUE(claim(Reward::Gold).status);
  sleep(240);
  EXPECT_FALSE(daily().canClaim(Reward::Gold));
  EXPECT_THAT(claim(Reward::Tokens).tokens, isIn(30, 50));
  EXPECT_EQ(daily().getSpecialPoints(), 6);
  restart();
  EXPECT_FALSE(daily().canClaimWithAd(Reward::Tokens));
  EXPECT_NEAR(timeLeft(Reward::Tokens), 21'600, 10);
}

// The player left while the server was slow, came back and tried again.
TEST_F(DailyTest, AskedTwiceItGivesOnce) {
  int given = 0;
  for (int i = 0; i < 2; ++i) daily().claim(Reward::Gold, [&](const auto& result) { given += result.status; });
  pass(10);
  EXPECT_EQ(given, 1);
  EXPECT_EQ(daily().getSpecialPoints(), 1);
}

TEST_F(DailyTest, TheServerDecides) {
  ASSERT_TRUE(claim(Reward::Tokens).status);
  const int tokens = inventory().getTokens();
  sleep(240);
  daily().getData().set("t_Tokens", 1);  // forged
  const Json before = daily().getData().copy();
  EXPECT_FALSE(claim(Reward::Tokens).status);
  EXPECT_EQ(daily().getData(), before);
  EXPECT_EQ(inventory().getTokens(), tokens);

  {
    HostedServer away;
    away.setMood(HostedServer::Mood::Silent);
    EXPECT_FALSE(claim(Reward::Gold).status);
    EXPECT_TRUE(daily().canClaim(Reward::Gold));
  }
  errors.clear();

  // Claimed while the device's clock was wrong.
  sleep(21'600);
  daily().getData().set("t_Tokens", static_cast<int>(BEGIN + 1e8));
  EXPECT_TRUE(claim(Reward::Tokens).status);
}

TEST_F(DailyTest, AYesThatWasLostIsHeardLater) {
  HostedServer server;
  ASSERT_TRUE(claim(Reward::Tokens).status);
  sleep(21'600);
  server.setMood(HostedServer::Mood::Gone);
  EXPECT_FALSE(claim(Reward::Tokens).status);
  server.setMood(HostedServer::Mood::Well);
  restart();
  setTier(2);
  EXPECT_TRUE(claim(Reward::Tokens).status);
  daily().getData().set("t_Tokens", 1);  // forged
  EXPECT_FALSE(claim(Reward::Tokens).status) << "once";
}

TEST_F(DailyTest, TheAmountsFollowTheTier) {
  const struct {
    int tier;
    Range gold, goldForAd, tokens, tokensForAd;
    std::map<Rarity, Range> cards, cardsForAd;
  } cases[] = {
      {1, {11, 19}, {22, 38}, {22, 38}, {45, 75}, {{Rarity::Common, {2, 2}}}, {{Rarity::Common, {2, 4}}}},
      {2,
       {22, 38},
       {45, 75},
       {30, 50},
       {60, 100},
       {{Rarity::Common, {4, 8}}, {Rarity::Rare, {2, 2}}},
       {{Rarity::Common, {7, 11}}, {Rarity::Rare, {2, 4}}}},
      {3,
       {45, 75},
       {90, 150},
       {38, 62},
       {75, 125},
       {{Rarity::Common, {9, 15}}, {Rarity::Rare, {3, 5}}},
       {{Rarity::Common, {14, 22}}, {Rarity::Rare, {4, 8}}}},
      {4,
       {90, 150},
       {180, 300},
       {45, 75},
       {90, 150},
       {{Rarity::Common, {18, 30}}, {Rarity::Rare, {6, 10}}, {Rarity::Epic, {1, 1}}},
       {{Rarity::Common, {27, 45}}, {Rarity::Rare, {9, 15}}, {Rarity::Epic, {2, 2}}}},
  };
  ownAll(Rarity::Rare);
  ownAll(Rarity::Epic);
  ownAll(Rarity::Legendary);
  for (const auto& each : cases) {
    SCOPED_TRACE(each.tier);
    setTier(each.tier);
    const auto gold = [&](bool ad) {
      return Range(daily().getInventoryGold(ad, false), daily().getInventoryGold(ad, true));
    };
    const auto tokens = [&](bool ad) {
      return Range(daily().getInventoryTokens(ad, false), daily().getInventoryTokens(ad, true));
    };
    const auto cards = [&](bool ad) {
      std::map<Rarity, Range> drawn;
      for (int i = 0; i < 1500; ++i) {
        daily().setCard(ad);
        const auto offer = daily().getCardsReward();
        const int count = offer.at(0).getCount();
        Range& range = drawn.try_emplace(offer[0].card().getRarity(), count, count).first->second;
        range = {std::min(range.first, count), std::max(range.second, count)};
      }
      return drawn;
    };
    EXPECT_EQ(gold(false), each.gold);
    EXPECT_EQ(gold(true), each.goldForAd);
    EXPECT_EQ(tokens(false), each.tokens);
    EXPECT_EQ(tokens(true), each.tokensForAd);
    EXPECT_EQ(cards(false), each.cards);
    EXPECT_EQ(cards(true), each.cardsForAd);
  }
}

TEST_F(DailyTest, TheCardIsTheOneThatWasShown) {
  EXPECT_FALSE(daily().canClaim(Reward::Card)) << "none was drawn yet";
  EXPECT_TRUE(daily().hasClaimableReward());
  const std::string id = daily().getCardsReward().at(0).card().getId();
  restart();
  setTier(2);
  const ICardMeta shown = daily().getCardsReward().at(0);
  ASSERT_EQ(shown.card().getId(), id);
  const int owned = shown.card().getTotalCount();
  const auto claimed = claim(Reward::Card);
  ASSERT_EQ(claimed.cardsMeta.size(), 1u);
  EXPECT_EQ(claimed.cardsMeta[0].getCount(), shown.getCount());
  EXPECT_EQ(card(id).getTotalCount(), owned + shown.getCount());
  EXPECT_EQ(daily().getSpecialPoints(), 2);

  const ICardMeta forVideo = daily().getCardsReward().at(0);
  EXPECT_THAT(forVideo.getCount(), isIn(7, 11));
  EXPECT_EQ(claimWithAd(Reward::Card).cardsMeta.at(0).getCount(), forVideo.getCount());
  EXPECT_THAT(daily().getCardsReward().at(0).getCount(), isIn(4, 8));
}

TEST_F(DailyTest, PointsOpenTheSpecialChest) {
  ownAll(Rarity::Rare);
  ownAll(Rarity::Epic);
  EXPECT_EQ(daily().getRequiredSpecialPoints(), 12);
  daily().setSpecialPoints(11);
  EXPECT_THAT([&] { claim(Reward::Special); }, fails("Can not claim reward: Special"));
  daily().setSpecialPoints(17);
  takeEvents();
  const auto claimed = claim(Reward::Special);
  EXPECT_EQ(claimed.chestOpenResult->chestRarity, Rarity::Rare);
  EXPECT_THAT(events(), Contains("17: 0 0 2 Special"));
  EXPECT_EQ(daily().getSpecialPoints(), 5);
  EXPECT_EQ(daily().getRequiredSpecialPoints(), 18) << "the next one is Epic";
  restart();
  EXPECT_EQ(daily().getSpecialPoints(), 5);

  // While the first chest of the game is shown there is no other one.
  daily().setSpecialPoints(18);
  EXPECT_TRUE(daily().canClaim(Reward::Special));
  setTier(1);
  play("Act1", 0);
  SlotsMasterInternal& slots = core().getSlotsMasterInternal();
  slots.moveChestOnSlot(ChestSlot::Slot1, *slots.getChestAtSlot(ChestSlot::Temp));
  EXPECT_FALSE(daily().canClaim(Reward::Special));
  EXPECT_EQ(daily().getRequiredSpecialPoints(), 18);
}

class DailyNotificationsTest : public DailyTest {
 protected:
  Phone phone;
};

TEST_F(DailyNotificationsTest, OneForTheLastRewardToGetReady) {
  using NativeComm::components::Misc;
  const auto schedule = [&] {
    phone.sent.clear();
    EXPECT_FALSE(daily().scheduleNotifications());
    std::vector<std::string> result;
    for (const Phone::Message& each : phone.sent) {
      if (each.component != 4 || each.command != Misc::MISC_SCHEDULE_NOTIFICATION) continue;
      result.push_back(base::writeJson(each.data) + " " + std::to_string(each.arg1) + "/" + std::to_string(each.arg2));
    }
    return result;
  };
  EXPECT_THAT(schedule(), ElementsAre());
  const int now = Tallyforge::getTimeSinceEpoch();
  daily().getData().set("t_Gold", now - 600);
  daily().getData().set("t_Tokens", now - 3600);
  EXPECT_THAT(
      schedule(),
      ElementsAre(R"({"t":"Duskmarrow","d":"Daily reward is ready!","p":"daily","i":"1","b":1,"s":1} 18000/86400)"));
}

}  // namespace
}  // namespace kvlib
