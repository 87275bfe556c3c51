#include "NativeComm/BaseCore.h"

#include <stdexcept>

#include "NativeComm/assets/AssetBundleManager.h"
#include "NativeComm/components/Ads.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/components/Store.h"
#include "NativeComm/fb/FBRequestManager.h"
#include "NativeComm/storage2/CloudStorage2.h"
#include "NativeComm/storage2/Storage2.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "NativeComm/util/PlatformCapabilities.h"
#include "NativeComm/util/Runtime.h"
#include "base/Log.h"

// Construction and start-up. Every step waits for the answer to the one before; answers may come inside the question,
// so flags and fields are set first.
namespace NativeComm {

using components::Ads;
using components::GameLib;
using components::Misc;

namespace {

constexpr float LONG_WAIT = 10;  // seconds

}  // namespace

BaseCore::BaseCore(bool isEditorContext) : platform_(Runtime::get().platform()), isConsole_(Runtime::get().isConsole) {
  nComm_ = NComm::initInstance(*this, platform_, isEditorContext);
  setActiveState(true);
  initStorage(MISC_STORAGE_NAME, {}, false);
}

BaseCore::~BaseCore() {
  if (assetBundleManager_) CoreNativeBehaviour::setABLoader(nullptr);
}

void BaseCore::setNComm(std::unique_ptr<NComm> nComm) {
  CoreNativeBehaviour::setNComm(nComm.get());
  nComm_ = std::move(nComm);
  nComm_->initListener();
}

void BaseCore::setShouldInitGameServices(int photoSize, int gameServicesLoginTimeoutInSecs) {
  const bool noPhotos = platform_ == Platform::iOS || platform_ == Platform::OSX;
  doInitGameServices_ = true;
  gameServicesPhotoSize_ = noPhotos ? GameLib::PHOTO_SIZE_NONE : photoSize;
  gameServicesLoginTimeoutInSecs_ = gameServicesLoginTimeoutInSecs;
}

void BaseCore::nowWaitingFor(std::string what) {
  const int index = ++waitIndex_;
  CoreNativeBehaviour::waitForSeconds(LONG_WAIT, [this, index, what = std::move(what)] {
    if (index == waitIndex_) base::Log::info("The start-up still waits for " + what);
  });
}

void BaseCore::initCore(Action<> initCB, InitialSceneLoaderCB initialSceneLoaderCB,
                        InitialSceneProgressCB initialSceneLoaderProgress) {
  if (platform_ != Platform::Other) {
    initialSceneLoaderCB_ = std::move(initialSceneLoaderCB);
    initialSceneLoaderProgress_ = std::move(initialSceneLoaderProgress);
  }
  initCore(std::move(initCB));
}

void BaseCore::initCore(Action<> initCB) {
  if (inCoreInit_) throw std::runtime_error("initCore already called");
  inCoreInit_ = true;
  if (platform_ == Platform::Other) editorTargetPlatform_ = Runtime::get().editorTarget;
  askStoreAPI(std::move(initCB));
}

void BaseCore::askStoreAPI(Action<> initCB) {
  nowWaitingFor("the store");
  getStore().getAPIAvailability([this, initCB = std::move(initCB)](bool available) {
    isStoreAPIAv_ = available;
    askHardware(initCB);
  });
}

void BaseCore::askHardware(Action<> initCB) {
  if (pCap_) {
    askVariant(std::move(initCB));
    return;
  }
  nowWaitingFor("the device's hardware facts");
  getMisc().getPlatformHardware([this, initCB = std::move(initCB)](PlatformCapabilities capabilities) {
    pCap_ = std::make_unique<PlatformCapabilities>(capabilities);
    askVariant(initCB);
  });
}

void BaseCore::askVariant(Action<> initCB) {
  if (isPlatformWatch()) onSetWatchOrientation();
  nowWaitingFor("the platform's variant");
  getMisc().getPlatformVariant([this, initCB = std::move(initCB)](int storeVariant, int gamesVariant) {
    storeVariant_ = storeVariant;
    gamesVariant_ = gamesVariant;
    askGameServices(initCB);
  });
}

void BaseCore::askGameServices(Action<> initCB) {
  nowWaitingFor("the game services");
  getGameLib().isAvailable([this, initCB = std::move(initCB)](bool available) {
    hGameServices_ = available;
    askCloudStorage(initCB);
  });
}

void BaseCore::askCloudStorage(Action<> initCB) {
  nowWaitingFor("the saved games' service");
  getGameLib().isCloudStorageAvailable(
      [this, initCB = std::move(initCB)](bool available) { loadStorages(available, initCB); });
}

void BaseCore::loadStorages(bool isCloudSyncAvailable, Action<> initCB) {
  nowWaitingFor("the player's files");
  const Runtime& runtime = Runtime::get();
  storage2::MasterConfig config;
  config.saveInPrefs = runtime.player == Runtime::Player::Web || runtime.player == Runtime::Player::TvOS;
  config.persistentDataPath = runtime.player == Runtime::Player::Switch ? "/" : runtime.persistentData() + "/";
  storage2::Storage2::masterInit(encStorage_, isCloudSyncAvailable, false, config,
                                 [this, initCB = std::move(initCB)] { askDisplay(initCB); });
}

void BaseCore::askDisplay(Action<> initCB) {
  nowWaitingFor("the connected display");
  getMisc().getConnectedDisplayInfo(
      [this, initCB = std::move(initCB)](std::optional<components::misc::ConnectedDisplayInfo> info) {
        connectedDisplayInfo_ = std::move(info);
        onCoreInited(initCB);
      });
}

void BaseCore::onCoreInited(Action<> cb) {
  coreInited_ = true;
  if (const auto getLoader = std::exchange(initialSceneLoaderCB_, nullptr)) {
    iSceneLoader_ = getLoader();
    if (iSceneLoader_) startInitialSceneLoad();  // goes on beside the next steps
  }
  if (!doInitGameServices_ || !hasGameServices()) {
    startCloudStorageInitialLoad(std::move(cb), nullptr);
    return;
  }
  coreInitCallback_ = std::move(cb);
  initGameServices(gameServicesPhotoSize_);
}

// --- sign-in to the game services ---

void BaseCore::initGameServices(int photoSize) {
  nowWaitingFor("the sign-in to the game services");
  if (!hGameServices_) {
    onGSShowError();
    return;
  }
  getGameLib().initLogin([this](int status, bool forcedSign, User oldUser,
                                bool userInitiated) { onLoginStatus(status, forcedSign, oldUser, userInitiated); },
                         photoSize, gameServicesLoginTimeoutInSecs_);
}

bool BaseCore::checkInitialGamesServicesLogin() {
  storage2::Storage2& storage = getMiscStorage();
  if (!doInitialGamesServicesLogin_ || storage.get(PREF_INITIAL_GAMES_LOGIN) == Json(true)) return false;
  storage.set(PREF_INITIAL_GAMES_LOGIN, true);
  storage.commit();
  return true;
}

void BaseCore::onLoginStatus(int status, bool forcedSign, const User& oldUser, bool userInitiated) {
  if (status == GameLib::LOGIN_NO) {
    lastLoginStatus_ = LoginStatus::NotSigned;
    if (checkInitialGamesServicesLogin()) {
      gamesServicesLogin();  // its outcome comes here again
      return;
    }
  } else if (status == GameLib::ERROR) {
    lastLoginStatus_ = LoginStatus::Error;
  } else if (status == GameLib::OK) {
    checkInitialGamesServicesLogin();
    lastLoginStatus_ = LoginStatus::Signed;
  }

  const User user = getGameLib().getUserInfo();
  if (coreInitCallbackCalled_) {
    setCloudStorageUserInfo(user);
  } else {
    startCloudStorageInitialLoad(coreInitCallback_, user);
  }

  if (lastLoginStatus_ == LoginStatus::Signed && user) {
    onSignedIn(forcedSign, user);
    return;
  }
  achievements_.reset();
  if (lastLoginStatus_ == LoginStatus::NotSigned) {
    if (forcedSign && oldUser) onGSUserForcedSignOut(oldUser);
    onGSLoginStatus(LoginStatus::NotSigned, false);
  } else {
    onGSLoginStatus(LoginStatus::Error, false);
    if (userInitiated) onGSShowError();
  }
  dropShowRequests();
}

void BaseCore::onSignedIn(bool forcedSign, const User& user) {
  if (forcedSign) onGSUserForcedSignIn(user);
  if (achievements_ && achievementsUserId_ == user->id) {
    initGamesLogin2(true);
    return;
  }
  achievements_.reset();
  initGamesLogin2(false);
  getGameLib().loadAchievements(
      [this, id = user->id](List<AchievementPtr> list) {
        const User current = getGameLib().getUserInfo();
        if (!current || current->id != id) return;
        if (list) {
          achievements_.emplace();
          achievementsUserId_ = id;
          for (const AchievementPtr& each : *list) (*achievements_)[each->id] = each;
        }
        initGamesLogin2(true);  // also without a list: a screen that was asked for must not wait for ever
      },
      false, 0);
}

void BaseCore::initGamesLogin2(bool check) {
  onGSLoginStatus(LoginStatus::Signed, !check);
  if (!check) return;
  const auto leaderboard = std::exchange(showLeaderboardId_, {});
  const auto achievements = std::exchange(tryShowAchievementsCB_, {});
  if (leaderboard) {
    showScores(*leaderboard);
  } else if (achievements) {
    showAchievements(*achievements);
  }
}

void BaseCore::dropShowRequests() {
  showLeaderboardId_.reset();
  const auto achievements = std::exchange(tryShowAchievementsCB_, {});
  if (achievements && *achievements) (*achievements)(false);
}

// --- the first load of the cloud storages ---

void BaseCore::setCloudStorageUserInfo(const User& user) {
  const auto storages = cloudEncStorage_;
  for (const auto& [name, storage] : storages) storage->setUser(user);
}

void BaseCore::startCloudStorageInitialLoad(Action<> cb, const User& user) {
  if (cloudEncStorage_.empty()) {
    callCoreInitCallback(std::move(cb));
    return;
  }
  nowWaitingFor("the first copies of the cloud saves");
  // Another player may sign in while some still load; those that have reported don't do so again.
  if (checkInitialStorageLoadNum_ == 0) checkInitialStorageLoadNum_ = static_cast<int>(cloudEncStorage_.size());
  coreInitCallback_ = std::move(cb);
  setCloudStorageUserInfo(user);  // the last one to report runs the game's callback in here
}

void BaseCore::onInitialStorageLoad() {
  if (coreInitCallbackCalled_) return;
  if (--checkInitialStorageLoadNum_ <= 0) callCoreInitCallback(coreInitCallback_);
}

void BaseCore::callCoreInitCallback(Action<> cb) {
  coreInitCallbackCalled_ = true;
  if (!iSceneLoader_ || iSceneDone_) {
    onCoreFinallyInited(std::move(cb));
  } else {
    nowWaitingFor("the first scene's bundle");
    iSceneCoreCB_ = std::move(cb);
  }
}

// --- the first scene's bundle ---

assets::AssetBundleManager& BaseCore::getAssetBundleManager() {
  if (!assetBundleManager_) {
    assetBundleManager_ = std::make_unique<assets::AssetBundleManager>(*this);
    CoreNativeBehaviour::setABLoader(assetBundleManager_.get());
  }
  if (iSceneLoader_ && !std::exchange(iSceneDefaultsSet_, true)) {
    assetBundleManager_->setDefaults(iSceneLoader_->variant, iSceneLoader_->lang, iSceneLoader_->country);
  }
  return *assetBundleManager_;
}

void BaseCore::startInitialSceneLoad() {
  if (initialSceneIsLoading_) throw std::runtime_error("Initial Scene loading is already in progress");
  if (!iSceneLoader_) throw std::runtime_error("No scene bundle requests in initCore callback");
  initialSceneIsLoading_ = true;

  assets::AssetBundleManager& manager = getAssetBundleManager();
  const auto report = [this](int progress, Action<> confirm, Text error) {
    const auto callback = initialSceneLoaderProgress_;  // it may start the load again
    if (callback) callback(progress, std::move(confirm), std::move(error));
  };
  manager.setOnCellDataConfirmCB([this, report] { report(0, [this] { getMisc().askConfirmOnDemand(); }, {}); });
  manager.load(
      iSceneLoader_->assetBundle, iSceneLoader_->ignoreDependencyBundles, iSceneLoader_->extractBundles,
      [report](int progress) { report(progress, {}, {}); },
      [this, report](assets::Bundle, Text error) {
        initialSceneIsLoading_ = false;
        if (error) {
          report(-1, {}, std::move(error));
        } else {
          initialSceneLoaderProgress_ = nullptr;
          callCoreInitAfterInitialSceneLoad();
        }
      });
}

void BaseCore::callCoreInitAfterInitialSceneLoad() {
  if (std::exchange(iSceneDone_, true)) return;
  if (coreInitCallbackCalled_ && iSceneCoreCB_) onCoreFinallyInited(std::exchange(iSceneCoreCB_, nullptr));
}

// --- consent, and the game's turn ---

void BaseCore::onCoreFinallyInited(Action<> cb) {
  if (isPlatformWatch()) Runtime::get().neverSleeps = false;
  if (shouldRequestConsent()) {
    requestConsent(std::move(cb));
  } else {
    onCoreFinallyInited2(cb);
  }
}

void BaseCore::requestConsent(Action<> cb) {
  if (consentRequested_) throw std::runtime_error("Consent already requested");
  consentRequested_ = true;
  nowWaitingFor("the consent to advertising");
  getAds().requestConsent([this, cb = std::move(cb)](bool, bool required, int consent) {
    requireConsent_ = required;
    consentNPA_ = consent == Ads::CONSENT_NON_PERSONALIZED;
    if (!std::exchange(coreFinally2Called_, true)) onCoreFinallyInited2(cb);
  });
}

void BaseCore::onCoreFinallyInited2(const Action<>& cb) {
  ++waitIndex_;  // no wait is left
  if (cb) cb();
  if (!hasFirstActiveStateCall_ && isLv_) {
    hasFirstActiveStateCall_ = true;
    onResume();
  }
}

}  // namespace NativeComm
