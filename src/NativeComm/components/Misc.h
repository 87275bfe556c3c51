/*
 * Declares the game's end of a message channel to the platform. Public methods send a Request
 * number, and handleCommand receives a Reply number together with the id under which the caller's
 * callback was filed. Facebook adds a second level: its own sub-commands travel inside one request
 * and one reply number. The private fields hold what must survive between messages: open native
 * screens, delivery progress listeners, the last Facebook login, and Facebook events that came
 * before their listener.
 */
#pragma once

#include <map>
#include <memory>

#include "NativeComm/components/BaseComp.h"
#include "NativeComm/components/MiscRecords.h"
#include "NativeComm/components/UserInfo.h"
#include "base/OrderedMap.h"

namespace NativeComm::components {

// Every platform service that has no component of its own: alerts, hardware facts, notifications, packed and delivered
// assets, rating, secure values. Facebook runs through it as well.
class Misc : public BaseComp {
 public:
  // getPlatformVariant hands on both numbers of the reply unchecked, so a callback should cope
  // with values outside this list.
  static constexpr int PLATFORM_VARIANT_NONE = 0;
  static constexpr int PLATFORM_VARIANT_PLAY = 1;
  static constexpr int PLATFORM_VARIANT_AMAZON = 2;
  static constexpr int PLATFORM_VARIANT_APPWORLD = 3;
  static constexpr int PLATFORM_VARIANT_FACEBOOK = 4;
  static constexpr int PLATFORM_VARIANT_SAMSUNG = 5;
  // Values for the vibrateType of vibrate(), which forwards the number without checking it.
  static constexpr int VIBRATE_TYPE_LIGHT = 1;
  static constexpr int VIBRATE_TYPE_MEDIUM = 2;
  static constexpr int VIBRATE_TYPE_HEAVY = 3;
  static constexpr int VIBRATE_TYPE_SELECTION = 4;
  static constexpr int VIBRATE_TYPE_NOTIFICATION_ERROR = 5;
  static constexpr int VIBRATE_TYPE_NOTIFICATION_SUCCESS = 6;
  static constexpr int VIBRATE_TYPE_NOTIFICATION_WARNING = 7;

  // These numbers go over the channel as they are, so changing one breaks the agreement with the
  // receiving side.
  enum Request {
    MISC_UPGRADED = 1,
    MISC_ALERT = 2,
    MISC_GET_PLATFORM_VARIANT = 3,
    MISC_PLATFORM_HARDWARE = 4,
    MISC_TOAST = 5,
    MISC_GET_PACKAGE_VERSION = 6,
    MISC_OPEN_URL = 7,
    MISC_SCHEDULE_NOTIFICATION = 8,
    MISC_STOP_NOTIFICATION = 9,
    MISC_LOAD_ASSET_DATA = 10,
    MISC_LOAD_ON_DEMAND_ASSET = 11,
    MISC_UNLOAD_ON_DEMAND_ASSET = 12,
    MISC_FB_COMMAND = 13,
    MISC_RATE_AVAILABLE = 14,
    MISC_NATIVE_RATE = 15,
    MISC_VIBRATE = 16,
    MISC_CONNECTED_DISPLAY_INFO = 17,
    MISC_ASK_NOTIFICATION_PERM = 18,
    MISC_SET_BADGE = 19,
    MISC_GET_NOTIFICATION_PARAM = 20,
    MISC_GET_REFERER = 21,
    MISC_TOGGE_BACK_BUTTON_GESTURES = 22,
    MISC_GET_OPEN_URI = 23,
    MISC_SAVE_SECURE = 24,
    MISC_GET_SECURE = 25,
    MISC_ON_DEMAND_ASK_CONFIRM = 26,
  };
  // Numbered independently of Request: an alert is asked for with 2 and answered with 3. Never use
  // one enum in place of the other.
  enum Reply {
    R_MISC_UPGRADED = 1,
    // Answers no request; it goes to the listener of setActivityCB and its request id is unused.
    R_MISC_ACTIVITY = 2,
    R_MISC_ALERT = 3,
    R_MISC_GET_PLATFORM_VARIANT = 4,
    R_MISC_PLATFORM_HARDWARE = 5,
    R_MISC_GET_PACKAGE_VERSION = 6,
    R_MISC_LOAD_ASSET_DATA = 7,
    R_MISC_LOAD_ON_DEMAND_ASSET = 8,
    R_MISC_FB_COMMAND = 9,
    R_MISC_RATE_AVAILABLE = 10,
    R_MISC_CONNECTED_DISPLAY_INFO = 11,
    R_MISC_GET_NOTIFICATION_PARAM = 12,
    R_MISC_GET_REFERER = 13,
    R_MISC_GET_OPEN_URI = 14,
    R_MISC_SAVE_SECURE = 15,
    R_MISC_GET_SECURE = 16,
  };
  enum FBCommand {  // of MISC_FB_COMMAND and its reply
    FB_REQUEST = 1,
    FB_INIT_LOGIN = 2,
    FB_LOGIN = 3,
    FB_SHARE = 4,
    // This one, FB_REQUEST_DATA and FB_REQUESTS_COMPLETED are handled as events without a filed
    // callback, and are held back until a listener exists.
    FB_LOGIN_ASK = 5,
    FB_REQUEST_DATA = 6,
    FB_REQUEST_DELETE = 7,
    FB_REPORT_ACHIEVEMENT = 8,
    FB_SET_SCORE = 9,
    FB_REQUESTS_COMPLETED = 10,
    FB_GET_USER_DATA = 11,
    FB_GET_FRIENDS = 12,
  };

