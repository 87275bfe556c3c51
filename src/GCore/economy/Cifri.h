#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// The least number of cards of one rarity that a chest will give.
class ChestDistribution {
 public:
  ChestDistribution(Rarity rarity, int minDist) : rarity(rarity), minDist_(minDist) {}
  int getAtLeastCount() const { return atLeastCount_; }
  void setAtLeastCount(int count) { atLeastCount_ = count; }
  int getMinDist() const { return minDist_; }
  Rarity rarity;

 private:
  int atLeastCount_ = 0;
  int minDist_;
};

// The economy's numbers: tables only, nothing is read or tuned at run time.
class Cifri {
 public:
  static int cardGetTotalCountForLevel(int level);
  static int cardGetXPForLevel(int level, ICard& card);
  static int cardGetGoldForLevel(int level, ICard& card);
  static int rankToXP(int rank);
  static int timelineGetGoldForLevel(int level);
  static int levelGetXPForLevel(LevelBinder& level, bool isFirstRun, bool completed, bool isBoss);
  static int levelGetXPForChallenge(LevelBinder& level, bool completed);
  static int levelGetXPForArena(LevelBinder& level, bool completed);
  static int chestsLevelToTier(LevelBinder& level);
  static float chestsGetHoursToUnlock(bool isFirstChestFromLevel, Chest& chest);
  static int chestsGetCrystalsToUnlock(bool isFirstChestFromLevel, Chest& chest);
  static int chestsGetPriceInCrystalsForChest(Rarity rarity, int tier);
  static int chestsGetPriceInCrystalsForDoubleContents(Rarity rarity, int tier);
  static int chestsGetGoldForRarityTier(Rarity rarity, int tier);
  static int chestsGetTokensForRarityTier(Rarity rarity, int tier);
  static int chestsGetCardsCountForRarityTier(Rarity rarity, int tier);
  static int chestsGetXPChestCardsCount(int level);
  static int chestsGetEventChestCardsCount(int level);
  static int chestsGetEventChestTokens(int level);
  static int chestsGetCardsCountForStarChest(int tier);
  static int chestsGetStarChestGold(int tier);
  static int chestsGetStarChestCrystals(int tier);
  static Rarity chestsGetStarChestTierToRarity(int tier);
};

}  // namespace kvlib
