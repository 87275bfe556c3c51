#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/PuppetMaster.h"
#include "base/Rounding.h"

namespace kvlib {

namespace {

// One rarity of an opened chest, while its weight is shared out among its cards.
struct DistributionData {
  explicit DistributionData(float dist) : dist(dist) {}
  float dist;
  int count = 1;
  int checkedCount = 0;
  float currentDist = 0;
};

std::pair<int, int> getWeightRange(Rarity rarity) {
  switch (rarity) {
    case Rarity::Legendary:
      return {1, 2};
    case Rarity::Epic:
      return {8, 10};
    case Rarity::Rare:
      return {20, 25};
    default:
      return {63, 71};
  }
}

}  // namespace

// --- opening ---

void PuppetMaster::getOpenChestResult(std::shared_ptr<Chest> chest, Action<> commitCb,
                                      Action<std::shared_ptr<ChestOpenResult>> cb) {
  const bool isFromLevel = chest->getSlot() >= ChestSlot::Temp && chest->getSlot() <= ChestSlot::Slot4;
  if (isFromLevel && !chest->isTutorialChest()) {
    handleCardDoubler(std::move(chest), std::move(commitCb), std::move(cb));
  } else {
    cb(getOpenChestResult2(*chest));
  }
}

std::shared_ptr<ChestOpenResult> PuppetMaster::getOpenChestResult2(Chest& chest) {
  auto result = std::make_shared<ChestOpenResult>();
  result->chestTier = chest.getTier();
  result->chestRarity = chest.getRarity();
  result->gold = chest.getGold();
  result->crystals = chest.getCrystals();
  result->tokens = chest.getTokens();
  result->cardsMeta = getCardsMetaByRarity(chest, result->chestRarity, result->chestTier);
  result->isStarChest = chest.isStarChest();
  result->isRankUpChest = chest.isRankUpChest();
  result->isXPChest = chest.isXPChest();
  result->isEventChest = chest.isMedalsChest();
  return result;
}

// --- everything twice, for a video or crystals ---

void PuppetMaster::handleCardDoubler(std::shared_ptr<Chest> chest, Action<> commitCb,
                                     Action<std::shared_ptr<ChestOpenResult>> cb) {
  const Rarity rarity = chest->getRarity();
  const int tier = chest->getTier();
  const bool isSmallest = rarity == Rarity::Common && tier == 1;
  std::vector<const char*> options = {OPT_CRYSTALS_X2, OPT_CRYSTALS_X12, OPT_CRYSTALS_X15, OPT_CRYSTALS_X08};
  if (isSmallest) options = {OPT_AD, OPT_CRYSTALS_X12, OPT_CRYSTALS_X15, OPT_CRYSTALS_X2, OPT_CRYSTALS_X08};
  std::vector<GTAlt> alternatives;
  for (const char* option : options) alternatives.push_back(getAlt(option, rarity, tier));

  const std::string id = chest->getId();
  const auto onAnswer = [=, this](GTAnswer& answer) {
    // Meanwhile it may have been opened on another device, and another chest may stand in its place.
    if (!chest->isValid() || chest->getId() != id) return cb(nullptr);
    const std::string value = answer.getValue();
    const int price = value == OPT_AD ? 0 : getPriceForChestAndOpt(rarity, tier, value);
    answer.use();
    const auto result = getOpenChestResult2(*chest);
    result->chestId = id;
    result->doublePriceCrystls = price;
    result->doubleAnswer = value;
    result->doubleGTGroup = answer.getTreatment();
    result->doubleReward = isSmallest ? "double_chest_r" : "double_chest_r2";
    result->cardDoubler = [this, commitCb](ChestOpenResult& opened) {
      doubleContents(opened);
      commitCb();
    };
    cb(result);
  };
  core_.getGT().ask(isSmallest ? "double_chest_cont" : "double_chest_cont_2", alternatives, onAnswer, true);
}

GTAlt PuppetMaster::getAlt(const std::string& opt, Rarity rarity, int tier) {
  return {opt, Json::object({{"price", getPriceForChestAndOpt(rarity, tier, opt)}})};
}

int PuppetMaster::getPriceForChestAndOpt(Rarity rarity, int tier, const std::string& opt) {
  const std::pair<const char*, float> factors[] = {{OPT_AD, 1.0f},
                                                   {OPT_CRYSTALS_X2, 1.0f},
                                                   {OPT_CRYSTALS_X12, 1.2f},
                                                   {OPT_CRYSTALS_X15, 1.5f},
                                                   {OPT_CRYSTALS_X08, 0.8f}};
  for (const auto& [name, factor] : factors) {
    if (opt == name) {
      return base::roundEven(factor *
                             static_cast<float>(Cifri::chestsGetPriceInCrystalsForDoubleContents(rarity, tier)));
    }
  }
  throw std::runtime_error("Unknown opt: " + opt);
}

void PuppetMaster::doubleContents(ChestOpenResult& result) {
  core_.getGT().reward(
      result.doubleReward,
      Json::object({{"price", getPriceForChestAndOpt(result.chestRarity, result.chestTier, result.doubleAnswer)}}));
  core_.getTallyforge().addEvent(
      ProgressEventType::DoubleCardsInChest, 0, 0,
      base::writeJson(Json::object({{"a", result.doubleAnswer}, {"g", result.doubleGTGroup}})), result.chestId);
  for (ICardMeta& each : result.cardsMeta) {
    inventory_.addCardCount(each.card(), each.getCount());
    each.setCount(each.getCount() * 2);
  }
  const auto twice = [this](int& amount, void (InventoryInternal::*add)(int, bool, bool, bool)) {
    if (amount <= 0) return;
    (inventory_.*add)(amount, true, false, false);
    amount *= 2;
  };
  twice(result.crystals, &InventoryInternal::addCrystals);
  twice(result.gold, &InventoryInternal::addGold);
  twice(result.tokens, &InventoryInternal::addTokens);
}

// --- the cards ---

std::vector<ICardMeta> PuppetMaster::getCardsMetaByRarity(Chest& chest, Rarity rarity, int tier) {
  std::vector<ICardMeta> cards = pickCards(chest);
  if (cards.empty()) return cards;
  setDistributions(cards);

  const int wanted = getCardsCountForChest(chest);
  int total = 0;
  std::map<Rarity, int> totals;
  for (ICardMeta& each : cards) {
    const Rarity own = each.card().getRarity();
    int count = std::max(1, base::roundEven(each.getDistribution() * static_cast<float>(wanted)));
    if (rarity != Rarity::Common && own == rarity && draw(1, 100) >= 91) {
      count *= draw(2, 6 - static_cast<int>(rarity) - (tier >= 1 && tier <= 3 ? 0 : 1));
    }
    each.setCount(count);
    totals[own] += count;
    total += count;
  }

  for (const ChestDistribution& each : chest.getDistributions()) {
    const int missing = each.getAtLeastCount() - totals[each.rarity];
    std::vector<ICardMeta*> candidates;
    for (ICardMeta& card : cards) {
      if (card.card().getRarity() == each.rarity) candidates.push_back(&card);
    }
    if (missing <= 0 || candidates.empty()) continue;
    ICardMeta& lucky = candidates.size() == 1 ? *candidates[0] : *candidates[draw(0, candidates.size() - 1)];
    lucky.setCount(lucky.getCount() + missing);
    total += missing;
  }

  const int count = static_cast<int>(cards.size());
  int missing = std::max(0, wanted - total);
  const int step = (missing + count - 1) / count;
  for (int i = 0; i < count && missing > 0; ++i) {
    ICardMeta& lucky = cards[draw(0, count - 1)];
    const int given = std::min(step, missing);
    lucky.setCount(lucky.getCount() + given);
    missing -= given;
  }
  if (missing != 0) throw std::runtime_error("Shit! diff is not 0! Diff: " + std::to_string(missing));

  if (rarity == Rarity::Rare && chest.isTutorialChest() && chest.isTutorial2Chest()) {
    for (ICardMeta& each : cards) {
      if (each.card().getRarity() == Rarity::Rare) each.setCount(3);
    }
  }
  return cards;
}

std::vector<ICardMeta> PuppetMaster::pickCards(Chest& chest) {
  std::vector<ICardMeta> picked;
  std::map<Rarity, std::vector<ICard*>> pools;
  const auto poolOf = [&](Rarity rarity) -> const std::vector<ICard*>& {
    const auto [found, isNew] = pools.try_emplace(rarity);
    if (isNew) found->second = inventory_.getCardsPoolForRarityAndAvailability(rarity);
    return found->second;
  };
  const auto isPicked = [&](const ICard* card) {
    return std::ranges::any_of(picked, [card](const ICardMeta& each) { return &each.card() == card; });
  };
  int spare = 0;
  const Json slots = chest.getSlotsData();
  for (const auto& slot : slots.entries()) {
    // The player may have lost the last card of a rarity since the chest was made (a save from another device).
    Rarity rarity = rarityOf(slot.value);
    while (poolOf(rarity).empty() && rarity != Rarity::Common) rarity = getPrevRarity(rarity);
    const auto& pool = poolOf(rarity);
    if (pool.empty()) continue;
    ICard& card = *pool[draw(0, static_cast<int>(pool.size()) - 1)];
    if (!isPicked(&card)) {
      picked.emplace_back(card);
    } else if (std::ranges::all_of(pool, isPicked)) {
      ++spare;
    }
  }
  // A beginner owns so few cards that his chests would hold the same one again and again: they also have what he
  // carries.
  for (ICard* carried : {inventory_.getEquippedWeapon(), inventory_.getEquippedGear()}) {
    if (spare == 0 || !carried || !carried->isAvailable() || !carried->includeInChests() || isPicked(carried)) continue;
    picked.emplace_back(*carried);
    --spare;
  }
  return picked;
}

void PuppetMaster::setDistributions(std::vector<ICardMeta>& metaList) {
  std::map<Rarity, DistributionData> rarities;
  float sum = 0;
  for (const ICardMeta& each : metaList) {
    const Rarity rarity = each.card().getRarity();
    if (const auto found = rarities.find(rarity); found != rarities.end()) {
      ++found->second.count;
      continue;
    }
    const auto [from, to] = getWeightRange(rarity);
    const float dist = static_cast<float>(draw(from, to));
    rarities.emplace(rarity, dist);
    sum += dist;
  }
  for (ICardMeta& each : metaList) {
    DistributionData& data = rarities.at(each.card().getRarity());
    float dist = data.dist - data.currentDist;
    if (++data.checkedCount < data.count) {
      dist = data.dist / static_cast<float>(data.count);
      const float change = dist * (static_cast<float>(draw(1, 15)) / 100.0f);
      dist += draw(1, 100) <= 50 ? -change : change;
    }
    data.currentDist += dist;
    each.setDistribution(dist);
  }
  for (ICardMeta& each : metaList) each.setDistribution(each.getDistribution() / sum);
}

}  // namespace kvlib
