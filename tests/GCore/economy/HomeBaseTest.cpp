#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/Troopers.h"
#include "base/Clock.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {
namespace {

using testing::ElementsAre;

class HomeBaseTest : public CoreFixture {
 protected:
  HomeBase& base() { return core().getHomeBase(); }
  Troopers& troopers() { return core().getTroopers(); }
  int crystals() { return core().getInventory().getCrystals(); }
  void own(int crystals) {
    core().getInventoryInternal().addCrystals(crystals - this->crystals(), false, false, true);
    takeEvents();
  }
};

TEST_F(HomeBaseTest, RisesLevelByLevel) {
  own(2100);
  const auto bundle = base().offerPurchase(), first = base().purchaseUpgrade(), again = base().purchaseUpgrade();
  EXPECT_TRUE(first->hasSuccess());
  EXPECT_FALSE(again->hasSuccess()) << "the level is there already";
  EXPECT_THAT(events(), ElementsAre("29: 2 0", "12: 2100 1800 hb_2"));
  EXPECT_TRUE(base().purchaseUpgrade()->hasSuccess());
  const auto last = base().purchaseUpgrade();
  EXPECT_EQ(last->getPrice(), 1200);
  EXPECT_TRUE(last->hasSuccess());
  EXPECT_EQ(crystals(), 0);
  EXPECT_TRUE(base().isMaxLevel());
  EXPECT_FALSE(bundle->hasSuccess());
  EXPECT_THAT([&] { base().purchaseUpgrade(); },
              fails("HomeBase is already at maxLevel. Can not be upgraded any further."));
  EXPECT_THAT([&] { base().getPriceInCrystalsForLevel(1); }, fails("Unknown level: 1"));
}

TEST_F(HomeBaseTest, EveryFifthMissionOffersAllTheLevelsAtOnce) {
  own(1000);
  EXPECT_EQ(base().offertGetPriceInCrystals(), 839);
  for (int plays = 1; plays <= 5; ++plays) {
    base().incrPlays();
    EXPECT_EQ(base().offerAvailable(), plays == 5);
    if (plays == 4) {
      EXPECT_THAT([&] { base().offerPurchase(); }, fails("Offer is not available, Level: 1, plays: 4"));
    }
  }
  ASSERT_TRUE(base().purchaseUpgrade()->hasSuccess());
  takeEvents();
  own(719);
  EXPECT_TRUE(base().offerPurchase()->hasSuccess());
  EXPECT_THAT(events(), ElementsAre("12: 719 0 homebase_2"));
  restart();
  EXPECT_TRUE(base().isMaxLevel());
  EXPECT_FALSE(base().offerAvailable());
  EXPECT_EQ(base().getPlays(), 5);
}

TEST_F(HomeBaseTest, OnlyUnlockedHeroesGoOut) {
  EXPECT_EQ(troopers().getCurrentTrooper(), "brann");
  EXPECT_FALSE(troopers().isLocked("brann"));
  EXPECT_THAT([&] { troopers().setCurrentTrooper("rivu"); }, fails("Trooper rivu is locked!"));
  EXPECT_THAT([&] { troopers().isLocked("bob"); }, fails("Unknown trooper: bob"));
  takeEvents();
  troopers().unlock({"rivu"});
  troopers().setCurrentTrooper("rivu");
  EXPECT_THAT(events(), ElementsAre("30: 0 0 rivu brann"));
  restart();
  EXPECT_EQ(troopers().getCurrentTrooper(), "rivu");

  own(1000);
  TroopersOffer offer(core(), troopers(), {"biff", "ram"}, 50, "duo");
  const auto purchase = offer.purchase();
  EXPECT_EQ(purchase->getPrice(), 999);
  EXPECT_TRUE(purchase->hasSuccess());
  EXPECT_THAT(events(), ElementsAre("12: 1000 1 duo"));
  EXPECT_FALSE(troopers().isLocked("ram"));
  own(1000);
  EXPECT_FALSE(offer.purchase()->hasSuccess()) << "nothing is left to sell";
  EXPECT_EQ(crystals(), 1000);
}

TEST_F(HomeBaseTest, WhatADamagedSaveNamesIsReplaced) {
  for (const auto& [level, shown] : {std::pair(0, 1), {99, 4}}) {
    base().getData().set("l", level);
    EXPECT_EQ(base().getLevel(), shown);
  }
  troopers().getData().set("c", "bob");
  EXPECT_EQ(troopers().getCurrentTrooper(), "brann");
}

TEST_F(HomeBaseTest, OfTwoDevicesTheFurtherOneCounts) {
  base().getData().set("l", 2);
  for (int i = 0; i < 7; ++i) base().incrPlays();
  base().merge(::base::parseJson(R"({"l":3,"p":4,"x":1})"));
  EXPECT_EQ(::base::writeJson(base().getData()), R"({"l":3,"p":7,"x":1})");

  troopers().unlock({"rivu"});
  troopers().setCurrentTrooper("rivu");
  const int now = static_cast<int>(troopers().getData().get("t+c-t").asInt64());
  const auto other = [&](int later, const char* chosen) {
    return Json::object({{"c", chosen}, {"t+c-t", now + later}, {"l_rivu", true}, {"l_ram", false}, {"l_biff", true}});
  };
  troopers().merge(other(-5, "ram"));
  EXPECT_EQ(troopers().getCurrentTrooper(), "rivu");
  EXPECT_FALSE(troopers().isLocked("rivu") || troopers().isLocked("ram"));
  EXPECT_TRUE(troopers().isLocked("biff"));
  troopers().merge(other(5, "ram"));
  EXPECT_EQ(troopers().getCurrentTrooper(), "ram");
}

}  // namespace
}  // namespace kvlib
