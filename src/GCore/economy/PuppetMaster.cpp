#include "GCore/economy/PuppetMaster.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/Read.h"
#include "GCore/core/WorldBinder.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/StoreManager.h"
#include "base/Rounding.h"

namespace kvlib {

namespace {

// The first levels of the campaign show every early kind of chest, whatever the dice say.
constexpr Rarity FIRST_CHESTS[] = {Rarity::Common, Rarity::Common, Rarity::Rare,  Rarity::Rare,
                                   Rarity::Common, Rarity::Epic,   Rarity::Common};

constexpr float CHEST_SHARE = 0.7f, PLAYER_SHARE = 0.3f;  // of a level's gold

int part(int total, float share) { return base::roundEven(static_cast<float>(total) * share); }

}  // namespace

base::MersenneTwister& PuppetMaster::getRand() { return core_.getRand(); }
int PuppetMaster::draw(int from, int to) { return getRand().range(from, to + 1); }
bool PuppetMaster::canGive(Rarity rarity) { return !inventory_.getCardsPoolForRarityAndAvailability(rarity).empty(); }

// --- chests of levels ---

int PuppetMaster::createChestAtTempSlot(LevelBinder& level, std::shared_ptr<Chest>& chest, bool firstLevelTutorial,
                                        bool completedAllTutorials, bool isFirstChestFromLevel) {
  Chest::Contents contents;
  contents.tier = 1;
  if (completedAllTutorials) {
    contents.tier = core_.getCurrentGameTier();
    contents.rarity = getRarity(contents.tier);
  }
  contents.rarity = getSureRarity(level, isFirstChestFromLevel).value_or(contents.rarity);
  contents.rarity = filterRarityForInventoryAvailability(contents.rarity);

  const int gold = getDeviatedGold(Cifri::chestsGetGoldForRarityTier(contents.rarity, contents.tier));
  contents.gold = part(gold, CHEST_SHARE);
  getMinMaxGold(contents.gold, contents.minGold, contents.maxGold);
  contents.tokens = getMinMaxTokens(Cifri::chestsGetTokensForRarityTier(contents.rarity, contents.tier),
                                    contents.minTokens, contents.maxTokens);
  contents.slotsData = createSlotsData(contents.rarity, completedAllTutorials);
  chest = slots_.createChestAtTempSlot(contents, firstLevelTutorial, isFirstChestFromLevel);
  return part(gold, PLAYER_SHARE);
}

std::optional<Rarity> PuppetMaster::getSureRarity(LevelBinderInterface& level, bool isFirstWin) {
  if (isFirstWin && level.getLevelType() == LevelType::Boss) {  // the end of an act is a feast
    const auto isIts = [&](const auto& world) { return world->getId() == level.getWorldId(); };
    const auto world = std::ranges::find_if(core_.getWorlds(), isIts);
    return world == core_.getWorlds().end() || (*world)->getNextWorld() ? Rarity::Epic : Rarity::Legendary;
  }
  const int index = level.getTotalIndex();
  if (core_.getCampaignDifficulty() != CampaignDifficulty::Normal || core_.isTutorialOldUser()) return std::nullopt;
  if (index < 0 || index >= static_cast<int>(std::size(FIRST_CHESTS))) return std::nullopt;
  return FIRST_CHESTS[index];
}

Rarity PuppetMaster::getRarity(int tier) {
  const auto chances = getDropChances(tier);
  const int drawn = draw(1, 100);
  int sum = 0;
  for (const auto& [chance, rarity] : chances) {
    sum += chance;
    if (sum >= drawn) return rarity;
  }
  return chances.back().second;
}

std::vector<std::pair<int, Rarity>> PuppetMaster::getDropChances(int tier) {
  const auto chances = [](int common, int rare, int epic, int legendary) {
    return std::vector<std::pair<int, Rarity>>{
        {common, Rarity::Common}, {rare, Rarity::Rare}, {epic, Rarity::Epic}, {legendary, Rarity::Legendary}};
  };
  switch (tier) {
    case 1:
      return chances(85, 10, 4, 1);
    case 2:
      return chances(65, 20, 10, 5);
    case 3:
      return chances(50, 25, 15, 10);
    default:
      return chances(35, 30, 20, 15);
  }
}

Rarity PuppetMaster::filterRarityForInventoryAvailability(Rarity rarity) {
  while (rarity != Rarity::Common &&
         !std::ranges::all_of(getSlotsByRarity(rarity), [this](Rarity slot) { return canGive(slot); })) {
    rarity = getPrevRarity(rarity);
  }
  return rarity;
}

Rarity PuppetMaster::getPrevRarity(Rarity rarity) {
  switch (rarity) {
    case Rarity::Legendary:
      return Rarity::Epic;
    case Rarity::Epic:
      return Rarity::Rare;
    default:
      return Rarity::Common;
  }
}

// --- the cards of a chest, by rarity ---

std::vector<Rarity> PuppetMaster::getSlotsByRarity(Rarity rarity) {
  constexpr Rarity C = Rarity::Common, R = Rarity::Rare, E = Rarity::Epic, L = Rarity::Legendary;
  switch (rarity) {
    case R:
      return {C, C, C, R};
    case E:
      return {C, C, R, R, E};
    case L:
      return {C, R, R, E, L};
    default:
      return {C, C, C};
  }
}

int PuppetMaster::getPercentageForRarityUp(Rarity rarity) {
  switch (rarity) {
    case Rarity::Rare:
      return 10;
    case Rarity::Epic:
      return 15;
    case Rarity::Legendary:
      return 20;
    default:
      return 5;
  }
}

Json PuppetMaster::createSlotsData(Rarity rarity, bool completedAllTutorials) {
  Json result = Json::list();
  std::vector<Rarity> seen;
  for (Rarity slot : getSlotsByRarity(rarity)) {
    if (std::ranges::find(seen, slot) == seen.end()) {
      seen.push_back(slot);
    } else if (slot != Rarity::Legendary && completedAllTutorials && canGive(ICard::getNextRarity(slot)) &&
               draw(1, 100) <= getPercentageForRarityUp(rarity)) {
      slot = ICard::getNextRarity(slot);
    }
    result.push(static_cast<int>(slot));
  }
  return result;
}

int PuppetMaster::getMinDistributionForRarity(Rarity rarity) {
  switch (rarity) {
    case Rarity::Rare:
      return 20;
    case Rarity::Epic:
      return 8;
    case Rarity::Legendary:
      return 1;
    default:
      return 63;
  }
}

std::vector<ChestDistribution> PuppetMaster::getChestDistributions(Chest& c) {
  std::vector<ChestDistribution> result;
  int sum = 0;
  const Json slots = c.getSlotsData();
  for (const auto& slot : slots.entries()) {
    const Rarity rarity = rarityOf(slot.value);
    if (std::ranges::find(result, rarity, &ChestDistribution::rarity) != result.end()) continue;
    result.emplace_back(rarity, getMinDistributionForRarity(rarity));
    sum += result.back().getMinDist();
  }
  const float cards = static_cast<float>(getCardsCountForChest(c));
  for (ChestDistribution& each : result) {
    const float share = static_cast<float>(each.getMinDist()) / static_cast<float>(sum);
    each.setAtLeastCount(std::max(1, static_cast<int>(std::floor(share * cards))));
  }
  return result;
}

int PuppetMaster::getCardsCountForChest(Chest& c) {
  if (c.isXPChest()) return Cifri::chestsGetXPChestCardsCount(c.getChestLevel());
  if (c.isMedalsChest()) return Cifri::chestsGetEventChestCardsCount(c.getChestLevel());
  if (c.isStarChest()) return Cifri::chestsGetCardsCountForStarChest(c.getTier());
  return Cifri::chestsGetCardsCountForRarityTier(c.getRarity(), c.getTier());
}

// --- gold, tokens and crystals ---

int PuppetMaster::getDeviatedGold(int totalGold) {
  const int deviation = part(totalGold, static_cast<float>(draw(1, 14)) / 100.0f);
  return draw(1, 100) <= 50 ? totalGold - deviation : totalGold + deviation;
}

void PuppetMaster::getMinMaxGold(int totalGold, int& minGold, int& maxGold) {
  const int deviation = part(totalGold, 0.15f);
  minGold = totalGold - deviation;
  maxGold = totalGold + deviation;
}

int PuppetMaster::getMinMaxTokens(int totalTokens, int& minTokens, int& maxTokens) {
  minTokens = maxTokens = totalTokens;
  if (totalTokens == 0) return 0;
  minTokens -= part(totalTokens, 0.2f);
  return draw(minTokens, maxTokens);
}

int PuppetMaster::getCrystalsForRarityTier(Rarity rarity, int tier) {
  const int steps = tier >= 1 && tier <= 3 ? tier - 1 : 3;  // each tier doubles them, and each rarity
  return 1 << (steps + (rarity == Rarity::Heroic ? 0 : static_cast<int>(rarity)));
}

int PuppetMaster::getCrystalsForChest(Chest& c) {
  if (!c.isStarChest()) return getCrystalsForRarityTier(c.getRarity(), c.getTier());
  constexpr int BY_TIER[] = {50, 100, 200, 300, 400, 500, 600};
  const int tier = c.getTier();
  return BY_TIER[tier >= 1 && tier <= 7 ? tier - 1 : 6];
}

// --- the other chests ---

Chest::Contents PuppetMaster::createContents(Rarity rarity, int tier, int tokens, int gold, int crystals) {
  Chest::Contents result;
  result.rarity = rarity;
  result.tier = tier;
  result.crystals = crystals;
  result.slotsData = createSlotsData(rarity, true);
  result.tokens = getMinMaxTokens(tokens, result.minTokens, result.maxTokens);
  if (gold > 0) {
    getMinMaxGold(gold, result.minGold, result.maxGold);
    result.gold = getDeviatedGold(gold);
  }
  return result;
}

Chest::Contents PuppetMaster::createStoreChestData(Rarity rarity, int tier) {
  const float crystals = static_cast<float>(getCrystalsForRarityTier(rarity, tier));  // these come as gold
  return createContents(rarity, tier, Cifri::chestsGetTokensForRarityTier(rarity, tier),
                        Cifri::chestsGetGoldForRarityTier(rarity, tier) +
                            core_.getStoreManager().getGoldFromCrystalsViaExchangeRate(crystals),
                        0);
}

Chest::Contents PuppetMaster::createOfferStartChestData(Rarity rarity, int tier) {
  return createContents(rarity, tier, Cifri::chestsGetTokensForRarityTier(rarity, tier),
                        Cifri::chestsGetGoldForRarityTier(rarity, tier), 0);
}

Chest::Contents PuppetMaster::createMapChestData(Rarity rarity, int tier) {
  return createContents(rarity, tier, Cifri::chestsGetTokensForRarityTier(rarity, tier),
                        Cifri::chestsGetGoldForRarityTier(rarity, tier), getCrystalsForRarityTier(rarity, tier));
}

// Each one is better than the last, as long as the player owns cards of its rarity; then it starts over.
Chest::Contents PuppetMaster::createDailyChestData(std::optional<Rarity> previousRarity) {
  Rarity rarity = inventory_.isRarityAvailable(Rarity::Rare) ? Rarity::Rare : Rarity::Common;
  if (previousRarity && *previousRarity < Rarity::Legendary) {
    const Rarity next = ICard::getNextRarity(*previousRarity);
    if (inventory_.isRarityAvailable(next)) rarity = next;
  }
  return createMapChestData(rarity, core_.getCurrentGameTier());
}

Chest::Contents PuppetMaster::createXPChestData(int level) {
  const Rarity rarity = level <= 3 ? Rarity::Common : level <= 7 ? Rarity::Rare : Rarity::Epic;
  return createContents(rarity, 0, 0, 0, 0);
}

Chest::Contents PuppetMaster::createEventChestData(int level) {
  const Rarity rarity = level <= 3 ? Rarity::Rare : level <= 7 ? Rarity::Epic : Rarity::Legendary;
  return createContents(rarity, 0, Cifri::chestsGetEventChestTokens(level), 0, 0);
}

Chest::Contents PuppetMaster::createStarChestData(int tier) {
  return createContents(Cifri::chestsGetStarChestTierToRarity(tier), tier, 0, Cifri::chestsGetStarChestGold(tier),
                        Cifri::chestsGetStarChestCrystals(tier));
}

}  // namespace kvlib
