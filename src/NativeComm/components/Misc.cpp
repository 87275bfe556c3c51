/*
 * Turns method calls into numbered platform requests and hands the replies back to the callers. A
 * method that expects an answer files its callback with addCallbacks and sends the resulting id
 * along; handleCommand later fetches the callback by that id and must name the signature it was
 * filed under. Methods without an answer send the id 0. Two pieces of state outlive a call: the
 * depth of native screens, and the progress listeners of running asset deliveries, stored by
 * request id.
 */
#include "NativeComm/components/Misc.h"

#include <cctype>

#include "NativeComm/components/Data.h"
#include "NativeComm/util/MarketInfo.h"
#include "NativeComm/util/PlatformCapabilities.h"
#include "base/Log.h"

namespace NativeComm::components {

using misc::ConnectedDisplayInfo;

namespace {

// "scheme:rest" without blanks and control characters.
bool isUri(const std::string& text) {
  const size_t colon = text.find(':');
  // The scheme needs at least one character and must start with a letter: ":x" and "1a:b" both
  // fail here.
  if (colon == std::string::npos || colon == 0 || !std::isalpha(static_cast<unsigned char>(text[0]))) return false;
  for (size_t i = 0; i < text.size(); ++i) {
    // Unsigned, because the cctype functions are undefined for negative values, and a signed byte
    // above 127 would count as a control character below.
    const auto c = static_cast<unsigned char>(text[i]);
    if (c <= ' ' || c == 127) return false;
    // The stricter alphabet holds only before the first colon: "a_b:c" fails, "ab:c_d" passes.
    if (i < colon && !std::isalnum(c) && c != '+' && c != '-' && c != '.') return false;
  }
  return true;
}

}  // namespace

void Misc::checkUpgraded(Action<bool> state) { send(MISC_UPGRADED, addCallbacks(std::move(state))); }

void Misc::getPlatformVariant(std::function<void(int, int)> cb) {
  send(MISC_GET_PLATFORM_VARIANT, addCallbacks(std::move(cb)));
}

void Misc::getPlatformHardware(Action<PlatformCapabilities> cb) {
  send(MISC_PLATFORM_HARDWARE, addCallbacks(std::move(cb)));
}

void Misc::getPackageVersion(Action<Text> cb) { send(MISC_GET_PACKAGE_VERSION, addCallbacks(std::move(cb))); }

void Misc::getConnectedDisplayInfo(Action<std::optional<ConnectedDisplayInfo>> cb) {
  send(MISC_CONNECTED_DISPLAY_INFO, addCallbacks(std::move(cb)));
}

void Misc::getReferer(std::function<void(bool, Text)> cb) { send(MISC_GET_REFERER, addCallbacks(std::move(cb))); }
void Misc::getOpenAppUri(Action<Text> cb) { send(MISC_GET_OPEN_URI, addCallbacks(std::move(cb))); }

void Misc::showAlert(const Text& title, const Text& msg, const Text& okBut, const Text& cancelBut,
                     Action<bool> okPressed) {
  // Title and message keep their keys even when absent, with an empty Json as the value; the
  // button labels go through setIfGiven instead.
  Json data = Json::object({{"t", title ? Json(*title) : Json()}, {"m", msg ? Json(*msg) : Json()}});
  setIfGiven(data, "o", okBut);
  setIfGiven(data, "c", cancelBut);
  send(MISC_ALERT, addCallbacks(std::move(okPressed)), data);
}

void Misc::showToast(const std::string& t) { send(MISC_TOAST, 0, Json::object({{"t", t}})); }
void Misc::openUrl(const std::string& url) { send(MISC_OPEN_URL, 0, Json::object({{"u", url}})); }

void Misc::vibrate(int vibrateDurationWithAmplitude, int amplitudePer, int vibrateDurationNoAmplitude,
                   int vibrateType) {
  // The message has two integer slots only, so the remaining two numbers travel in the data.
  send(MISC_VIBRATE, 0, vibrateDurationWithAmplitude, amplitudePer,
       Json::object({{"v", vibrateDurationNoAmplitude}, {"t", vibrateType}}));
}

void Misc::toggleBackButtonGestures(bool enabled) { send(MISC_TOGGE_BACK_BUTTON_GESTURES, 0, enabled, 0, nullptr); }

void Misc::isRateAvailable(std::function<void(bool, bool, bool)> cb) {
  send(MISC_RATE_AVAILABLE, addCallbacks(std::move(cb)));
}

void Misc::nativeRate(const MarketInfo& mi) {
  Json data = Json::object();
  mi.exportTo(data);
  send(MISC_NATIVE_RATE, 0, data);
}

void Misc::scheduleNotification(const std::string& title, const std::string& desc, const Text& param,
                                int startAfterInSeconds, int repeatInSeconds, bool playSound, int notificationId,
                                int appBadge) {
  Json data = Json::object({{"t", title}, {"d", desc}});
  setIfGiven(data, "p", param);
  // The id travels as decimal text, 7 as "7", which is also the form stopNotification uses. Keep
  // the two alike.
  data.set("i", std::to_string(notificationId ? notificationId : 1));
  data.set("b", appBadge);
  if (playSound) data.set("s", 1);
  send(MISC_SCHEDULE_NOTIFICATION, 0, startAfterInSeconds, repeatInSeconds, data);
}

void Misc::stopNotification(const List<int>& ids) {
  // No list and an empty list differ: the first sends no data at all, the second sends "i" with
  // nothing in it.
  if (!ids) {
    send(MISC_STOP_NOTIFICATION, 0);
    return;
  }
  Json list = Json::list();
  for (const int id : *ids) list.push(std::to_string(id));
  send(MISC_STOP_NOTIFICATION, 0, Json::object({{"i", list}}));
}

void Misc::askNotificationPermission(bool willUseSound, bool willUseBadge, bool registerRemoteNotifications) {
  Json data = Json::object();
  if (registerRemoteNotifications) data.set("r", 1);
  send(MISC_ASK_NOTIFICATION_PERM, 0, willUseSound, willUseBadge, data);
}

void Misc::setBadge(int badge) { send(MISC_SET_BADGE, 0, badge, 0, nullptr); }
void Misc::getNotificationParam(Action<Text> cb) { send(MISC_GET_NOTIFICATION_PARAM, addCallbacks(std::move(cb))); }

void Misc::loadAssetData(const std::string& name, bool isText, std::function<void(Text, Text)> cb) {
  send(MISC_LOAD_ASSET_DATA, addCallbacks(std::move(cb)), isText, 0, Json::object({{"n", name}}));
}

void Misc::loadOnDemandAsset(const std::string& tag, bool isPatch, std::function<void(int, bool)> progress,
                             std::function<void(Text, Text)> onFinished) {
  // The id of the final callback also keys the progress listener. Both are stored before the
  // request goes out, so even an immediate reply finds them.
  const int reqId = addCallbacks(std::move(onFinished));
  if (progress) onDemandProgressCB_[reqId] = std::move(progress);
  send(MISC_LOAD_ON_DEMAND_ASSET, reqId, isPatch, 0, Json::object({{"t", tag}}));
}

void Misc::unloadOnDemandAsset(const std::string& tag, bool isPatch) {
  send(MISC_UNLOAD_ON_DEMAND_ASSET, 0, isPatch, 0, Json::object({{"t", tag}}));
}

void Misc::askConfirmOnDemand() { send(MISC_ON_DEMAND_ASK_CONFIRM, 0); }

void Misc::saveSecure(const std::string& key, const std::string& value, bool canBackup, Action<bool> cb) {
  // The backup choice is sent as 1 for yes and 2 for no, not as a plain 1 or 0.
  send(MISC_SAVE_SECURE, addCallbacks(std::move(cb)), canBackup ? 1 : 2, 0, Json::object({{"k", key}, {"v", value}}));
}

void Misc::getSecure(const std::string& key, std::function<void(Text, bool)> cb) {
  send(MISC_GET_SECURE, addCallbacks(std::move(cb)), Json::object({{"k", key}}));
}

// The meaning of arg1, arg2 and data depends on the command. Commands not listed are ignored.
void Misc::handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) {
  // Computed for every command but not meaningful for all of them: the platform variant, for one,
  // uses arg1 as a plain number.
  const bool ok = arg1 == OK;
  switch (command) {
    case R_MISC_UPGRADED:
    case R_MISC_ALERT:
    case R_MISC_SAVE_SECURE:
      return getCallback<void(bool)>(reqId, 0)(ok);
    case R_MISC_ACTIVITY:
      return onActivity(ok);
    case R_MISC_GET_PLATFORM_VARIANT:
      return getCallback<void(int, int)>(reqId, 0)(arg1, arg2);
    case R_MISC_PLATFORM_HARDWARE:
      // Apart from the two arguments, these capabilities are read from the presence of a key, not
      // from its value. The order must match the constructor's parameters.
      return getCallback<void(PlatformCapabilities)>(reqId, 0)(PlatformCapabilities(
          ok, data.has("w"), arg2 == 1, data.has("t"), data.has("f"), data.has("d"), data.has("n"), data.has("a")));
    case R_MISC_GET_PACKAGE_VERSION:
      return getCallback<void(Text)>(reqId, 0)(findText(data, "v"));
    case R_MISC_LOAD_ASSET_DATA: {
      Text content = findText(data, "d");
      // Here ok means that the content is already plain; otherwise it arrives as base64 and is
      // decoded first. A reply with an error and no content skips this step.
      if (content && !ok) content = fromBase64Text(*content);
      return getCallback<void(Text, Text)>(reqId, 0)(content, findText(data, "e"));
    }
    case R_MISC_LOAD_ON_DEMAND_ASSET:
      return onOnDemandAsset(reqId, arg1, arg2, data);
    case R_MISC_FB_COMMAND:
      // arg1 carries the Facebook sub-command, which leaves arg2 to report success.
      return handleFBCommand(arg1, reqId, arg2 == OK, data);
    case R_MISC_RATE_AVAILABLE:
      // The last flag is inverted: "m" in the data means that rating is not a one-time offer.
      return getCallback<void(bool, bool, bool)>(reqId, 0)(ok, arg2 == 1, !data.has("m"));
    case R_MISC_CONNECTED_DISPLAY_INFO: {
      std::optional<ConnectedDisplayInfo> info;  // half a description is none: the start-up waits for this answer
      if (ok) base::guarded("connected display", [&] { info.emplace(data); });
      return getCallback<void(std::optional<ConnectedDisplayInfo>)>(reqId, 0)(info);
    }
    case R_MISC_GET_NOTIFICATION_PARAM:
      return getCallback<void(Text)>(reqId, 0)(findText(data, "d"));
    case R_MISC_GET_REFERER:
      return getCallback<void(bool, Text)>(reqId, 0)(ok, ok ? findText(data, "r") : Text());
    case R_MISC_GET_OPEN_URI: {
      const Text uri = findText(data, "r");
      // An address that fails the check is reported as none, so the caller still gets an answer.
      return getCallback<void(Text)>(reqId, 0)(uri && isUri(*uri) ? uri : Text());
    }
    case R_MISC_GET_SECURE:
      // The second argument separates a failed reply from a successful one that simply holds no
      // value.
      return getCallback<void(Text, bool)>(reqId, 0)(ok ? findText(data, "v") : Text(), ok);
    default:
      return;
  }
}

