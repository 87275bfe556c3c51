#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/Cifri.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {
namespace {

using enum Rarity;

class CifriTest : public CoreFixture {};

TEST_F(CifriTest, EachLevelOfACardCostsAndGivesMoreThanTheOneBefore) {
  for (const auto& each : core().getInventory().getAllCards()) {
    SCOPED_TRACE(each->getId());
    for (int level : {0, 1}) {
      EXPECT_EQ(Cifri::cardGetGoldForLevel(level, *each), 0);
      EXPECT_EQ(Cifri::cardGetXPForLevel(level, *each), 0);
    }
    if (each->getRarity() == Heroic) continue;
    for (int level = 2; level <= each->getMaxLevel(); ++level) {
      EXPECT_GT(Cifri::cardGetGoldForLevel(level, *each), Cifri::cardGetGoldForLevel(level - 1, *each));
      EXPECT_GT(Cifri::cardGetXPForLevel(level, *each), Cifri::cardGetXPForLevel(level - 1, *each));
    }
  }
  EXPECT_THAT([&] { Cifri::cardGetXPForLevel(7, card("w_bfg")); },
              fails("Predobrihme s levela, card id: w_bfg, level: 7, max level: 6"));
  EXPECT_THAT([&] { Cifri::cardGetGoldForLevel(2, card("b_ve")); },
              fails("Predobrihme s levela pri golda, card id: b_ve, level: 2, max level: 4"));
  EXPECT_THAT([&] { Cifri::cardGetGoldForLevel(13, card("w_pi")); },
              fails("Predobrihme s levela pri golda, card id: w_pi, level: 13, max level: 12"));
  EXPECT_THAT([] { Cifri::cardGetTotalCountForLevel(13); }, fails("Unknown level: 13"));
}

TEST_F(CifriTest, ChestsCostByTheTimeThatTheyTake) {
  for (Rarity rarity : {Common, Rare, Epic, Legendary, Heroic}) {
    for (int tier : {0, 1, 2, 3, 4, 5}) {
      Chest chest(Json::object({{"r", static_cast<int>(rarity)}, {"t", tier}}));
      const float hours = Cifri::chestsGetHoursToUnlock(false, chest);
      const int crystals = Cifri::chestsGetCrystalsToUnlock(false, chest);
      EXPECT_EQ(hours * 15, crystals);  // 2.5 for each ten minutes
      EXPECT_EQ(crystals > 0, rarity != Heroic);
      if (rarity == Heroic || tier < 1 || tier > 4) continue;
      EXPECT_EQ(Cifri::chestsGetPriceInCrystalsForDoubleContents(rarity, tier),
                2 * Cifri::chestsGetPriceInCrystalsForChest(rarity, tier));
    }
  }
  EXPECT_THAT([] { Cifri::chestsGetPriceInCrystalsForChest(Heroic, 0); }, fails("Unknown rarity: Heroic"));
  EXPECT_THAT([] { Cifri::chestsGetPriceInCrystalsForChest(Epic, 0); }, fails("Unknown tier: 0"));
}

TEST_F(CifriTest, WhatIsOutsideATableIsTheMostOrAnError) {
  EXPECT_EQ(Cifri::chestsGetGoldForRarityTier(Epic, 0), 1200);
  EXPECT_EQ(Cifri::chestsGetGoldForRarityTier(Heroic, 2), 50) << "as a common chest";
  EXPECT_EQ(Cifri::chestsGetTokensForRarityTier(Legendary, 9), 400);
  EXPECT_EQ(Cifri::chestsGetCardsCountForRarityTier(Rare, -1), 40);
  EXPECT_EQ(Cifri::chestsGetStarChestTierToRarity(9), Legendary);
  EXPECT_EQ(Cifri::chestsGetStarChestGold(0), 10240);
  EXPECT_EQ(Cifri::rankToXP(1), 0);
  EXPECT_EQ(Cifri::rankToXP(2), 50);
  EXPECT_EQ(Cifri::rankToXP(20), 500000);
  EXPECT_EQ(Cifri::rankToXP(21), 0);
  EXPECT_THAT([] { Cifri::timelineGetGoldForLevel(0); }, fails("Unknown gold level: 0"));
  EXPECT_THAT([] { Cifri::chestsGetXPChestCardsCount(13); }, fails("Unknown XP chest level: 13"));
  EXPECT_THAT([] { Cifri::chestsGetEventChestCardsCount(0); }, fails("Unknown Event chest level: 0"));
}

}  // namespace
}  // namespace kvlib
