#pragma once

#include <cstdint>
#include <map>
#include <memory>

#include "NativeComm/InitialSceneLoader.h"
#include "NativeComm/NComm.h"
#include "NativeComm/Types.h"
#include "NativeComm/components/GameLibRecords.h"
#include "NativeComm/components/MiscRecords.h"
#include "NativeComm/components/StoreRecords.h"
#include "base/OrderedMap.h"

namespace NativeComm {

namespace assets {
class AssetBundleManager;
}
namespace components {
class Ads;
class Auth;
class GameLib;
class Misc;
class Network;
class Social;
class Store;
}  // namespace components
namespace fb {
class FBRequestManager;
}
namespace storage2 {
class BaseStorageProvider;
class CloudStorage2;
class Storage2;
}  // namespace storage2

// The platform core, from which the game core derives. It owns the message hub, the storages and the bundle manager,
// walks the platform's start-up step by step, and offers one facade for the platform's services.
class BaseCore {
 public:
  enum class LoginStatus { Signed = 0, NotSigned = 1, Error = 2 };
  enum class GameService { None = 0, Play = 1, GameCenter = 2, GameCircle = 3, XBox = 4, Facebook = 5, Samsung = 6 };
  using User = components::gamelib::User;
  using Achievement = components::gamelib::Achievement;
  using AchievementPtr = std::shared_ptr<Achievement>;
  using Score = components::gamelib::Score;
  using StoreProduct = components::StoreProduct;
  using StoreProductRequestInfo = components::StoreProductRequestInfo;
  using StoreTransaction = components::StoreTransaction;
  using FBLoginData = components::misc::FBLoginData;
  using FBRequestData = components::misc::FBRequestData;
  using Platform = NComm::Platform;
  using Products = base::OrderedMap<std::shared_ptr<StoreProduct>>;  // by product id

  static constexpr const char* MISC_STORAGE_NAME = "msk";
  static constexpr const char* INAPP_ERROR_CONNECT = "Could not connect to server. Please try again later.";
  static constexpr const char* INAPP_ERROR_NO_PRODUCTS = "Error retrieving products. Please try again later.";
  static constexpr const char* PREF_INITIAL_GAMES_LOGIN = "__intglog";
  static constexpr const char* PREF_RATED_V = "__rtd_v";
  static constexpr const char* PREF_RATED_T = "__rtd_t";
  static constexpr int RATE_MIN_TIME_DAYS = 21;

  explicit BaseCore(bool isEditorContext);
  virtual ~BaseCore();
  BaseCore(const BaseCore&) = delete;
  BaseCore& operator=(const BaseCore&) = delete;

  // --- start-up (BaseCore.cpp) ---

  using InitialSceneLoaderCB = std::function<std::unique_ptr<InitialSceneLoader>()>;
  // (percent, none, none); (0, how to allow mobile data, none); (-1, none, error), after which the load may be
  // restarted.
  using InitialSceneProgressCB = std::function<void(int progress, Action<> confirm, Text error)>;

  virtual void initCore(Action<> initCB, InitialSceneLoaderCB initialSceneLoaderCB,
                        InitialSceneProgressCB initialSceneLoaderProgress);
  virtual void initCore(Action<> initCB);
  void setShouldInitGameServices(int photoSize, int gameServicesLoginTimeoutInSecs);
  void setInitialGamesServicesLogin(bool initialLogin) { doInitialGamesServicesLogin_ = initialLogin; }
  void startInitialSceneLoad();
  bool isCoreInitialized() const { return coreInited_; }
  assets::AssetBundleManager& getAssetBundleManager();

  // --- services (core/BaseCoreServices.cpp) ---

  // Storages live as long as the core. A name that is taken throws.
  storage2::Storage2& initStorage(const std::string& name, const Text& pass, bool isLegacyRW);
  // With `useTransactionsLog` it is a CloudLogStorage2.
  storage2::CloudStorage2& initCloudStorage(const std::string& name, const Text& pass, bool useTransactionsLog,
                                            std::vector<std::shared_ptr<storage2::BaseStorageProvider>> providers,
                                            bool isLegacyRW);
  storage2::Storage2& getStorage(const std::string& name);  // throws when there is none
  bool isSaveLost() const;                                  // the latest one of any storage
  storage2::Storage2& getMiscStorage() { return getStorage(MISC_STORAGE_NAME); }

  void setActiveState(bool state);
  void onQuit();  // after the last pause: the player's files are written before the process ends
  bool isLive() const { return isLv_; }
  virtual void onResume();
  virtual void onPause() {}

  NComm& getNComm() { return *nComm_; }
  components::GameLib& getGameLib();
  components::Store& getStore();
  components::Social& getSocial();
  components::Misc& getMisc();
  components::Ads& getAds();
  components::BaseComp& getCust();
  components::Network& getNetwork();
  components::Auth& getAuth();
  // The game's own component; none by default.
  virtual std::unique_ptr<components::BaseComp> getCustComponent(int comp, NComm& nc);