// Counts nested native screens and tells the listener only about the outermost one. Start, start,
// end, end moves the counter 1, 2, 1, 0 and notifies true on the first step and false on the last.
// An end without a start is ignored, which keeps the counter from going negative.
void Misc::onActivity(bool started) {
  if (started) {
    if (activityCalled_ == 0) notify(activityCB_, true);
    ++activityCalled_;
  } else if (activityCalled_ > 0) {
    if (activityCalled_ == 1) notify(activityCB_, false);
    --activityCalled_;
  }
}

void Misc::onOnDemandAsset(int reqId, int status, int progress, const Json& data) {
  constexpr int PROGRESS = 1;
  constexpr int WAITS_FOR_WIFI = 2;
  // These two statuses are interim and may repeat, so the final callback stays filed. Without a
  // progress listener they are dropped.
  if (status == PROGRESS || status == WAITS_FOR_WIFI) {
    const auto found = onDemandProgressCB_.find(reqId);
    if (found != onDemandProgressCB_.end()) notify(found->second, progress, status == WAITS_FOR_WIFI);
  } else {
    // Any other status ends the delivery. The progress listener is removed before the final
    // callback runs, so no entry is left behind should that callback start another delivery.
    onDemandProgressCB_.erase(reqId);
    getCallback<void(Text, Text)>(reqId, 0)(findText(data, "p"), findText(data, "e"));
  }
}

}  // namespace NativeComm::components
