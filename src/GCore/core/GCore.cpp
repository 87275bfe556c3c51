#include "GCore/core/GCore.h"

#include <stdexcept>

#include "GCore/core/CustomComponent.h"
#include "GCore/core/State.h"
#include "NativeComm/components/Ads.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/components/Store.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "NativeComm/util/DeviceYear.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"
#include "engine/core/Type.h"
#include "server/GameServer.h"

// Construction, start-up, pause and resume, and the way to the managers.
namespace kvlib {

using NativeComm::CoreNativeBehaviour;
using NativeComm::components::StoreTransaction;
using NativeComm::storage2::CloudLogStorage2;
using NativeComm::storage2::CloudStorage2;
using NativeComm::util::DeviceYear;

namespace {

constexpr int PHOTO_SIZE = 1;
constexpr int SIGN_IN_SECONDS = 3;
constexpr float PRELOAD_ADS_SECONDS = 5;

GCore* instance = nullptr;  // never ends before the process does

GCore::Quality qualityOf(DeviceYear::Class year) {
  if (year >= DeviceYear::Class::Y_2016) return GCore::Quality::High;
  if (year >= DeviceYear::Class::Y_2013) return GCore::Quality::Medium;
  return year == DeviceYear::Class::Y_2012 ? GCore::Quality::Low : GCore::Quality::ULow;
}

// The save of a core that belongs to no player: begins empty, and a commit writes nothing.
class MemoryStorage : public CloudLogStorage2 {
 public:
  explicit MemoryStorage(NativeComm::BaseCore& core) : CloudLogStorage2(GCore::STORAGE_NAME, {}, false, core, {}, {}) {
    init(nullptr);
  }