  using BaseComp::BaseComp;
  void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) override;

  // --- facts ---
  void checkUpgraded(Action<bool> state);
  void getPlatformVariant(std::function<void(int storeVariant, int gamesVariant)> cb);
  void getPlatformHardware(Action<PlatformCapabilities> cb);
  void getPackageVersion(Action<Text> cb);
  // The callback gets none both when the reply reports failure and when the description can't be
  // read.
  void getConnectedDisplayInfo(Action<std::optional<misc::ConnectedDisplayInfo>> cb);
  // When ok is false the referrer is none, even if the reply carried a text.
  void getReferer(std::function<void(bool ok, Text referrer)> cb);
  void getOpenAppUri(Action<Text> cb);  // the address that opened the game; none when it isn't a valid one

  // --- the player's attention ---
  void showAlert(const Text& title, const Text& msg, const Text& okBut, const Text& cancelBut, Action<bool> okPressed);
  void showToast(const std::string& t);
  void openUrl(const std::string& url);
  // The amplitude belongs to the first duration; the second duration is the one to use without
  // amplitude.
  void vibrate(int vibrateDurationWithAmplitude, int amplitudePer, int vibrateDurationNoAmplitude, int vibrateType);
  void toggleBackButtonGestures(bool enabled);
  void isRateAvailable(std::function<void(bool available, bool native, bool oneTime)> cb);
  void nativeRate(const MarketInfo& mi);
  // There is one listener, and a new one replaces it. If it is set while a screen is already open,
  // the first thing it hears is the end.
  void setActivityCB(Action<bool> cb) { activityCB_ = std::move(cb); }  // a native screen covers the game, or ends

  // --- notifications. The ids 0 and 1 are the same one ---
  void scheduleNotification(const std::string& title, const std::string& desc, const Text& param,
                            int startAfterInSeconds, int repeatInSeconds, bool playSound, int notificationId,
                            int appBadge);
  // Pass an empty list only to name no notification; it is not the same as none.
  void stopNotification(const List<int>& ids);  // none: all of them
  void askNotificationPermission(bool willUseSound, bool willUseBadge, bool registerRemoteNotifications);
  void setBadge(int badge);
  void getNotificationParam(Action<Text> cb);

  // --- assets ---
  void loadAssetData(const std::string& name, bool isText, std::function<void(Text content, Text error)> cb);
  // progress may be empty. It is no longer called once onFinished has been.
  void loadOnDemandAsset(const std::string& tag, bool isPatch,
                         std::function<void(int progress, bool waitingForWiFi)> progress,
                         std::function<void(Text path, Text error)> onFinished);
  void unloadOnDemandAsset(const std::string& tag, bool isPatch);
  void askConfirmOnDemand();

