#include <algorithm>
#include <limits>
#include <stdexcept>

#include "NativeComm/BackEnds.h"
#include "NativeComm/BaseCore.h"
#include "NativeComm/assets/AssetBundleManager.h"
#include "NativeComm/components/Ads.h"
#include "NativeComm/components/Auth.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/components/Network.h"
#include "NativeComm/components/Social.h"
#include "NativeComm/components/Store.h"
#include "NativeComm/storage2/BaseStorageProvider.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "NativeComm/util/MarketInfo.h"
#include "NativeComm/util/PlatformCapabilities.h"
#include "NativeComm/util/Runtime.h"
#include "base/Clock.h"

// Storages, active state, device facts, rating, store, consent and the small forwarders.
namespace NativeComm {

using components::Ads;
using components::Misc;
using storage2::CloudLogStorage2;
using storage2::CloudStorage2;
using storage2::Storage2;

namespace {

constexpr double SECONDS_PER_DAY = 24 * 60 * 60;

// The moment of the last rating, as it is stored: 100 ns steps since the year 1 in the low 62 bits, bit 63 set.
constexpr uint64_t TICK_BITS = (uint64_t{1} << 62) - 1;

int64_t toStamp(double unixSeconds) {
  const auto ticks = static_cast<uint64_t>(base::Clock::ticks(unixSeconds)) & TICK_BITS;
  return static_cast<int64_t>(ticks | uint64_t{1} << 63);
}

double fromStamp(int64_t stamp) {
  const auto ticks = static_cast<int64_t>(static_cast<uint64_t>(stamp) & TICK_BITS);
  return static_cast<double>(ticks - base::Clock::TICKS_AT_1970) / base::Clock::TICKS_PER_SECOND;
}

}  // namespace

// --- storages and active state ---

Storage2& BaseCore::initStorage(const std::string& name, const Text& pass, bool isLegacyRW) {
  if (encStorage_.has(name)) throw std::runtime_error("Storage already exists: " + name);
  Storage2& storage = *storages_.emplace_back(std::make_unique<Storage2>(name, pass, isLegacyRW));
  encStorage_[name] = &storage;
  return storage;
}

CloudStorage2& BaseCore::initCloudStorage(const std::string& name, const Text& pass, bool useTransactionsLog,
                                          std::vector<std::shared_ptr<storage2::BaseStorageProvider>> providers,
                                          bool isLegacyRW) {
  if (cloudEncStorage_.has(name)) throw std::runtime_error("Cloud Storage already exists: " + name);
  const auto onInitialDataLoad = [this](CloudStorage2&) { onInitialStorageLoad(); };
  std::unique_ptr<CloudStorage2> made;
  if (useTransactionsLog) {
    made = std::make_unique<CloudLogStorage2>(name, pass, isLegacyRW, *this, onInitialDataLoad, std::move(providers));
  } else {
    made = std::make_unique<CloudStorage2>(
        name, pass, isLegacyRW, *this,
        [this](CloudStorage2& storage, bool userChanged) { onCloudStorageDataUpdated(storage, userChanged); },
        [this](CloudStorage2& storage, const Json& newData) { onCloudStorageHasConflict(storage, newData); },
        onInitialDataLoad, std::move(providers));
  }
  CloudStorage2& storage = *made;
  storages_.push_back(std::move(made));
  encStorage_[name] = &storage;
  cloudEncStorage_[name] = &storage;
  return storage;
}

Storage2& BaseCore::getStorage(const std::string& name) {
  Storage2** storage = encStorage_.find(name);
  if (!storage) throw std::runtime_error("No such storage: " + name);
  return **storage;
}

bool BaseCore::isSaveLost() const {
  return std::any_of(storages_.begin(), storages_.end(), [](const auto& each) { return each->isSaveLost(); });
}

void BaseCore::setActiveState(bool state) {
  if (state == isLv_) return;
  isLv_ = state;
  if (coreInited_) {
    hasFirstActiveStateCall_ = true;
    if (state) {
      onResume();
    } else {
      onPause();
    }
  }
  nComm_->setActiveState(state);
}

void BaseCore::onQuit() {
  for (const auto& storage : storages_) storage->finishSaves();
}

void BaseCore::onResume() {
  if (!coreInited_) return;
  const auto storages = encStorage_;
  for (const auto& [name, storage] : storages) storage->onResume();
}

// --- components ---

components::GameLib& BaseCore::getGameLib() {
  return static_cast<components::GameLib&>(nComm_->getComponent(NComm::COMP_GAME_LIB));
}
components::Store& BaseCore::getStore() {
  return static_cast<components::Store&>(nComm_->getComponent(NComm::COMP_STORE));
}
components::Social& BaseCore::getSocial() {
  return static_cast<components::Social&>(nComm_->getComponent(NComm::COMP_SOCIAL));
}
Misc& BaseCore::getMisc() { return static_cast<Misc&>(nComm_->getComponent(NComm::COMP_MISC)); }
Ads& BaseCore::getAds() { return static_cast<Ads&>(nComm_->getComponent(NComm::COMP_ADS)); }
components::BaseComp& BaseCore::getCust() { return nComm_->getComponent(NComm::COMP_CUST); }
components::Network& BaseCore::getNetwork() {
  return static_cast<components::Network&>(nComm_->getComponent(NComm::COMP_NETWORK));
}
components::Auth& BaseCore::getAuth() { return static_cast<components::Auth&>(nComm_->getComponent(NComm::COMP_AUTH)); }
std::unique_ptr<components::BaseComp> BaseCore::getCustComponent(int comp, NComm& nc) { return nullptr; }

// --- what the device is ---

const PlatformCapabilities& BaseCore::caps() const {
  if (!pCap_) throw std::runtime_error("The device's hardware is not known yet");
  return *pCap_;
}

Text BaseCore::getQualityTag() { return getAssetBundleManager().getQualityTag(); }
bool BaseCore::isPlatformTV() const { return caps().isTV; }
bool BaseCore::isPlatformWatch() const { return caps().isWatch; }
bool BaseCore::isPlatformTablet() const { return caps().isTablet; }
bool BaseCore::isPlatformTabletSmall() const { return caps().isTabletSmall; }
bool BaseCore::isPlatformAutomotive() const { return caps().isAutomotive; }
bool BaseCore::platformHasVirtualNavBar() const { return caps().hasVirtualNavBar; }
bool BaseCore::isPlatformConsole() const { return platform_ == Platform::WSA ? WSA::isPlatformConsole : isConsole_; }

bool BaseCore::platformHasShareCapability() {
  switch (platform_) {
    case Platform::iOS:
      return !isPlatformTV();
    case Platform::Android:
      return !isPlatformTV() && !isPlatformAutomotive() && !isPlatformWatch();
    case Platform::WSA:
      return !isPlatformConsole();
    case Platform::ThirdParty:
      return storeVariant_ != Misc::PLATFORM_VARIANT_FACEBOOK;
    case Platform::Tizen:
      return false;
    case Platform::OSX:
    case Platform::Switch:
    case Platform::Other:
      break;
  }
  return true;
}

bool BaseCore::isPlatformWeb() const {
  return platform_ == Platform::ThirdParty && Runtime::get().player == Runtime::Player::Web;
}

bool BaseCore::shouldCheckPlatformResolution() const { return platform_ == Platform::OSX; }

bool BaseCore::isPlatformStandalone() const {
  switch (platform_) {
    case Platform::OSX:
      return true;
    case Platform::ThirdParty:
      return storeVariant_ == Misc::PLATFORM_VARIANT_FACEBOOK;
    case Platform::WSA:
      return !WSA::isPhone && !WSA::isTouch && !WSA::isPlatformConsole;
    default:
      return false;
  }
}

bool BaseCore::isPlatformFacebook() const {
  return platform_ == Platform::ThirdParty && gamesVariant_ == Misc::PLATFORM_VARIANT_FACEBOOK;
}

bool BaseCore::isVariantAmazon(int variant) const {
  return platform_ == Platform::Android && variant == Misc::PLATFORM_VARIANT_AMAZON;
}

bool BaseCore::mustShowQuitButton() const { return platform_ == Platform::WSA && !WSA::isPhone; }
bool BaseCore::shouldQuitOnBack() const { return platform_ != Platform::ThirdParty; }
bool BaseCore::mustShowQuitConfirmation() const { return mustShowQuitButton() || platform_ == Platform::OSX; }

void BaseCore::onSetWatchOrientation() {
  Runtime::get().portraitOnly = true;
  Runtime::get().neverSleeps = true;
}

// --- rating ---

void BaseCore::isRateAvailable(Action<bool> cb) {
  if (rateAvailable_) {
    cb(true);
    return;
  }
  getMisc().isRateAvailable([this, cb = std::move(cb)](bool available, bool native, bool oneTime) {
    if (native) {
      rateAvailable_ = available;
      rateNative_ = true;
      cb(available);
    } else if (oneTime) {
      checkOneTimeRateAvailable(cb, MISC_STORAGE_NAME);
    } else {
      getPackageVersion([this, cb](Text version) {
        if (!version) {
          checkOneTimeRateAvailable(cb, MISC_STORAGE_NAME);
          return;
        }
        rateVersion_ = version;
        rateAvailable_ = getMiscStorage().get(PREF_RATED_V, Json()) != Json(*version);
        cb(rateAvailable_);
      });
    }
  });
}

void BaseCore::checkOneTimeRateAvailable(Action<bool> cb, const std::string& stor) {
  const Json stamp = getStorage(stor).get(PREF_RATED_T, Json());
  const int64_t ratedAt = stamp.isInteger() ? stamp.asInt64() : 0;
  rateAvailable_ =
      ratedAt == 0 || base::Clock::unixSeconds() - fromStamp(ratedAt) >= RATE_MIN_TIME_DAYS * SECONDS_PER_DAY;
  cb(rateAvailable_);
}

void BaseCore::rate(const MarketInfo& mi) {
  if (!rateAvailable_) return;
  rateAvailable_ = false;
  if (rateNative_) {
    getMisc().nativeRate(mi);
    return;
  }
  const bool needsParameter = platform_ == Platform::iOS && isPlatformTV();
  getStore().openStorePage(mi, false, false, needsParameter ? Text("action=write-review") : Text());
  saveRateData();
}

void BaseCore::saveRateData() {
  Storage2& storage = getMiscStorage();
  storage.set(PREF_RATED_V, rateVersion_ ? Json(*rateVersion_) : Json());
  storage.set(PREF_RATED_T, toStamp(base::Clock::unixSeconds()));
  storage.commit();
}

// --- in-app store ---

std::string BaseCore::getInAppStoreAvailabilityError() const {
  return platform_ == Platform::iOS || platform_ == Platform::OSX
             ? "In-App purchases have been disabled. They can be re-enabled from the Settings app."
             : "In-App purchases disabled.";
}

void BaseCore::getProductData(const StoreProductRequestInfo& spri,
                              std::function<void(std::shared_ptr<StoreProduct>, Text)> cb) {
  getStore().getStoreAvailability([this, spri, cb = std::move(cb)](bool available) {
    if (!available) {
      cb(nullptr, getInAppStoreAvailabilityError());
      return;
    }
    getStore().getProduct(
        spri,
        [spri, cb](std::shared_ptr<StoreProduct> product) {
          if (!product) return cb(nullptr, INAPP_ERROR_NO_PRODUCTS);
          product->userData = spri.userData;
          cb(std::move(product), {});
        },
        [cb] { cb(nullptr, INAPP_ERROR_CONNECT); });
  });
}

void BaseCore::getProductsData(const std::vector<StoreProductRequestInfo>& spri,
                               std::function<void(std::optional<Products>, Text)> cb) {
  getStore().getStoreAvailability([this, spri, cb = std::move(cb)](bool available) {
    if (!available) {
      cb({}, getInAppStoreAvailabilityError());
      return;
    }
    getStore().getProducts(
        spri,
        [spri, cb](const std::vector<std::shared_ptr<StoreProduct>>& list) {
          if (list.empty()) return cb({}, INAPP_ERROR_NO_PRODUCTS);
          Products products;
          for (const auto& product : list) {
            for (const StoreProductRequestInfo& asked : spri) {
              if (asked.productId == product->productId) product->userData = asked.userData;
            }
            products[product->productId] = product;
          }
          cb(std::move(products), {});
        },
        [cb] { cb({}, INAPP_ERROR_CONNECT); });
  });
}

void BaseCore::buyProduct(const StoreProduct& product) { getStore().pay(product); }
void BaseCore::buyOutProduct() { getStore().payOutProduct(); }

void BaseCore::restorePurchases() {
  getStore().getStoreAvailability([this](bool available) {
    if (available) {
      getStore().restore();
    } else {
      onInAppCallback(false, "", false, nullptr, [] {});
    }
  });
}

void BaseCore::initInAppCallback() {
  if (hasInAppCallback_) return;
  hasInAppCallback_ = true;
  consumableProducts_ = getConsumableInAppProducts();
  getStore().initListener(
      [this](std::shared_ptr<StoreTransaction> transaction) { onTransaction(std::move(transaction)); },
      [this](std::shared_ptr<StoreProduct> product) { onInAppOutProduct(product->productId, product->price); });
}

void BaseCore::onTransaction(std::shared_ptr<StoreTransaction> transaction) {
  const std::string id = transaction->productId.value_or("");
  const bool consumable = std::any_of(consumableProducts_.begin(), consumableProducts_.end(),
                                      [&](const StoreProductRequestInfo& each) { return each.productId == id; });
  const Action<> finish = [this, transaction, consumable] { getStore().finishTransaction(*transaction, consumable); };
  switch (transaction->state) {
    case StoreTransaction::STATE_OK:
      return onInAppCallback(true, id, false, transaction, finish);
    case StoreTransaction::STATE_ERROR:
      return onInAppCallback(false, id, false, nullptr, finish);
    case StoreTransaction::STATE_RESTORED:
      return onInAppCallback(true, id, true, transaction, finish);
    default:
      return;  // still under way
  }
}

std::vector<components::StoreProductRequestInfo> BaseCore::getConsumableInAppProducts() {
  throw std::runtime_error("BaseCore.getConsumableInappProducts() not implemented");
}

void BaseCore::onInAppCallback(bool status, const std::string& id, bool restored,
                               std::shared_ptr<StoreTransaction> transaction, Action<> finishTRCB) {
  finishTRCB();
}

void BaseCore::onInAppOutProduct(const std::string& id, const std::string& price) { buyOutProduct(); }

void BaseCore::openStorePage(bool openInEmbeddedWindow, bool openAppIfInstalled, const MarketInfo& mi) {
  getStore().openStorePage(mi, openInEmbeddedWindow, openAppIfInstalled, {});
}

MarketInfo BaseCore::getMarketInfo(const Text& protocol, const Text& iOSId, const Text& OSXId, const Text& androidId,
                                   const Text& fbId, const Text& fbNamespace, const Text& tizenId,
                                   const Text& uwpMarketId, const Text& webUrl) const {
  switch (platform_) {
    case Platform::iOS:
      return MarketInfo(MarketInfo::STORE_APPLE, protocol, iOSId);
    case Platform::OSX:
      return MarketInfo(MarketInfo::STORE_APPLE, protocol, OSXId);
    case Platform::WSA:
      return MarketInfo(MarketInfo::STORE_WSA, protocol, uwpMarketId);
    case Platform::Tizen:
      return MarketInfo(MarketInfo::STORE_TIZEN, androidId, tizenId);
    case Platform::Android:
      return MarketInfo(storeVariant_ == Misc::PLATFORM_VARIANT_AMAZON    ? MarketInfo::STORE_AMAZON
                        : storeVariant_ == Misc::PLATFORM_VARIANT_SAMSUNG ? MarketInfo::STORE_SAMSUNG
                                                                          : MarketInfo::STORE_PLAY,
                        androidId);
    case Platform::ThirdParty:
      if (storeVariant_ == Misc::PLATFORM_VARIANT_FACEBOOK) {
        return MarketInfo(MarketInfo::STORE_FB, fbId, fbNamespace);
      }
      return MarketInfo(MarketInfo::STORE_WEB, webUrl);
    case Platform::Other:
      return MarketInfo(MarketInfo::STORE_WEB, webUrl);
    case Platform::Switch:
      break;
  }
  throw std::runtime_error("Unknown platform");
}

// --- consent, alerts and forwarders ---

void BaseCore::changeConsent(std::function<void(bool, int)> cb) {
  if (!requireConsent_) throw std::runtime_error("Consent is not required");
  getAds().changeConsent([this, cb = std::move(cb)](bool status, int consent) {
    if (cb) cb(status, consent);
    const bool nonPersonalised = consent == Ads::CONSENT_NON_PERSONALIZED;
    if (nonPersonalised == consentNPA_) return;
    consentNPA_ = nonPersonalised;
    onConsentChanged(consentNPA_);
  });
}

void BaseCore::openUrl(const std::string& url) { getMisc().openUrl(url); }
void BaseCore::showToast(const std::string& text) { getMisc().showToast(text); }
void BaseCore::getPackageVersion(Action<Text> cb) { getMisc().getPackageVersion(std::move(cb)); }
void BaseCore::setActivityCallback(Action<bool> cb) { getMisc().setActivityCB(std::move(cb)); }

void BaseCore::showAlert(const Text& title, const Text& msg, const Text& okBut, const Text& cancelBut,
                         Action<bool> cb) {
  if (genericAlertCB_) {
    notify(genericAlertCB_, title, msg, std::nullopt);
  } else {
    getMisc().showAlert(title, msg, okBut, cancelBut, std::move(cb));
  }
}

void BaseCore::wwwRequest(const std::string& url, const Text& postData, const Fields& headers, WebResult onResult) {
  nComm_->onWebRequest(url, postData, headers, std::move(onResult));
}

void BaseCore::wwwRequest(const std::string& url, const std::optional<Fields>& form, WebResult onResult) {
  nComm_->onWebRequest(url, form, std::move(onResult));
}

}  // namespace NativeComm
