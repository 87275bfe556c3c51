#pragma once

#include <map>

#include "GCore/core/Types.h"
#include "NativeComm/BaseCore.h"
#include "base/Random.h"

namespace kvlib {

// The game core: one object for the process that owns the player's save and every manager of the meta-game, walks the
// platform's start-up and reacts to pause and resume.
class GCore : public NativeComm::BaseCore {
 public:
  using PurchaseSource = kvlib::PurchaseSource;
  using CampaignDifficulty = kvlib::CampaignDifficulty;
  using ProgressEventType = kvlib::ProgressEventType;
  enum class Quality { High = 0, Medium = 1, Low = 2, ULow = 3 };

  static constexpr const char* WORLD_1_ID = "Act1";
  static constexpr const char* WORLD_2_ID = "Act2";
  static constexpr const char* WORLD_3_ID = "Act3";
  static constexpr const char* WORLD_4_ID = "Act4";
  static constexpr const char* WORLD_5_ID = "Act5";
  static constexpr int TUTORIAL_END_STEP = 400;
  static constexpr int FIRST_SESS_MAX_SKIP = 300;  // seconds
  static constexpr const char* STORAGE_NAME = "qmr_22";

  // The core's own keys of the save; the managers have theirs.
  static constexpr const char *PREF_SOUNDS = "snd", *PREF_NOTIFICATIONS = "notf", *PREF_TUTORIAL = "tu",
                              *PREF_TUTORIAL_OLD_USER = "tuou", *PREF_HAS_ADS = "ha", *PREF_TALLYFORGE_ID = "tlfri",
                              *PREF_FIRST_SESS_ETIME = "fse", *PREF_FIRST_SESS_LEN = "fsl",
                              *PREF_FIRST_SESS_ENBLD = "fsen", *PREF_RATE = "rat", *PREF_LAST_LEVEL_PLAYED = "llp",
                              *PREF_FIB_TOKEN = "fito", *PREF_SEEN_EVENTS = "seev", *PREF_CAMPAIGN_DIFF = "cadif",
                              *PREF_AIM_ASSIST = "aim";
  static constexpr const char* PREF_REFERER = "rff";  // in the device's own storage

  // What differs between builds and installations: content/settings.json5, which says what each is for. Tests change it
  // before the first get().
  struct Settings {
    std::string developmentHost, serverHost;
    std::string requestKeyText;
    std::string savePassword;
    std::string packageSalt, adSalt;
    std::pair<int, int> packageDigits, adDigits;
    std::string appleStoreId;
    std::string eventAddCrystals, eventSpendCrystals, eventAddGold, eventSpendGold;
    std::string simulationHost;
    int simulationPort = 0;
  };
  static Settings& settings();

  static GCore& get();  // makes it on the first call
  static bool exists();
  static void destroy();  // tests: ends the process's core, as the end of the process would
  static bool simulationMode;

  explicit GCore(bool isEditorContext);
  ~GCore() override;

  // --- construction, initialisation, pause and resume (GCore.cpp) ---
  using BaseCore::initCore;
  void initCore(Action<> initCB) override;
  void setGTWrapper(std::unique_ptr<GroupTestWrapper> gtWrapper);
  void setStandardExecution();
  void initGame();
  void onResume() override;
  void onPause() override;
  void onCherenEkran();
  void onConsentChanged(bool consentNPA) override;
  std::unique_ptr<NativeComm::components::BaseComp> getCustComponent(int comp, NativeComm::NComm& nc) override;
  CustomComponent& getCustomComp();
  std::vector<NativeComm::components::StoreProductRequestInfo> getConsumableInAppProducts() override;
  void onInAppCallback(bool status, const std::string& id, bool restored,
                       std::shared_ptr<NativeComm::components::StoreTransaction> transaction,
                       Action<> finishTRCB) override;
  void onInAppOutProduct(const std::string& id, const std::string& price) override;
  virtual std::unique_ptr<DifficultyRatioDB> loadDifficultyRatioDB();  // a new, empty one

  Inventory& getInventory();
  SlotsMaster& getSlotsMaster();
  StoreManager& getStoreManager();
  OfferManager& getOfferManager();
  RejimManager& getRejimManager();
  Timeline& getXPTimeline();
  Timeline& getMedalsTimeline();
  Troopers& getTroopers();
  HomeBase& getHomeBase();
  FBManager& getFBManager();
  GroupTestManager& getGT();
  Daily* getDailyReward();  // none in the editor context
  Stats& getStats();
  ResourceLoader& getResourceLoader();
  base::MersenneTwister& getRand();
  PuppetMaster& getPuppetMaster();
  Tallyforge& getTallyforge();
  InventoryInternal& getInventoryInternal();
  SlotsMasterInternal& getSlotsMasterInternal();
  WorldData& getWorldData();
  // The cloud save. In the editor context it is an in-memory one that never commits.
  NativeComm::storage2::CloudLogStorage2& getTransactionsLog();
  const std::string& getBuildVersion() const;
  const std::string& getReferer() const;
  Quality getQuality() const;
  bool canSave() const;  // false: what the player does now is gone at the next start
  bool isInStandardExecution() const;
  bool isInSimulationMode() const;
  bool isEditorContext() const;
  int getNewSessIndex() const;
  std::string getAssetsVariantFromQuality() const;
  int getFPSFromQuality() const;

