#pragma once

#include "GCore/economy/Chest.h"
#include "GCore/economy/Cifri.h"
#include "base/Random.h"

namespace kvlib {

struct GTAlt;

// Decides what chests hold (PuppetMaster.cpp), and what they give when they are opened (PuppetMasterOpening.cpp).
class PuppetMaster {
 public:
  static constexpr const char *OPT_AD = "ad", *OPT_CRYSTALS_X12 = "cr12", *OPT_CRYSTALS_X15 = "cr15",
                              *OPT_CRYSTALS_X2 = "cr2", *OPT_CRYSTALS_X08 = "cr08";

  PuppetMaster(GCore& core, SlotsMasterInternal& slots, InventoryInternal& inventory)
      : core_(core), slots_(slots), inventory_(inventory) {}

  // The chest of a finished campaign level. Returns the gold that goes to the player at once.
  int createChestAtTempSlot(LevelBinder& level, std::shared_ptr<Chest>& chest, bool firstLevelTutorial,
                            bool completedAllTutorials, bool isFirstChestFromLevel);
  // What the first chest of a level is sure to be, before it is known whether it can be filled; none: the dice decide.
  std::optional<Rarity> getSureRarity(LevelBinderInterface& level, bool isFirstWin);
  Chest::Contents createStoreChestData(Rarity rarity, int tier);
  Chest::Contents createOfferStartChestData(Rarity rarity, int tier);
  Chest::Contents createDailyChestData(std::optional<Rarity> previousRarity);
  Chest::Contents createMapChestData(Rarity rarity, int tier);
  Chest::Contents createXPChestData(int level);
  Chest::Contents createEventChestData(int level);
  Chest::Contents createStarChestData(int tier);
  Json createSlotsData(Rarity rarity, bool completedAllTutorials);

  Rarity filterRarityForInventoryAvailability(Rarity rarity);
  Rarity getRarity(int tier);
  static std::vector<std::pair<int, Rarity>> getDropChances(int tier);  // percent
  static std::vector<Rarity> getSlotsByRarity(Rarity rarity);
  static Rarity getPrevRarity(Rarity rarity);
  static int getPercentageForRarityUp(Rarity rarity);
  static int getMinDistributionForRarity(Rarity rarity);
  static int getCrystalsForRarityTier(Rarity rarity, int tier);
  int getCrystalsForChest(Chest& c);
  int getDeviatedGold(int totalGold);
  static void getMinMaxGold(int totalGold, int& minGold, int& maxGold);
  int getMinMaxTokens(int totalTokens, int& minTokens, int& maxTokens);
  int getCardsCountForChest(Chest& c);
  std::vector<ChestDistribution> getChestDistributions(Chest& c);
  int getGoldOnLevelFail(LevelBinder&) { return 0; }
  int getTotalGoldOnFail() { return 0; }
  base::MersenneTwister& getRand();

  void getOpenChestResult(std::shared_ptr<Chest> chest, Action<> commitCb, Action<std::shared_ptr<ChestOpenResult>> cb);
  std::vector<ICardMeta> getCardsMetaByRarity(Chest& chest, Rarity rarity, int tier);
  void setDistributions(std::vector<ICardMeta>& metaList);
  GTAlt getAlt(const std::string& opt, Rarity rarity, int tier);
  static int getPriceForChestAndOpt(Rarity rarity, int tier, const std::string& opt);

 private:
  int draw(int from, int to);  // both ends included
  bool canGive(Rarity rarity);
  // What the chests that don't come from levels have in common. The amounts are those of the tables, before luck.
  Chest::Contents createContents(Rarity rarity, int tier, int tokens, int gold, int crystals);
  void handleCardDoubler(std::shared_ptr<Chest> chest, Action<> commitCb, Action<std::shared_ptr<ChestOpenResult>> cb);
  std::shared_ptr<ChestOpenResult> getOpenChestResult2(Chest& chest);
  void doubleContents(ChestOpenResult& result);
  std::vector<ICardMeta> pickCards(Chest& chest);

  GCore& core_;
  SlotsMasterInternal& slots_;
  InventoryInternal& inventory_;
};

}  // namespace kvlib