  // What the device is. Known once the start-up has asked for its hardware.
  Platform getPlatform() const { return platform_; }
  int getStoreVariant() const { return storeVariant_; }
  int getGamesVariant() const { return gamesVariant_; }
  bool isStoreAPIAvailable() const { return isStoreAPIAv_; }
  const std::optional<components::misc::ConnectedDisplayInfo>& getConnectedDisplayInfo() const {
    return connectedDisplayInfo_;
  }
  const Text& getEditorTargetPlatform() const { return editorTargetPlatform_; }
  Text getQualityTag();
  bool isPlatformTV() const;
  bool isPlatformWatch() const;
  bool isPlatformTablet() const;
  bool isPlatformTabletSmall() const;
  bool isPlatformAutomotive() const;
  bool platformHasVirtualNavBar() const;
  bool isPlatformConsole() const;
  virtual bool platformHasShareCapability();
  bool isPlatformWeb() const;
  bool shouldCheckPlatformResolution() const;
  bool isPlatformStandalone() const;
  bool isPlatformFacebook() const;
  bool isVariantAmazon(int variant) const;
  bool mustShowQuitButton() const;
  bool shouldQuitOnBack() const;
  bool mustShowQuitConfirmation() const;
  virtual void onSetWatchOrientation();

  bool isBackActionEnabled() const { return backActionEnabled_; }
  void setBackActionEnabled(bool enabled) { backActionEnabled_ = enabled; }

  // Rating.
  void isRateAvailable(Action<bool> cb);
  void checkOneTimeRateAvailable(Action<bool> cb, const std::string& stor);
  void rate(const MarketInfo& mi);
  void saveRateData();

  // In-app store.
  void getProductData(const StoreProductRequestInfo& spri,
                      std::function<void(std::shared_ptr<StoreProduct> product, Text error)> cb);
  void getProductsData(const std::vector<StoreProductRequestInfo>& spri,
                       std::function<void(std::optional<Products> products, Text error)> cb);
  std::string getInAppStoreAvailabilityError() const;
  virtual void buyProduct(const StoreProduct& product);
  void buyOutProduct();  // goes on with a purchase that began outside the game
  void restorePurchases();
  void initInAppCallback();
  virtual std::vector<StoreProductRequestInfo> getConsumableInAppProducts();
  // `id` is empty when no product is known, the transaction is none when it failed. Run `finishTRCB` once the purchase
  // has been handed out.
  virtual void onInAppCallback(bool status, const std::string& id, bool restored,
                               std::shared_ptr<StoreTransaction> transaction, Action<> finishTRCB);
  virtual void onInAppOutProduct(const std::string& id, const std::string& price);
  void openStorePage(bool openInEmbeddedWindow, bool openAppIfInstalled, const MarketInfo& mi);
  MarketInfo getMarketInfo(const Text& protocol, const Text& iOSId, const Text& OSXId, const Text& androidId,
                           const Text& fbId, const Text& fbNamespace, const Text& tizenId, const Text& uwpMarketId,
                           const Text& webUrl) const;

  // Consent to personalised advertising.
  bool requiresConsent() const { return requireConsent_; }
  bool getConsentNPA() const { return consentNPA_; }  // the player wants none that is personalised
  bool hasRequestedConsent() const { return consentRequested_; }
  void changeConsent(std::function<void(bool status, int consent)> cb);
  virtual bool shouldRequestConsent() { return true; }
  virtual void onConsentChanged(bool consentNPA) {}

  void setOnUpdateCB(Action<> cb) { nComm_->setOnUpdateCB(std::move(cb)); }
  void openUrl(const std::string& url);
  void showToast(const std::string& text);
  void getPackageVersion(Action<Text> cb);
  void setActivityCallback(Action<bool> cb);
  using GenericAlertCB = std::function<void(Text title, Text message, Text picture)>;
  void setGenericAlertCB(GenericAlertCB cb) { genericAlertCB_ = std::move(cb); }
  void showAlert(const Text& title, const Text& msg, const Text& okBut, const Text& cancelBut, Action<bool> cb);
  void wwwRequest(const std::string& url, const Text& postData, const Fields& headers, WebResult onResult);
  void wwwRequest(const std::string& url, const std::optional<Fields>& form, WebResult onResult);

  // --- game services (core/BaseCoreGames.cpp) ---