 private:
  void loadStorageData(User uInfo, Action<> cb) override {
    install(Json::object(), uInfo);
    cb();
  }
  void saveData(User, bool, bool, int32_t, SaveDone cb) override { cb({}, false); }
};

}  // namespace

bool GCore::simulationMode = false;

void describe(engine::Type<GCore::Settings>& type) {
  using Settings = GCore::Settings;
  type.field("developmentHost", &Settings::developmentHost);
  type.field("serverHost", &Settings::serverHost);
  type.field("requestKeyText", &Settings::requestKeyText);
  type.field("savePassword", &Settings::savePassword).required();
  type.field("packageSalt", &Settings::packageSalt).required();
  type.field("packageDigits", &Settings::packageDigits).required();
  type.field("adSalt", &Settings::adSalt).required();
  type.field("adDigits", &Settings::adDigits).required();
  type.field("appleStoreId", &Settings::appleStoreId);
  type.field("eventAddCrystals", &Settings::eventAddCrystals);
  type.field("eventSpendCrystals", &Settings::eventSpendCrystals);
  type.field("eventAddGold", &Settings::eventAddGold);
  type.field("eventSpendGold", &Settings::eventSpendGold);
  type.field("simulationHost", &Settings::simulationHost);
  type.field("simulationPort", &Settings::simulationPort);
}

GCore::Settings& GCore::settings() {
  static Settings settings = [] {
    std::string file = engine::App::exists() ? engine::App::get().contentFile("settings.json5") : "";
    if (file.empty()) file = base::gamePath("content/settings.json5");  // tests have other content, or none yet
    const base::Json written = base::parseJson5(engine::readFile(file), file);
    Settings result;
    engine::Linker none(nullptr);
    engine::ContentValue<Settings>::read(result, {written, file, 1}, none);
    return result;
  }();
  return settings;
}

GCore& GCore::get() {
  if (!instance) instance = new GCore(false);
  return *instance;
}
bool GCore::exists() { return instance; }
void GCore::destroy() { delete std::exchange(instance, nullptr); }

// --- construction ---

GCore::GCore(bool isEditorContext) : BaseCore(isEditorContext), s_(std::make_unique<State>()) {
  State& s = *s_;
  s.isEditorContext = isEditorContext || simulationMode;
  s.quality = qualityOf(DeviceYear::get());

  if (s.isEditorContext) {
    s.editorSave = std::make_unique<MemoryStorage>(*this);
    s.save = s.editorSave.get();
    s.tallyforge = std::make_unique<Tallyforge>(true, nullptr, nullptr, nullptr, *this);
  } else {
    setShouldInitGameServices(PHOTO_SIZE, SIGN_IN_SECONDS);
    s.save = static_cast<CloudLogStorage2*>(&initCloudStorage(STORAGE_NAME, settings().savePassword, true, {}, false));
    installCallbacks();
    s.tallyforge = std::make_unique<Tallyforge>(
        false, s.save, [this] { return getTallyforgeId(); },
        [this](const std::string& id) {
          setTallyforgeId(id);
          onUpdateFirebaseToken();
        },
        *this);
  }
  CloudLogStorage2* st = s.isEditorContext ? nullptr : s.save;
  s.stats = std::make_unique<Stats>(*s.save);
  s.inventory = std::make_unique<InventoryInternal>(s.isEditorContext, st, *s.tallyforge, *this);
  s.worldData = std::make_unique<WorldData>(s.isEditorContext, st);
  const auto onScheduled = [this](const std::string& parameter) {
    if (s_->onScheduledNotCB) s_->onScheduledNotCB(parameter);
  };
  s.slots =
      std::make_unique<SlotsMasterInternal>(s.isEditorContext, *this, st, *s.tallyforge, *s.inventory, onScheduled);
  if (!s.isEditorContext) {
    s.dailyReward = std::make_unique<Daily>(*s.save, *s.inventory, *this, *s.slots, *s.tallyforge, onScheduled);
  }
  s.puppetMaster = std::make_unique<PuppetMaster>(*this, *s.slots, *s.inventory);
  s.slots->setPuppetMaster(s.puppetMaster.get());

  const StoreManager::Platform platform{
      .onGetProducts = [this](const auto& requests, const auto& cb) { getProductsData(requests, cb); },
      .onInitInAppCallback = [this] { initInAppCallback(); },
      .onBuyOutProduct = [this] { buyOutProduct(); },
      .onBuyProduct = [this](const std::shared_ptr<StoreProduct>& product) { buyProduct(*product); },
      .onRestore = [this] { restorePurchases(); },
  };
  s.storeManager =
      std::make_unique<StoreManager>(*this, *s.inventory, *s.tallyforge, platform, st, *s.slots, s.isEditorContext);
  s.troopers = std::make_unique<Troopers>(*this, *s.tallyforge);
  s.drDB = GCore::loadDifficultyRatioDB();
  s.dOp = std::make_unique<DifficultyOperator>(*s.drDB);
  s.gtManager = std::make_unique<GroupTestManager>(*this);
  s.homeBase = std::make_unique<HomeBase>(*this, *s.tallyforge, *s.inventory);
  s.fbManager = std::make_unique<FBManager>(
      *this, *s.tallyforge, [this](bool friends, bool publish) { fbLogin(friends, publish); },
      [this](bool friends, bool publish) { return isFBLoggedIn(friends, publish); });
  s.timelineXP = std::make_unique<Timeline>(*this, *s.tallyforge, TimelineType::XP);
  s.timelineMedals = std::make_unique<Timeline>(*this, *s.tallyforge, TimelineType::Medals);
  s.rejim = std::make_unique<RejimManager>(*this);
  s.offerManager = std::make_unique<OfferManager>(*this, *s.tallyforge);
  if (simulationMode) s.simHandler = std::make_unique<SimulationHandler>(*this, *s.inventory);
}

GCore::~GCore() = default;

std::unique_ptr<DifficultyRatioDB> GCore::loadDifficultyRatioDB() { return std::make_unique<DifficultyRatioDB>(); }

void GCore::installCallbacks() {
  s_->save->setOnDataUpdatedConflictCallback(
      [this](bool) {
        findNewestCampaignLevel();
        if (s_->soundsCB) s_->soundsCB(getSoundState());
        s_->inventory->invokeCallbacks();
        if (s_->otherSaveCB) s_->otherSaveCB();
      },
      [this](CloudLogStorage2& storage, const Json& newData) { onConflict(storage, newData); },
      [this](const Json& oldData) { s_->storeManager->takePaidCrystals(oldData); });

  getAds().setIntAdShowCB([this](bool visible) { adVisible(visible); });
  getAds().setRewardAdLoadedCB([this](bool isLoaded) {
    if (const auto waiter = std::exchange(s_->rewardLoadedCB, nullptr)) waiter(isLoaded);
  });
  getAds().setRewardAdShowCB([this](bool visible, bool completed) {
    adVisible(visible);
    if (visible) return;
    s_->inRewardAd = false;
    if (const auto waiter = std::exchange(s_->rewardViewCB, nullptr)) waiter(completed);
  });
}

// --- start-up ---

void GCore::setGTWrapper(std::unique_ptr<GroupTestWrapper> gtWrapper) {
  s_->gtManager->setWrapper(std::move(gtWrapper));
}

void GCore::initCore(Action<> initCB) {
  if (s_->isEditorContext && !simulationMode) throw std::runtime_error("Can't be invoked in editor context");
  BaseCore::initCore([this, initCB = std::move(initCB)] { onCoreReady(initCB); });
}

void GCore::onCoreReady(const Action<>& initCB) {
  s_->save->setCommitEnabled(false);  // until the game's own scene runs
  initTutorialOldUser();
  s_->tallyforge->greetServer();
  initReferer();
  getPackageVersion([this](const Text& version) {
    if (!version) return;
    s_->buildVersion = *version;
    s_->tallyforge->setVersion(*version);
  });
  onCherenEkran();
  if (hasCompletedTutorial(TUTORIAL_END_STEP)) {
    CoreNativeBehaviour::waitForSeconds(PRELOAD_ADS_SECONDS, [this] { preloadRewardAds(); });
  }
  if (initCB) base::guarded("the game's start", initCB);
  checkNotificationParam();
  checkRate();
  cancelNotifications();
  setFBLoginCB([this](const FBLoginData& login) { s_->fbManager->onFBLogin(login); },
               [this] { s_->fbManager->onFBReqLogin(); }, false);
  onUpdateFirebaseToken();
}

void GCore::initTutorialOldUser() {
  if (!s_->save->get(PREF_TUTORIAL_OLD_USER).isNull()) return;
  s_->save->set(PREF_TUTORIAL_OLD_USER, hasCompletedTutorial(TUTORIAL_END_STEP));
}

void GCore::initReferer() {
  const Json known = getMiscStorage().get(PREF_REFERER);
  if (known.isString()) {
    s_->referer = known.asString();
    return;
  }
  getMisc().getReferer([this](bool isOK, const Text& referrer) {
    if (isOK) s_->referer = referrer.value_or("");
    getMiscStorage().set(PREF_REFERER, s_->referer).commit();
  });
}

void GCore::setStandardExecution() {
  s_->save->setCommitEnabled(true);
  s_->inStandardExecution = true;
  completeTutorial(-1);
}

void GCore::initGame() { initFirstSessTracking(); }

// The total of the stars may have come from another device: it is summed anew while nobody looks.
void GCore::onCherenEkran() {
  if (s_->inventory->onCherenEkran() && !s_->isEditorContext) s_->save->commit();
}

// --- pause and resume ---

void GCore::cancelNotifications() {
  if (s_->dailyReward) s_->dailyReward->stopNotifications();
  s_->slots->stopNotifications();
}

void GCore::onResume() {
  BaseCore::onResume();
  if (!isCoreInitialized()) return;
  onUpdateFirebaseToken();
  initFirstSessTracking();
  checkNotificationParam();
  cancelNotifications();
  checkRate();
  s_->tallyforge->sendFIEvent("app_open");
  s_->timelineXP->onResume();
  s_->timelineMedals->onResume();
}

void GCore::onPause() {
  BaseCore::onPause();
  if (!isCoreInitialized() || s_->worlds.empty()) return;
  finishFirstSessTracking();
  s_->tallyforge->sendEventsOnPause();
  if (s_->inRewardAd || !hasCompletedTutorial(TUTORIAL_END_STEP) || s_->storeManager->isInPurchaseFlow()) return;
  const bool isDailyScheduled = s_->dailyReward && s_->dailyReward->scheduleNotifications();
  s_->slots->scheduleNotifications(isDailyScheduled);
}

void GCore::onConsentChanged(bool) { s_->gtManager->onConsentChanged(); }

// --- first-session tracking: how long a player stays who plays for the first time, short breaks left out ---

void GCore::initFirstSessTracking() {
  if (!s_->inStandardExecution || s_->isEditorContext) return;
  s_->fbManager->tryLoadRewards();
  s_->gtManager->init();
  const int now = Tallyforge::getTimeSinceEpoch();
  const int lastEnd = getFirstSessEndTime();
  if (lastEnd != 0 && (lastEnd >= now || now - lastEnd >= FIRST_SESS_MAX_SKIP)) disableFirstSess();
  s_->firstSessTrackingTime = now;
  s_->newSessIndex = base::Clock::calendar(base::Clock::localSeconds()).dayOfYear;
}

void GCore::finishFirstSessTracking() {
  if (!s_->inStandardExecution || s_->isEditorContext) return;
  s_->gtManager->finishSession();
  const int start = std::exchange(s_->firstSessTrackingTime, 0);
  const int now = Tallyforge::getTimeSinceEpoch();
  const int elapsed = now - start;
  if (start == 0 || elapsed < 1) return;
  setFirstSessEndTime(now);
  if (getFirstSessEnabled()) {
    s_->tallyforge->addEvent(ProgressEventType::FirstSessLen, getFirstSessLen() + elapsed, 0);
  }
  setFirstSessLen(elapsed);  // commits: the event, too
}

int GCore::getFirstSessCurrentTime() {
  if (s_->firstSessTrackingTime == 0) return 0;
  return getFirstSessLen() + Tallyforge::getTimeSinceEpoch() - s_->firstSessTrackingTime;
}

int GCore::getFirstSessEndTime() { return s_->savedInt(PREF_FIRST_SESS_ETIME); }
int GCore::getFirstSessLen() { return s_->savedInt(PREF_FIRST_SESS_LEN); }
bool GCore::getFirstSessEnabled() { return s_->savedFlag(PREF_FIRST_SESS_ENBLD, true); }
void GCore::setFirstSessEndTime(int t) { s_->save->set(PREF_FIRST_SESS_ETIME, t); }
void GCore::setFirstSessLen(int len) { s_->save->set(PREF_FIRST_SESS_LEN, getFirstSessLen() + len).commit(); }
void GCore::disableFirstSess() {
  if (getFirstSessEnabled()) s_->save->set(PREF_FIRST_SESS_ENBLD, false).commit();
}

// --- the platform's store ---

std::vector<NativeComm::components::StoreProductRequestInfo> GCore::getConsumableInAppProducts() {
  return s_->storeManager->getConsumableInAppProducts();
}

void GCore::onInAppCallback(bool status, const std::string& id, bool restored,
                            std::shared_ptr<StoreTransaction> transaction, Action<> finishTRCB) {
  getStore().verifyStoreTransaction(transaction.get(), [=, this](bool isGenuine) {
    if (isGenuine) {
      s_->storeManager->callOnInAppCallbackFromAppStore(status, id, restored, transaction, finishTRCB);
    } else {  // it stays unfinished, and the platform's store brings it again
      s_->storeManager->callOnInAppCallbackFromAppStore(false, id, false, transaction, nullptr);
    }
  });
}

void GCore::onInAppOutProduct(const std::string& id, const std::string& price) {
  s_->storeManager->onInAppOutProduct(id, price);
}

// --- the way to the managers ---

std::unique_ptr<NativeComm::components::BaseComp> GCore::getCustComponent(int comp, NativeComm::NComm& nc) {
  return std::make_unique<CustomComponent>(comp, nc);
}
CustomComponent& GCore::getCustomComp() { return static_cast<CustomComponent&>(getCust()); }

Inventory& GCore::getInventory() { return *s_->inventory; }
SlotsMaster& GCore::getSlotsMaster() { return *s_->slots; }
StoreManager& GCore::getStoreManager() { return *s_->storeManager; }
OfferManager& GCore::getOfferManager() { return *s_->offerManager; }
RejimManager& GCore::getRejimManager() { return *s_->rejim; }
Timeline& GCore::getXPTimeline() { return *s_->timelineXP; }
Timeline& GCore::getMedalsTimeline() { return *s_->timelineMedals; }
Troopers& GCore::getTroopers() { return *s_->troopers; }
HomeBase& GCore::getHomeBase() { return *s_->homeBase; }
FBManager& GCore::getFBManager() { return *s_->fbManager; }
GroupTestManager& GCore::getGT() { return *s_->gtManager; }
Daily* GCore::getDailyReward() { return s_->dailyReward.get(); }
Stats& GCore::getStats() { return *s_->stats; }
PuppetMaster& GCore::getPuppetMaster() { return *s_->puppetMaster; }
Tallyforge& GCore::getTallyforge() { return *s_->tallyforge; }
InventoryInternal& GCore::getInventoryInternal() { return *s_->inventory; }
SlotsMasterInternal& GCore::getSlotsMasterInternal() { return *s_->slots; }
WorldData& GCore::getWorldData() { return *s_->worldData; }
CloudLogStorage2& GCore::getTransactionsLog() { return *s_->save; }

ResourceLoader& GCore::getResourceLoader() {
  if (!s_->resLoader) {
    const bool readsContent = getPlatform() == Platform::Other;
    s_->resLoader = std::make_unique<ResourceLoader>(readsContent ? nullptr : &getAssetBundleManager());
  }
  return *s_->resLoader;
}

const std::string& GCore::getBuildVersion() const { return s_->buildVersion; }
const std::string& GCore::getReferer() const { return s_->referer; }
GCore::Quality GCore::getQuality() const { return s_->quality; }
bool GCore::canSave() const { return !isSaveLost() && server::GameServer::canSaveInProcess(); }
bool GCore::isInStandardExecution() const { return s_->inStandardExecution; }
bool GCore::isInSimulationMode() const { return simulationMode; }
bool GCore::isEditorContext() const { return s_->isEditorContext; }
int GCore::getNewSessIndex() const { return s_->newSessIndex; }

std::string GCore::getAssetsVariantFromQuality() const {
  switch (s_->quality) {
    case Quality::High:
      return "hd";
    case Quality::Low:
      return "low";
    case Quality::ULow:
      return "ulow";
    case Quality::Medium:
      break;
  }
  return "high";
}

int GCore::getFPSFromQuality() const { return 60; }

}  // namespace kvlib
