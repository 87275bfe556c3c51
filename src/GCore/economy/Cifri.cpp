#include "GCore/economy/Cifri.h"

#include <stdexcept>

#include "GCore/core/ICard.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/economy/Chest.h"

namespace kvlib {

namespace {

constexpr int NONE = -1;  // no card of that rarity reaches the level

// By card level, for Common, Rare, Epic and Legendary cards.
constexpr int CARD_XP[][4] = {
    {0, 0, 0, 0},
    {0, 0, 0, 0},
    {10, 35, 100, 250},
    {20, 60, 150, 750},
    {35, 100, 250, 2000},
    {60, 150, 500, 5000},
    {100, 250, 1500, 10000},
    {150, 500, 4000, NONE},
    {250, 1000, 7500, NONE},
    {500, 3000, NONE, NONE},
    {1000, 6000, NONE, NONE},
    {2000, NONE, NONE, NONE},
    {5000, NONE, NONE, NONE},
};
constexpr int CARD_GOLD[][4] = {
    {0, 0, 0, 0},
    {0, 0, 0, 0},
    {50, 200, 600, 1500},
    {150, 400, 800, 3000},
    {300, 700, 1600, 6000},
    {600, 1200, 3000, 10000},
    {1000, 2000, 5000, 18000},
    {1500, 3000, 9000, NONE},
    {2200, 5000, 15000, NONE},
    {3200, 8000, NONE, NONE},
    {4500, 12000, NONE, NONE},
    {7000, NONE, NONE, NONE},
    {10000, NONE, NONE, NONE},
};

template <size_t N>
constexpr bool isIndexOf(const int (&)[N], int index) {
  return index >= 0 && index < static_cast<int>(N);
}

int ofCard(const int (&table)[13][4], int level, ICard& card, const char* failure) {
  if (level == 0 || level == 1) return 0;
  const int rarity = static_cast<int>(card.getRarity());
  if (level < 0 || level > 12 || card.getRarity() == Rarity::Heroic || table[level][rarity] == NONE) {
    throw std::runtime_error(failure + card.getId() + ", level: " + std::to_string(level) +
                             ", max level: " + std::to_string(card.getMaxLevel()));
  }
  return table[level][rarity];
}

// The value of a level that counts from 1.
template <size_t N>
int ofLevel(const int (&table)[N], int level, const char* failure) {
  if (!isIndexOf(table, level - 1)) throw std::runtime_error(failure + std::to_string(level));
  return table[level - 1];
}

// By tier; whatever isn't one counts as the highest.
template <size_t N>
int ofTier(const int (&table)[N], int tier) {
  return table[isIndexOf(table, tier - 1) ? tier - 1 : N - 1];
}
int timesTier(int value, int tier) { return value * (tier >= 1 && tier <= 4 ? tier : 4); }

// The row of a chest's contents; all that isn't better counts as Common.
int rowOf(Rarity rarity) {
  return rarity == Rarity::Rare || rarity == Rarity::Epic || rarity == Rarity::Legendary ? static_cast<int>(rarity) : 0;
}

int priceOf(const int (&table)[4], Rarity rarity, int tier) {
  if (!isIndexOf(table, static_cast<int>(rarity))) {
    throw std::runtime_error(std::string("Unknown rarity: ") + nameOf(rarity));
  }
  if (tier < 1 || tier > 4) throw std::runtime_error("Unknown tier: " + std::to_string(tier));
  return table[static_cast<int>(rarity)] * tier;
}

}  // namespace

int Cifri::cardGetTotalCountForLevel(int level) {
  constexpr int COUNTS[] = {0, 1, 3, 7, 17, 37, 77, 157, 317, 617, 1117, 1917, 3417};
  if (!isIndexOf(COUNTS, level)) throw std::runtime_error("Unknown level: " + std::to_string(level));
  return COUNTS[level];
}

int Cifri::cardGetXPForLevel(int level, ICard& card) {
  return ofCard(CARD_XP, level, card, "Predobrihme s levela, card id: ");
}

int Cifri::cardGetGoldForLevel(int level, ICard& card) {
  return ofCard(CARD_GOLD, level, card, "Predobrihme s levela pri golda, card id: ");
}

int Cifri::rankToXP(int rank) {
  constexpr int XP[] = {0,     0,      50,     200,    400,    750,    1800,   3900,   8000,   16000, 32000,
                        64000, 100000, 150000, 200000, 250000, 300000, 350000, 400000, 450000, 500000};
  return isIndexOf(XP, rank) ? XP[rank] : 0;
}

int Cifri::timelineGetGoldForLevel(int level) {
  constexpr int GOLD[] = {10, 50, 100, 150, 250, 500, 1000, 1500, 3000, 5000, 10000, 20000};
  return ofLevel(GOLD, level, "Unknown gold level: ");
}

int Cifri::levelGetXPForLevel(LevelBinder& level, bool isFirstRun, bool completed, bool isBoss) {
  constexpr int FIRST[] = {25, 50, 100, 200, 400, 800, 1600, 3200, 3200, 3200};
  constexpr int AGAIN[] = {3, 6, 12, 24, 48, 96, 192, 384, 384, 384};
  constexpr int LOST[] = {1, 2, 4, 8, 16, 32, 64, 128, 128, 128};
  const int world = level.getWorld().getIndex();
  if (!isIndexOf(FIRST, world)) throw std::runtime_error("Unknown area: " + std::to_string(world));
  if (!completed) return LOST[world];
  if (!isFirstRun) return AGAIN[world];
  return FIRST[world] * (isBoss ? 3 : 1);
}

int Cifri::levelGetXPForChallenge(LevelBinder& level, bool completed) {
  return (level.getIndex() + 1) * (completed ? 50 : 1);
}

int Cifri::levelGetXPForArena(LevelBinder& level, bool completed) {
  return (level.getIndex() + 1) * (completed ? 500 : 10);
}

int Cifri::chestsLevelToTier(LevelBinder& level) {
  constexpr int TIERS[] = {1, 1, 1, 2, 2, 2, 3, 3, 3, 4};
  const int world = level.getWorld().getIndex();
  if (!isIndexOf(TIERS, world)) throw std::runtime_error("Unknown world index: " + std::to_string(world));
  return TIERS[world];
}

float Cifri::chestsGetHoursToUnlock(bool, Chest& chest) {
  constexpr int HOURS[] = {2, 3, 5, 8, 0};
  return static_cast<float>(timesTier(HOURS[static_cast<int>(chest.getRarity())], chest.getTier()));
}

int Cifri::chestsGetCrystalsToUnlock(bool, Chest& chest) {
  constexpr int CRYSTALS[] = {30, 45, 75, 120, 0};
  return timesTier(CRYSTALS[static_cast<int>(chest.getRarity())], chest.getTier());
}

int Cifri::chestsGetPriceInCrystalsForChest(Rarity rarity, int tier) {
  constexpr int CRYSTALS[] = {40, 60, 100, 160};
  return priceOf(CRYSTALS, rarity, tier);
}

int Cifri::chestsGetPriceInCrystalsForDoubleContents(Rarity rarity, int tier) {
  constexpr int CRYSTALS[] = {80, 120, 200, 320};
  return priceOf(CRYSTALS, rarity, tier);
}

int Cifri::chestsGetGoldForRarityTier(Rarity rarity, int tier) {
  constexpr int GOLD[][4] = {{10, 50, 150, 300}, {20, 100, 300, 600}, {40, 200, 600, 1200}, {80, 400, 1200, 2400}};
  return ofTier(GOLD[rowOf(rarity)], tier);
}

int Cifri::chestsGetTokensForRarityTier(Rarity rarity, int tier) { return timesTier(25 * (rowOf(rarity) + 1), tier); }

int Cifri::chestsGetCardsCountForRarityTier(Rarity rarity, int tier) {
  constexpr int CARDS[][4] = {{3, 6, 12, 24}, {5, 10, 20, 40}, {9, 18, 36, 72}, {15, 30, 60, 120}};
  return ofTier(CARDS[rowOf(rarity)], tier);
}

int Cifri::chestsGetXPChestCardsCount(int level) {
  constexpr int CARDS[] = {5, 10, 15, 20, 25, 50, 75, 100, 150, 200, 300, 400};
  return ofLevel(CARDS, level, "Unknown XP chest level: ");
}

int Cifri::chestsGetEventChestCardsCount(int level) {
  constexpr int CARDS[] = {10, 20, 30, 40, 50, 75, 100, 150, 200, 300, 400, 500};
  return ofLevel(CARDS, level, "Unknown Event chest level: ");
}

int Cifri::chestsGetEventChestTokens(int level) {
  if (level < 1 || level > 12) throw std::runtime_error("Unknown Event chest level: " + std::to_string(level));
  return 100 * level;
}

int Cifri::chestsGetCardsCountForStarChest(int tier) {
  constexpr int CARDS[] = {10, 20, 40, 80, 160, 320, 640};
  return ofTier(CARDS, tier);
}

int Cifri::chestsGetStarChestGold(int tier) {
  constexpr int GOLD[] = {80, 320, 640, 1280, 2560, 5120, 10240};
  return ofTier(GOLD, tier);
}

int Cifri::chestsGetStarChestCrystals(int tier) {
  constexpr int CRYSTALS[] = {5, 10, 20, 40, 80, 160, 320};
  return ofTier(CRYSTALS, tier);
}

Rarity Cifri::chestsGetStarChestTierToRarity(int tier) {
  switch (tier) {
    case 1:
      return Rarity::Common;
    case 2:
      return Rarity::Rare;
    case 3:
    case 4:
      return Rarity::Epic;
    default:
      return Rarity::Legendary;
  }
}

}  // namespace kvlib
