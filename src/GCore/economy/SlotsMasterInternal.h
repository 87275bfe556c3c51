#pragma once

#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"

namespace kvlib {

// Keeps every chest in the saved game, asks the server about timers and openings, and announces ready chests.
class SlotsMasterInternal : public SlotsMaster {
 public:
  static constexpr const char* PREF_SLOTS = "slts";
  static constexpr const char* PREF_DELETED_CHESTS = "d";
  static constexpr const char* PREF_STAR_CHEST_TIER = "sct";
  static constexpr const char* PREF_SLOT_PURCHASE = "spp_";
  static constexpr int MAX_OLD_CHESTS_LIST = 20, MAX_STAR_CHEST_TIER = 7;
  static constexpr int N_COMMON_ID = 10, N_RARE_ID = 11, N_EPIC_ID = 12, N_LEGENDARY_ID = 13, N_BRANN_ID = 14;
  static constexpr const char* N_BRANN_PARAM = "brann";
  static constexpr int N_BASE_TIME_SECONDS = 2, N_REPEAT_TIME = 86400, N_6_DAYS_TIME = 518400;

  SlotsMasterInternal(bool isEditorContext, GCore& core, NativeComm::storage2::CloudStorage2* st,
                      Tallyforge& tallyforge, InventoryInternal& inventory, Action<std::string> onNotifScheduledCB);
  ~SlotsMasterInternal() override;
  void setPuppetMaster(PuppetMaster* puppetMaster) { puppetMaster_ = puppetMaster; }

  std::shared_ptr<Chest> moveChestOnSlot(Slot s, Chest& c) override;
  std::shared_ptr<Chest> getChestAtSlot(Slot s) override { return getChestAtSlot(s, {}); }
  std::shared_ptr<Chest> getChestAtSlot(Slot s, const ChestDescription& userData);
  bool hasChestAtSlot(Slot s) override { return hasChestAtSlot(s, {}); }
  bool hasChestAtSlot(Slot s, const ChestDescription& userData);
  bool isSlotLocked(Slot s) override;
  int getSlotUnlockPriceInCrystals(Slot s) override;
  std::shared_ptr<QuickPurchase> purchaseSlot(Slot s) override;

  Json getData();                                              // the whole document
  Json getSlotData(Slot s, const ChestDescription& userData);  // null when empty; may create the record
  bool isChestOnSlot(Slot s, Chest& c);
  bool checkAllSlotsHaveChests();
  std::shared_ptr<Chest> createChestAtTempSlot(const Chest::Contents& contents, bool firstLevelTutorial,
                                               bool isFirstChestFromLevel);
  void deleteChest(Chest& c);
  Json getDeletedChestsList();
  bool isChestInDeletedChests(Chest& c);
  int getOpenedStarChestTier();
  std::vector<ChestDistribution> getChestDistributions(Chest& c);
  bool canStartTimer() const { return true; }
  bool canCommit() const { return !isEditorContext_ && !isInDeal_; }
  void commit();
  // Chests save the game when they open. Those that open in here leave it to the deal that they are a part of, so that
  // no save holds a half of it.
  void openInDeal(const Action<>& openChests);
  static std::string getKeyFromSlot(Slot s);
  static bool isStoreOfferSlot(Slot s);
  static bool isXPSlot(Slot s);
  static bool isMedalsSlot(Slot s);
  static int getXPChestLevelFromSlot(Slot s) { return static_cast<int>(s) - 18; }
  static int getEventChestLevelFromSlot(Slot s) { return static_cast<int>(s) - 30; }
  int getTotalStars();
  int getMostStars();  // that the campaign holds
  bool isRarityAvailable(Rarity rarity);
  GCore& getCore() { return core_; }

  // What a chest asks for.
  void startChestTimer(std::shared_ptr<Chest> c, Action<bool> done);
  void chestOpen(std::shared_ptr<Chest> c, Chest::OpenCallback done, int crystalsTimeReduction = 0,
                 Func<bool> onOpenWillSucceed = nullptr);  // false stops the opening
  void chestOpenCrystals(std::shared_ptr<Chest> c, int crystals, int crystalsTimeReduction,
                         Chest::CrystalsCallback done);
  void watchAd(const std::string& chestId, bool checkOnly, int timeDelay, bool checkWithTallyforge, int count,
               Func<bool, bool, int> handler);

  void updateChestsData(const Json& chestsData);
  void keepRunningChests();  // whatever the server's next lists say
  void scheduleNotifications(bool hasFastNotification);
  void stopNotifications();
  void merge(const Json& newData);

 private:
  // --- slots (SlotsMasterInternal.cpp) ---
  Json getStarChestData(const Json& stored);
  Json getStoreChestData(Slot s, const Json& stored, const ChestDescription& userData);
  Json store(Slot s, const Chest::Contents& contents);  // as a new chest
  std::shared_ptr<Chest> storedChest(Slot s);           // also while the tutorial's chest hides it; never makes one
  const std::shared_ptr<Chest>& shownTutorialChest();
  void settleTutorialChest();
  void removeChest(const std::string& id);  // from whatever slot holds it
  bool isDeleted(const std::string& id);

  // --- timers and openings (SlotsOpening.cpp) ---
  bool opensHere(Chest& c);  // without asking the server
  void takeOpenAnswer(Chest& c, const std::string& id, bool isRefused, const Json& chests, int secondsLeft);
  void openChestAndDelete(std::shared_ptr<Chest> c, Func<bool> pay, Action<std::shared_ptr<ChestOpenResult>> done);
  void logOpening(Chest& c);
  void credit(Chest& c, const ChestOpenResult& result);
  void takeServerChest(Slot s, const std::string& id, const Json& text);

  // --- merging (SlotsMerge.cpp) ---
  void mergeDeletedChests(const Json& other);
  void mergeChest(const std::string& key, const Json& other);
  bool isDealClosed(const std::string& id);
  void mergeStoreChest(const std::string& key, Chest& other, Chest& own);

  void scheduleNotification(Rarity rarity, const std::string& text, int delay, int repeat);

  const bool isEditorContext_;
  bool isInDeal_ = false;
  GCore& core_;
  NativeComm::storage2::CloudStorage2* st_;  // none in the editor context
  Json editorData_;                          // the document there
  Tallyforge& tallyforge_;
  InventoryInternal& inventory_;
  PuppetMaster* puppetMaster_ = nullptr;
  std::shared_ptr<Chest> tmpTutorialChest_;  // shown on Slot1 and kept on Temp
  Action<std::string> onNotifScheduledCB_;
};

}  // namespace kvlib