  virtual bool hasGameServices() { return hGameServices_ && doInitGameServices_; }
  GameService getGamesServiceType();
  bool isLoggedInGameServices() const { return lastLoginStatus_ == LoginStatus::Signed; }
  bool hasGameServicesLoginError() const { return lastLoginStatus_ == LoginStatus::Error; }
  bool canTryLoginOnLoginError() const;
  void gamesServicesLogin();
  void gamesServicesLogout();
  void gamesServicesToggleLogin(Action<> cb);
  void gamesServicesSendEvent(const std::string& name, const Json& dimensions, const Json& measurements, int inc);
  void gamesServicesSetPresence(bool activeInTitle, const std::string& pId, const std::vector<std::string>& tokens);
  void setShowScoresAchievementsCallback(Action<std::string> sscb, Action<> showAchievementsCB);
  void showScores(const std::string& lbId);
  virtual void showAchievements(Action<bool> cb);
  void getAchievements(std::function<void(User user, List<AchievementPtr> achievements)> achievements,
                       std::function<void(std::string id, Text image)> achievementsImagesCB);
  const std::map<std::string, AchievementPtr>* getAchievements() const;  // those of the signed-in player, once loaded
  void cancelGetAchievementsImages();
  void getScores(
      const std::string& leaderboardId, bool friends, int skip, int limit,
      std::function<void(bool status, bool hasMore, std::optional<Score> currentScore, List<Score> scores)> cb);
  void submitScore(const std::string& leaderboardId, int64_t score, bool isLegacy);
  bool reportAchievement(const std::string& achievementId, const Text& fbAchievementId, int progress, bool useLegacyAPI,
                         Action<bool> cb);
  void setReportAchievementCB(Action<AchievementPtr> cb) { reportAchievementCB_ = std::move(cb); }
  virtual void onReportAchievement(AchievementPtr ach);
  virtual std::string getWSAAchievementsEventPrefix();
  User getGameServicesUserProfile();
  void gamesServicesShowUserProfile(const std::string& id);
  bool canShowGamesServicesUserProfile();
  void setGamesServicesLoginStatusCB(Action<bool> cb) { gamesServicesLoginStatusCB_ = std::move(cb); }
  virtual void onGSLoginStatus(LoginStatus status, bool willLoadAchievementsLater);
  virtual void callGamesServicesLoginStatusCB(LoginStatus status);
  virtual void onGSUserForcedSignIn(User user);
  virtual void onGSUserForcedSignOut(User user);
  virtual void onGSShowError();
  bool gamesServicesSingleLeaderboardsAndAchievementsButton() const;
  bool gamesServicesShouldDisableGameButtons() const { return true; }
  bool mustShowGamesServicesLoginLogoutButtons();
  bool gamesServicesLogoutButtonChangesUser() const { return platform_ == Platform::WSA; }
  bool showScoresFriendsButton() const { return platform_ == Platform::WSA; }

  // --- Facebook (core/BaseCoreFacebook.cpp) ---

  bool isFBLoggedIn(bool checkFriendsPerm, bool checkPublishPerm);
  User getFBUserProfile();
  void fbLogin(bool needsFriendsPerm, bool needsPublishPerm);
  void fbLogout();
  void fbGetFriends(Action<List<std::string>> cb);
  using InviteCB = std::function<void(bool success, Text error, List<std::string> recipients, Text appId, Text userId)>;
  virtual void fbInvite(const Text& title, const Text& message, InviteCB cb);
  void fbShare(const std::string& url, Action<bool> cb);
  void fbShare(const Achievement& achievement, Action<bool> cb);
  void setFBLoginCB(Action<FBLoginData> cb, Action<> onFBAskLoginCB, bool suppressReqCallbacks);
  void suppressFBAskLoginAndRequestData(bool suppress);
  bool isFBAskLoginAndRequestDataSuppressed() const { return fbAskReqCallbackSuppressed_; }
  void checkOnFBAskLogin();
  void checkOnFBRequestData();
  void checkOnFBRequestsCompletedData();
  void onFBRequestsCompleted(const std::string& text);
  void runFBRequestData(const std::vector<FBRequestData>& list);
  fb::FBRequestManager& getFBRequestManager();
  bool isFBBackendAvailable() const;
  bool isFBBackendDiverted() const;
  bool isFBRequestsAvailable() const;

  // Of the cloud storages without item logs.
  virtual void onCloudStorageDataUpdated(storage2::CloudStorage2& st, bool userChanged) {}
  virtual void onCloudStorageHasConflict(storage2::CloudStorage2& st, const Json& newData) {}

 protected:
  // Puts another hub into the place of the platform's own, before the first message: a store of one's own, or a test.
  void setNComm(std::unique_ptr<NComm> nComm);

