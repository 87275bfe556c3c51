/*
 * Checks the two progress tracks, XP and medals, against a whole game core. The tests raise
 * progress through the inventory, which opens nothing by itself, and then call setProgressSeen,
 * which opens the rewards reached and returns them in order. The helpers turn those results, and
 * the distance to the next reward, into plain values to compare. The fixture finishes the tutorial
 * and drops its events first, so a test sees just what it caused itself.
 */
#include <set>

#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/Troopers.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {
namespace {

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;
using Type = TimelineGoodie::GoodieType;

class TimelineTest : public CoreFixture {
 protected:
  void SetUp() override {
    CoreFixture::SetUp();
    core().completeTutorial(0);
    takeEvents();
  }
  Timeline& xp() { return core().getXPTimeline(); }
  Timeline& medals() { return core().getMedalsTimeline(); }
  void gain(int xp) { core().getInventoryInternal().addXP(xp, false); }
  void winMedals(int medals) { core().getInventoryInternal().addMedals(medals, false); }

  // Gives texts such as "50 CardUnlock", so one ElementsAre checks progress, type and order
  // together.
  static std::vector<std::string> namesOf(const std::vector<TimelineGoodieOpenResult>& opened) {
    std::vector<std::string> names;
    for (const auto& each : opened) {
      names.push_back(std::to_string(each.getGoodieTimelineProgress()) + " " +
                      TimelineGoodie::nameOf(each.getGoodieType()));
    }
    return names;
  }
  // How far it is to the next reward, and at which progress that stands; 0: there is none.
  static std::pair<int, int> next(Timeline& timeline) {
    std::vector<TimelineGoodie*> goodies;
    const int percent = timeline.getProgressToNextGoodiePercent(goodies);
    // The goodies of a group share one progress, so the front one speaks for the others.
    return {percent, goodies.empty() ? 0 : goodies.front()->getTimelineProgress()};
  }
};

static size_t countOf(Timeline& timeline) {
  size_t count = 0;
  for (const auto& group : timeline.getAllGoodies()) count += group.size();
  return count;
}

TEST_F(TimelineTest, TheTracksRiseAndGiveEverythingOnce) {
  // Shared by both tracks on purpose: a reward found on XP and again on medals fails the insert
  // below.
  std::set<std::string> given;
  for (Timeline* timeline : {&xp(), &medals()}) {
    // Starting at -1 lets the first group stand at progress 0. Gold and rank start afresh for each
    // track.
    int last = -1, gold = 0, rank = 0;
    for (const auto& group : timeline->getAllGoodies()) {
      for (const auto& goodie : group) {
        EXPECT_EQ(goodie->getTimelineProgress(), group.front()->getTimelineProgress());
        std::string what;
        switch (goodie->getType()) {
          case Type::CardUnlock:
            what = goodie->getUnlockCard()->getId();
            EXPECT_EQ(goodie->getUnlockCard()->getUnlockGoodie(), goodie.get());
            break;
          case Type::CardUpgrade:
            // The level is part of the key, so several upgrades of one card count as different
            // rewards.
            what = goodie->getUpgradeCard()->getId() + std::to_string(goodie->getCardUpgradeLevel());
            break;
          case Type::Trooper:
            what = goodie->getTrooper();
            EXPECT_EQ(core().getTroopers().getUnlockGoodie(what), goodie.get());
            break;
          case Type::Chest:
            what = nameOf(goodie->getChestSlot());
            break;
          case Type::Gold:
            // std::exchange returns the previous amount and stores the new one, so gold has to
            // grow strictly along the track. Gold and ranks skip the insert below, as they aren't
            // unique things.
            EXPECT_GT(goodie->getGold(), std::exchange(gold, goodie->getGold()));
            continue;
          case Type::Rank:
            EXPECT_EQ(goodie->getRank(), ++rank);
            continue;
        }
        EXPECT_TRUE(given.insert(what).second) << what;
      }
      EXPECT_GT(group.front()->getTimelineProgress(), std::exchange(last, group.front()->getTimelineProgress()));
    }
    EXPECT_EQ(rank, 6);
  }
  // With duplicates ruled out above, an equal size means that nothing expected is left off the
  // tracks.
  size_t all = 6 + 24;  // heroes, chests
  for (const auto& each : core().getInventory().getAllCards()) {
    if (each->isIncludedInBuild()) all += each->canEquip() ? 1 : 3;  // boosters and vehicles rise in three steps
  }
  EXPECT_EQ(given.size(), all);
  EXPECT_EQ(xp().findEarliestCardUnlockByRarity(Rarity::Rare)->getUnlockCard()->getId(), "w_m16");
  EXPECT_FALSE(xp().findEarliestCardUnlockByRarity(Rarity::Legendary));
}

TEST_F(TimelineTest, ANewPlayerGetsHisFirstWeapons) {
  EXPECT_TRUE(xp().initialSetup());
  EXPECT_EQ(card("w_pi").getLevel(), 1);
  EXPECT_EQ(card("g_gre").getLevel(), 1);
  // A second setup has nothing left to give and says so. The medals track answers false even to
  // its first one.
  EXPECT_FALSE(xp().initialSetup());
  EXPECT_FALSE(medals().initialSetup());
}

TEST_F(TimelineTest, OpensInOrderWhatThePlayerHasReached) {
  xp().initialSetup();
  pass(10);  // the game server gets to know the player
  EXPECT_EQ(next(xp()), std::pair(0, 50));
  EXPECT_THAT(xp().setProgressSeen(), IsEmpty());
  gain(300);
  EXPECT_TRUE(xp().hasUnopenedGoodies());
  const int gold = core().getInventory().getGold();
  takeEvents();

  int saves = 0;
  core().getTransactionsLog().setOnDataLoadCommitCB(nullptr, [&](const Json& save) {
    ++saves;
    // The save must already hold the new progress when it is committed, or a game that ends here
    // would open the same rewards again.
    EXPECT_EQ(save.get("tml_XP").get("p"), Json(300)) << "the game may end right after it";
  });
  auto opened = xp().setProgressSeen();
  EXPECT_EQ(saves, 1);
  // The callback refers to the local counter, so it is taken off before a later commit can reach
  // it.
  core().getTransactionsLog().setOnDataLoadCommitCB(nullptr, nullptr);
  EXPECT_THAT(namesOf(opened), ElementsAre("50 CardUnlock", "100 Chest", "250 CardUnlock", "250 Rank", "300 Gold"));
  EXPECT_THAT(events(), Contains("36: 1 100 Chest"));
  EXPECT_EQ(&opened[0].getUnlockedCard(), &card("w_m16"));
  const auto chest = opened[1].getChestOpenResult();
  EXPECT_TRUE(chest->isXPChest);
  // Asking twice returns the same result and doesn't open a second chest.
  EXPECT_EQ(chest, opened[1].getChestOpenResult());
  EXPECT_EQ(opened[4].getGold(), 10);
  // Both sources of gold are booked exactly once: 10 from the reward at 300 and the chest's own
  // share.
  EXPECT_EQ(core().getInventory().getGold(), gold + 10 + chest->gold);
  EXPECT_THAT([&] { opened[0].getGold(); }, fails("Goodie is not of Gold type: CardUnlock"));
  EXPECT_EQ(core().getOfferManager().getWeaponUpCard(), &card("w_m16"));
  // Group 2 is the chest at 100, after the groups at 0 and 50. It was opened above, so generating
  // its result again must throw.
  EXPECT_THAT([&] { xp().generateOpenGoodieResult(*xp().getAllGoodies()[2][0]); },
              fails("WTF? Goodie already consumed, timeline: XP, goodieProgress: 100, currentProgress: 300"));

  EXPECT_EQ(xp().getTimelineRank(), 1);
  pass(5);
  EXPECT_EQ(xp().getServerRank(), 1);
  gain(50);
  // 350 lies halfway between the rewards at 300 and 400.
  EXPECT_EQ(next(xp()), std::pair(50, 400));
  // No reward is opened, yet the call still marks 350 as seen, which the check after the restart
  // relies on.
  EXPECT_THAT(xp().setProgressSeen(), IsEmpty());

  restart();
  EXPECT_EQ(xp().getProgress(), 350);
  EXPECT_FALSE(xp().hasUnseenProgress());
  EXPECT_TRUE(card("w_sg").isAvailable());
}

TEST_F(TimelineTest, WhatThePlayerHasFromElsewhereIsPassedOver) {
  EXPECT_EQ(next(medals()), std::pair(0, 1));
  core().getTroopers().unlock({"rivu"});
  winMedals(50);
  // The reward at 1 medal is missing from the list because its trooper was unlocked above.
  EXPECT_THAT(namesOf(medals().setProgressSeen()), ElementsAre("50 CardUpgrade"));
  EXPECT_EQ(card("b_sp").getLevel(), 2);

  xp().initialSetup();
  gain(100);
  xp().setProgressSeen();
  // Getting this card early takes the whole group at 250 out of the queue, its rank included.
  card("w_sg").upgradeToNextLevel();
  gain(160);
  // The share counts from 100, the last group opened: (260 - 100) / (300 - 100) is 80 percent.
  // Counted from 250 it would be 20.
  EXPECT_EQ(next(xp()), std::pair(80, 300));
  EXPECT_THAT(xp().setProgressSeen(), IsEmpty());
  EXPECT_EQ(xp().getProgress(), 260);
  gain(740);
  EXPECT_THAT(namesOf(xp().setProgressSeen()),
              ElementsAre("300 Gold", "400 CardUnlock", "550 Chest", "750 CardUnlock", "1000 Gold", "1000 Rank"));
  // The rank follows from the progress: the one at 250 counts although it was never opened.
  EXPECT_EQ(xp().getTimelineRank(), 2);
}

TEST_F(TimelineTest, TheWholeWayOpensEverythingAndThenNothing) {
  xp().initialSetup();
  gain(500'001);
  winMedals(9'000);
  const size_t first = 2;  // the pistol and the grenade, which he has already
  EXPECT_EQ(xp().setProgressSeen().size(), countOf(xp()) - first);
  EXPECT_EQ(medals().setProgressSeen().size(), countOf(medals()));
  for (const auto& each : core().getInventory().getAllCards()) {
    if (each->isIncludedInBuild()) EXPECT_TRUE(each->isAvailable()) << each->getId();
  }
  EXPECT_EQ(card("v_me").getLevel(), 4);
  // Past the last reward the list of goodies stays empty, which next() reports as 0, and the
  // percentage rests at 100.
  EXPECT_EQ(next(xp()), std::pair(100, 0));
  gain(1000);
  EXPECT_FALSE(xp().hasUnopenedGoodies());
  EXPECT_THAT(xp().setProgressSeen(), IsEmpty());
  // Progress goes on counting after the last reward.
  EXPECT_EQ(xp().getProgress(), 501'001);
}

TEST_F(TimelineTest, ChestsWaitWhileTheFirstChestOfTheGameIsShown) {
  xp().initialSetup();
  play("Act1", 0);
  SlotsMasterInternal& slots = core().getSlotsMasterInternal();
  slots.moveChestOnSlot(ChestSlot::Slot1, *slots.getChestAtSlot(ChestSlot::Temp));
  ASSERT_FALSE(slots.getChestAtSlot(ChestSlot::XPSlot1));
  gain(300);
  // Opening stops at the chest at 100, and the rewards behind it wait as well, so the order is
  // kept.
  EXPECT_THAT(namesOf(xp().setProgressSeen()), ElementsAre("50 CardUnlock"));
  EXPECT_THAT(xp().setProgressSeen(), IsEmpty());
  const auto first = slots.getChestAtSlot(ChestSlot::Slot1);
  first->startTimer([](bool) {});
  pass(4);
  first->openChest([](bool, const auto&) {});
  // Once the first chest is opened, the queue goes on exactly where it stopped.
  EXPECT_THAT(namesOf(xp().setProgressSeen()), ElementsAre("100 Chest", "250 CardUnlock", "250 Rank", "300 Gold"));
}

TEST_F(TimelineTest, AnotherPlayersSaveBeginsWhereHeIs) {
  gain(100'000);
  xp().setProgressSeen();
  // Data and cards are emptied beneath the living timeline, so anything it still remembered of the
  // 100'000 would show in the list below.
  xp().getData().clear();
  core().getInventoryInternal().getCardsStorage().clear();
  xp().initialSetup();
  gain(60);
  EXPECT_THAT(namesOf(xp().setProgressSeen()), ElementsAre("50 CardUnlock"));

  xp().getData().set("r", 2);
  // The larger number wins for each key: p keeps 60 over 20 and r rises from 2 to 3. The key x,
  // which is absent here, is taken over.
  xp().merge(base::parseJson(R"({"p":20,"r":3,"x":1})"));
  EXPECT_EQ(base::writeJson(xp().getData()), R"({"p":60,"r":3,"x":1})");
}

}  // namespace
}  // namespace kvlib