  // --- the device's key store ---
  void saveSecure(const std::string& key, const std::string& value, bool canBackup, Action<bool> cb);
  // A value of none with supported true means that the reply succeeded but held nothing for the
  // key.
  void getSecure(const std::string& key, std::function<void(Text value, bool supported)> cb);

  // --- Facebook (MiscFacebook.cpp) ---
  enum class FB_REQ_TYPE { NONE = 0, ASKFOR = 1, SEND = 2, TURN = 3 };
  // NONE, here and in FB_REQ_TYPE, is never sent: fbRequest leaves the key out.
  enum class FB_REQ_FILTER { NONE = 0, APP_NON_USERS = 1, APP_USERS = 2 };
  using FBUsers = base::OrderedMap<misc::FBUserData>;  // by user id

  // Any may be empty. What arrived before its first listener is handed over now.
  void addFBLoginCB(Action<misc::FBLoginData> cb, Action<> askFBLoginCB,
                    Action<std::vector<misc::FBRequestData>> fbReqDataCB, Action<std::string> fbReqCompletedCB);
  // Also the path for the platform's own message, so both sources share the same holding place.
  void internalReportFBRequestsCompleted(const std::string& text);
  // A false argument skips that permission. With both false it asks only for a successful login.
  bool isFBLoggedIn(bool checkFriendsPerm, bool checkPublishPerm) const;
  // Null unless logged in, so check before use.
  gamelib::User getFBUserProfile() const;
  Text getFBAppId() const;
  Text getFBToken() const;
  // Throws when both permissions are asked for; request them one after the other. The outcome goes
  // to the listeners of addFBLoginCB, as there is no callback here.
  void fbLogin(bool needsFriendsPerm, bool needsPublishPerm);
  void fbLogout();
  // cb must be callable: without a login that has the friends permission it runs with an error
  // before this method returns.
  void fbRequest(const Text& title, FB_REQ_TYPE type, const Text& message, const Text& objectId, FB_REQ_FILTER filter,
                 const List<std::string>& recipients, const Text& data,
                 std::function<void(Text requestId, List<std::string> recipients, Text error)> cb);
  // Needs either url or all three other texts, and throws otherwise. With url given, the others
  // are ignored.
  void fbShare(const Text& url, const Text& actionType, const Text& openGraphObjectKey, const Text& openGraphObjectId,
               Action<bool> cb);
  void fbDeleteRequests(const std::vector<std::string>& requestIds);
  // Does nothing without an id or without a login that has the publish permission.
  void fbReportAchievement(const Text& achievementId);
  void fbSetScore(int score);  // always throws: no longer offered
  // The callback gets none on failure, as opposed to an empty map when no user was found.
  void fbGetUserData(const std::vector<std::string>& ids, Action<std::optional<FBUsers>> cb);
  void fbGetFriends(Action<List<std::string>> cb);

 private:
  void onActivity(bool started);
  void onOnDemandAsset(int reqId, int status, int progress, const Json& data);
  void sendFB(int subCommand, int argument, int reqId, const Json& data);
  void handleFBCommand(int subCommand, int reqId, bool ok, const Json& data);

  Action<bool> activityCB_;
  int activityCalled_ = 0;  // native screens on top of each other
  // Keyed by request id. An entry lives from loadOnDemandAsset until the final status arrives.
  std::map<int, std::function<void(int, bool)>> onDemandProgressCB_;

  // None until the first login reply. A failed login fills it too, so presence alone doesn't mean
  // logged in; ask isFBLoggedIn.
  std::optional<misc::FBLoginData> lastFBLoginData_;
  // Listeners are only ever added, so whatever they capture must live as long as this component.
  std::vector<Action<misc::FBLoginData>> fbLoginCB_;
  bool fbLoginInited_ = false;
  Action<> askFBLoginCB_;
  Action<std::vector<misc::FBRequestData>> fbReqDataCB_;
  Action<std::string> fbReqCompletedCB_;
  bool tmpAskLogin_ = false;  // what came before there was a listener
  // Holds one batch: a newer one replaces it, and so does a newer text in tmpReqCompleted_.
  List<misc::FBRequestData> tmpReqData_;
  Text tmpReqCompleted_;
};

}  // namespace NativeComm::components
