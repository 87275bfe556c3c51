#pragma once

#include "GCore/core/LevelCompletedMapReward.h"
#include "GCore/core/Types.h"

namespace kvlib {

// What a slot needs to know to make its chest on demand: a rarity and tier, or for the daily chest the last rarity.
struct ChestDescription {
  std::optional<LevelCompletedMapReward::MapRewardChestData> chest;
  std::optional<Rarity> previousRarity;
};

// A short-lived view of one timed box of loot. All its state lives in the record of its slot.
class Chest : public std::enable_shared_from_this<Chest> {
 public:
  static constexpr int TUTORIAL_CHEST_UNLOCK_SECONDS = 3;
  static constexpr int TUTORIAL_LEVEL_INDEX = 2;
  static constexpr int ADS_TIME_INTERVAL_SECONDS = 900;
  static constexpr int ADS_TIME_REDUCTION_SECONDS = 3600;
  static constexpr int TIME_PER_SEGMENT = 600;
  static constexpr const char *PREF_ID = "i", *PREF_TIER = "t", *PREF_RARITY = "r", *PREF_START_TIME = "m",
                              *PREF_SLOTS_DATA = "s", *PREF_GOLD = "g", *PREF_GOLD_MIN = "gm", *PREF_GOLD_MAX = "ga",
                              *PREF_TOKENS = "to", *PREF_TOKENS_MIN = "tm", *PREF_TOKENS_MAX = "ta",
                              *PREF_IS_FIRST_CHEST_FROM_LEVEL = "f", *PREF_ADS_COUNT = "a", *PREF_ADS_LAST_TIME = "at",
                              *PREF_CRYSTALS = "c", *PREF_RANK_CARDS = "rc", *PREF_TUTORIAL_CHEST = "tutc",
                              *PREF_STORE_CHEST_READY = "scre",
                              *PREF_UNLISTED = "oa";  // runs, though the server's list may lack it
  static constexpr const char* PREF_NAMED_BY = "by";  // the server that listed it last

  using OpenCallback = Action<bool, std::shared_ptr<ChestOpenResult>>;
  using CrystalsCallback = Action<bool, std::shared_ptr<QuickPurchase>, std::shared_ptr<ChestOpenResult>>;

  explicit Chest(Json record);  // a bare view, to compare records
  // A chest bound to its slot. With a `record` it stays with that one, whatever the slot holds later.
  Chest(SlotsMasterInternal& master, ChestSlot slot, ChestDescription description = {}, Json record = nullptr);
  Chest(ChestSlot slot, FBManager& fbManager);  // the medal chest

  Json getData();
  std::string getId();
  Rarity getRarity();
  int getTier();
  int getGold();
  int getCrystals();
  int getTokens();
  Json getSlotsData();
  void getGoldRange(int& min, int& max);
  void getTokensRange(int& min, int& max);
  int getAdsCount();
  int getAdsLastTimeView();
  int getStartTimeInSeconds();
  double getStartTime();  // as local seconds
  ChestSlot getSlot() const { return slot_; }
  bool isValid();
  bool isSame(Chest& other);
  bool isChestCopy() const { return isCopy_; }
  bool isFirstChestFromLevel();
  bool isChestRarityAvailable();
  std::vector<ChestDistribution> getDistributions();

  bool isStarChest() const;
  bool isEventChest() const;
  bool isXPChest() const;
  bool isMedalsChest() const;
  bool isStoreManagedChest() const;
  bool isDailyManagedChest() const;
  bool isHandedOut() const;  // by the store, an offer, a timeline...: it never waits on the player's slots
  bool isRankUpChest();
  bool isTutorialChest();
  bool isTutorial2Chest();
  bool hasStartedTimer();
  bool isStoreChestReadyForOpen();

  int getTotalSecondsToUnlock();
  int getSecondsToUnlock();
  Seconds getTimeLeft();
  double getUnlockTime();  // as local seconds
  void setStartTimeOffset(int offTime);
  void editorEnableTimer();
  void tutorialChestResetTimer();
  bool canStartTimer();
  void startTimer(Action<bool> done);

  int getAdReduceTimeSeconds() const { return ADS_TIME_REDUCTION_SECONDS; }
  int getCurrentAdTimeReductionInSeconds();
  void setAdsLastTimeView(int offset);
  Seconds getNextAdTimeLeft();
  void watchAd(Action<bool> done);

  int getOpenPriceInCrystals();
  bool canOpenChestOnTempSlotWithCrystals();
  int getTempSlotOpenPriceInCrystals();
  void openChest(OpenCallback done);
  void openChestWithCrystals(CrystalsCallback done);

  static int getStarChestStarsToUnlock(int tier);
  int starChestGetRequiredStars();
  int starChestGetCurrentStars();
  bool starChestIsOutOfReach();  // the whole campaign holds fewer stars
  bool canOpenStarChest();
  void getMedalsRange(int& min, int& max);
  int getChestLevel();

  std::shared_ptr<Chest> createOpenableCopy();
  void setStoreChestReady();
  struct Contents {  // of a new record
    Rarity rarity = Rarity::Common;
    int tier = 0, gold = 0, minGold = 0, maxGold = 0, minTokens = 0, maxTokens = 0, tokens = 0;
    Json slotsData;
    int crystals = 0;
  };
  static Json createChestData(const Contents& contents, bool firstLevelTutorial, bool isFirstChestFromLevel);
  std::string getParams();
  static void updateParamsData(Json& prms, const std::string& id, Chest* c);

 private:
  static constexpr int NO_LEVEL = -1;
  int newestEarlyLevel();  // total index, while the player is on his first way through the campaign
  bool hasNoTimer();       // and counts as started

  ChestSlot slot_{};
  SlotsMasterInternal* master_ = nullptr;
  Json tempData_;
  ChestDescription description_;
  bool isCopy_ = false;
  int totalMedals_ = 0, totalMinMedals_ = 0, medalsEndTimeInSecs_ = 0;
};

}  // namespace kvlib