  // First-session tracking.
  void initFirstSessTracking();
  void finishFirstSessTracking();
  int getFirstSessCurrentTime();
  int getFirstSessEndTime();
  int getFirstSessLen();
  bool getFirstSessEnabled();
  void setFirstSessEndTime(int t);
  void setFirstSessLen(int len);
  void disableFirstSess();

  // --- player services (GCorePlayerServices.cpp) ---
  bool hasCompletedTutorial(int step);
  void completeTutorial(int step);
  bool isTutorialOldUser();
  bool hasAds();
  void preloadRewardAds();
  void loadReward(Action<bool> cb);
  void showReward(Action<bool> cb, const Text& context, int p1, int p2, const Text& p4);
  void cancelRewardLoad();
  int getRewardCancels() const;  // a video that was asked for before the latest isn't wanted any more
  void adVisible(bool visible);
  void setOtherSaveCallback(Action<> cb);  // the progress of another device has come
  void setSoundCallback(Action<bool> cb);
  bool getSoundState();
  void toggleSound();
  float getAimAssist(float otherwise);  // degrees, as the player has chosen them
  void setAimAssist(float degrees);
  void checkRate();
  void askRate();
  NativeComm::MarketInfo getZombieMI() const;  // the game's page in the store
  bool hasAskedRate(LevelBinder& l);
  void setHasAskedRate(LevelBinder& l);
  void askNotificationPermission();
  void setNotificationCB(Action<std::string> onScheduledNotCB, Action<std::string> onAppOpenedFromNotCB);
  void checkNotificationParam();
  void onUpdateFirebaseToken();
  Text getFIRToken();
  void saveFIRToken(const std::string& token);
  Text getTallyforgeId();
  void setTallyforgeId(const std::string& id);
  void setWorldData(const std::vector<WorldInterface*>& wr, const std::vector<ICardDataInterface*>& cardsDataInterface);
  std::vector<WorldBinderInterface*> getUnlockedAndUnseenWorlds();
  void setWorldsSeen();
  LevelBinder* getNewestLevelForType(LevelType lt);
  void setNewestLevelWithType(LevelBinder& level);
  void setNewestLevel(LevelBinder& nl, bool force);
  LevelBinder* findLevelByWorldAndIndex(const std::string& worldId, int index);
  bool hasUnlockedNewChallengeLevels(bool& isFirstTimeUnlocked);
  bool hasUnlockedArena();
  bool hasSeenEvents();
  void setSeenEvents();
  void resetCampaignLevels();
  CampaignDifficulty getCampaignDifficulty();
  void setCampaignDifficulty(CampaignDifficulty d);
  int getCurrentGameTier();
  void setLastPlayedLevel(LevelBinder& level, bool completed, const std::string& difficulty,
                          const std::vector<ICard*>& activeBoosters);
  LevelBinder* getLastPlayedLevel(bool& completed, Text& difficulty, Json& activeBoosters);
  void setCrystalsGoldXPUpdateCB(Action<int> crystalsCB, Action<int> goldCB, Action<int> xpCB, Action<int> tokenCB,
                                 Action<int> medalsCB);
  void bgRun(Func<bool> bgThread, Action<bool> onCompleteMainThread);
  void sendMonetizationReward(int value);

  // In binding order; empty until setWorldData().
  const std::vector<std::unique_ptr<WorldBinder>>& getWorlds() const;

 private:
  void installCallbacks();
  void onCoreReady(const Action<>& initCB);
  void initTutorialOldUser();
  void initReferer();
  void cancelNotifications();

  // --- merging of conflicting copies (GCoreMerge.cpp) ---
  void onConflict(NativeComm::storage2::CloudLogStorage2& storage, const Json& newData);
  void resolveTransactionsLogConflict(NativeComm::storage2::CloudLogStorage2& storage, const Json& newData);
  void resolveTransactionsLogConflictStep2(NativeComm::storage2::CloudLogStorage2& storage, const Json& newData,
                                           int starsBefore);
  void findNewestCampaignLevel();

  struct State;  // its fields, in State.h: managers in the order of their construction
  std::unique_ptr<State> s_;
};

}  // namespace kvlib