 private:
  // The steps of the start-up; each begins in the answer to the one before.
  void askStoreAPI(Action<> initCB);
  void askHardware(Action<> initCB);
  void askVariant(Action<> initCB);
  void askGameServices(Action<> initCB);
  void askCloudStorage(Action<> initCB);
  void loadStorages(bool isCloudSyncAvailable, Action<> initCB);
  void askDisplay(Action<> initCB);
  void onCoreInited(Action<> cb);
  void initGameServices(int photoSize);
  void onLoginStatus(int status, bool forcedSign, const User& oldUser, bool userInitiated);
  void onSignedIn(bool forcedSign, const User& user);
  bool checkInitialGamesServicesLogin();
  void initGamesLogin2(bool check);
  void dropShowRequests();
  void setCloudStorageUserInfo(const User& user);
  void startCloudStorageInitialLoad(Action<> cb, const User& user);
  void onInitialStorageLoad();
  void callCoreInitCallback(Action<> cb);
  void callCoreInitAfterInitialSceneLoad();
  void onCoreFinallyInited(Action<> cb);
  void requestConsent(Action<> cb);
  void onCoreFinallyInited2(const Action<>& cb);
  // Says in the log what the start-up waits for when it takes long.
  void nowWaitingFor(std::string what);

  void onTransaction(std::shared_ptr<StoreTransaction> transaction);
  void onFBLogin(const FBLoginData& login);
  void onFBCompletedText(const std::string& text);
  const PlatformCapabilities& caps() const;
  bool showsOwnScoresScreen() const;
  void checkCoreInited() const;

  std::unique_ptr<NComm> nComm_;
  Platform platform_;
  bool isConsole_;
  bool inCoreInit_ = false;
  bool coreInited_ = false;
  bool isLv_ = false;                     // the application is active
  bool hasFirstActiveStateCall_ = false;  // a resume or a pause was delivered since the platform's part was through
  bool backActionEnabled_ = true;
  int waitIndex_ = 0;

  // What the platform answered.
  bool isStoreAPIAv_ = false;
  std::unique_ptr<PlatformCapabilities> pCap_;
  int storeVariant_ = 0;
  int gamesVariant_ = 0;
  bool hGameServices_ = false;
  std::optional<components::misc::ConnectedDisplayInfo> connectedDisplayInfo_;
  Text editorTargetPlatform_;

  // Storages, in the order in which they were registered.
  std::vector<std::unique_ptr<storage2::Storage2>> storages_;
  base::OrderedMap<storage2::Storage2*> encStorage_;
  base::OrderedMap<storage2::CloudStorage2*> cloudEncStorage_;
  int checkInitialStorageLoadNum_ = 0;
  Action<> coreInitCallback_;
  bool coreInitCallbackCalled_ = false;  // the cloud storages are through

  // The first scene's bundle.
  std::unique_ptr<assets::AssetBundleManager> assetBundleManager_;
  InitialSceneLoaderCB initialSceneLoaderCB_;
  InitialSceneProgressCB initialSceneLoaderProgress_;
  std::unique_ptr<InitialSceneLoader> iSceneLoader_;
  bool iSceneDefaultsSet_ = false;
  bool initialSceneIsLoading_ = false;
  bool iSceneDone_ = false;
  Action<> iSceneCoreCB_;

  bool consentRequested_ = false;
  bool requireConsent_ = false;
  bool consentNPA_ = false;
  bool coreFinally2Called_ = false;

  // Rating, store, alerts.
  bool rateAvailable_ = false;
  bool rateNative_ = false;
  Text rateVersion_;
  bool hasInAppCallback_ = false;
  std::vector<StoreProductRequestInfo> consumableProducts_;
  GenericAlertCB genericAlertCB_;

  // Game services.
  bool doInitGameServices_ = false;
  int gameServicesPhotoSize_ = 0;
  int gameServicesLoginTimeoutInSecs_ = 0;
  bool doInitialGamesServicesLogin_ = true;
  LoginStatus lastLoginStatus_ = LoginStatus::NotSigned;
  Text showLeaderboardId_;  // to show once the login that it needs succeeds
  std::optional<Action<bool>> tryShowAchievementsCB_;
  std::optional<std::map<std::string, AchievementPtr>> achievements_;
  std::string achievementsUserId_;
  Action<std::string> showScoresCB_;
  Action<> showAchievementsCB_;
  Action<bool> gamesServicesLoginStatusCB_;
  Action<> toggleLoginCB_;
  Action<AchievementPtr> reportAchievementCB_;

  // Facebook.
  Action<FBLoginData> fbLoginCB_;
  bool fbLoginCBAdded_ = false;
  Action<> onFBAskLoginCB_;
  bool fbAskReqCallbackSuppressed_ = false;
  bool hasFBAskLogin_ = false;
  List<FBRequestData> fbReqData_;
  Text fbReqCompletedData_;
  std::unique_ptr<fb::FBRequestManager> fbReqManager_;
  Action<bool> fbInternalLoginCB_;
};

}  // namespace NativeComm
