#include "GCore/core/Tallyforge.h"

#include <algorithm>

#include "GCore/core/CustomComponent.h"
#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/Read.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Timeline.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "NativeComm/util/BGTask.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "base/Clock.h"
#include "base/Crypto.h"
#include "base/Log.h"
#include "base/Rounding.h"
#include "server/Protocol.h"

namespace kvlib {

namespace {

using NativeComm::CoreNativeBehaviour;
using NativeComm::storage2::CloudLogStorage2;
using NativeComm::util::BGTask;

constexpr int MOST_DOUBLINGS = 5;  // of the delay before the next upload, while the server doesn't answer

// A server's reply; null when it isn't an object.
Json replyOf(const Text& body) {
  Json reply;
  if (body) base::guarded("reply of the game server", [&] { reply = base::parseJson(*body); });
  return reply.isObject() ? reply : Json();
}

}  // namespace

Tallyforge::Tallyforge(bool isEditorContext, NativeComm::storage2::CloudStorage2* st, Func<Text> onGetTallyforgeId,
                       Action<std::string> onSetTallyforgeId, GCore& core)
    : core_(core),
      st_(st),
      isEditorContext_(isEditorContext),
      onGetTallyforgeId_(std::move(onGetTallyforgeId)),
      onSetTallyforgeId_(std::move(onSetTallyforgeId)) {}

int Tallyforge::getTimeSinceEpoch() { return getTimeSinceEpoch(base::Clock::unixSeconds()); }
int Tallyforge::getTimeSinceEpoch(double unixSeconds) { return base::roundEven(unixSeconds); }
std::string Tallyforge::getMD5(const std::string& input) { return base::md5Hex(input); }

bool Tallyforge::hasTallyforgeId() { return onGetTallyforgeId_ && onGetTallyforgeId_().has_value(); }
void Tallyforge::setVersion(const std::string& v) { version_ = v; }

void Tallyforge::sendFIEvent(const std::string& name, const Json& prms) {
  core_.getCustomComp().sendFIEvent(name, prms);
}

std::string Tallyforge::getBaseUrl() const { return getUrl("complexity"); }
std::string Tallyforge::getTimeUrl() const { return getUrl("time"); }
std::string Tallyforge::getMissionsUrl() const { return getUrl("missions"); }

std::string Tallyforge::getHost() const {
  const GCore::Settings& settings = GCore::settings();
  const std::string& host = isDevelopment() ? settings.developmentHost : settings.serverHost;
  if (host.empty()) return server::LOCAL_HOST;
  return host.find("://") == std::string::npos ? "https://" + host : host;
}

bool Tallyforge::isDevelopment() const { return core_.getPlatform() == NativeComm::NComm::Platform::Other; }

std::string Tallyforge::getUrl(const char* page) const {
  return getHost() + (isDevelopment() ? "/dev" : "") + "/tallyforge/" + page + ".php";
}

// One that he comes to for the first time knows nothing of him: neither what runs nor what the last one was told.
void Tallyforge::greetServer() {
  CloudLogStorage2& save = core_.getTransactionsLog();
  const std::string host = getHost(), before = textIn(save.getData(), PREF_SERVER).value_or(server::LOCAL_HOST);
  if (host == before) return;
  core_.getSlotsMasterInternal().keepRunningChests();
  core_.getFBManager().onServerChanged(before == server::LOCAL_HOST);
  core_.getXPTimeline().onServerChanged();
  core_.getMedalsTimeline().onServerChanged();
  save.set(PREF_SERVER, host);
}

// --- the list of events ---

Json Tallyforge::getData() {
  if (!st_) return Json::list();
  Json events = st_->get(PREF_TALLYFORGE);
  if (!events.isList()) {
    events = Json::list();
    st_->set(PREF_TALLYFORGE, events);
  }
  return events;
}

bool Tallyforge::isSameEvent(const Json& o1, const Json& o2) {
  for (const char* key : {"i", "t", "v"}) {
    if (intIn(o1, key) != intIn(o2, key)) return false;
  }
  return o1.get("d") == o2.get("d") && o1.get("p") == o2.get("p");
}

void Tallyforge::addEvent(ProgressEventType type, int valuePrev, int valueNow, const Text& dataPrev,
                          const Text& dataNow) {
  if (isEditorContext_) return;
  Json event =
      Json::object({{"t", static_cast<int>(type)}, {"i", getTimeSinceEpoch()}, {"v", valuePrev}, {"f", valueNow}});
  if (dataPrev) event.set("d", *dataPrev);
  if (dataNow) event.set("p", *dataNow);
  if (version_) event.set("e", *version_);

  Json events = getData();
  for (const auto& each : events.entries()) {
    if (isSameEvent(each.value, event)) return;
  }
  events.push(event);
  dropOldest(events);
  sendEvents(false);
}

void Tallyforge::merge(const Json& newList) {
  Json events = getData();
  const size_t before = std::max<size_t>(events.size(), 1);
  for (const auto& each : newList.entries()) {
    const size_t known = std::min(before, events.size());
    const bool isKnown = std::any_of(events.entries().begin(), events.entries().begin() + known,
                                     [&](const auto& other) { return isSameEvent(other.value, each.value); });
    if (!isKnown) events.push(each.value);
  }
  dropOldest(events);
}

// A server that never answers must not make every save longer than the one before.
void Tallyforge::dropOldest(Json events) {
  while (events.size() > MOST_EVENTS) events.removeAt(0);
}

// The list may have been replaced or merged while they were under way: nothing else may go with them.
void Tallyforge::removeSent(const Json& sent) {
  Json events = getData();
  const std::vector<Json::Entry> before = events.entries();
  const auto& gone = sent.entries();
  size_t next = 0;  // most often they are still the first ones
  events.clear();
  for (const auto& each : before) {
    const auto isIt = [&](const auto& other) { return isSameEvent(each.value, other.value); };
    if (next < gone.size() && isIt(gone[next])) {
      ++next;
    } else if (std::none_of(gone.begin(), gone.end(), isIt)) {
      events.push(each.value);
    }
  }
}

// --- the upload ---

void Tallyforge::sendEventsOnPause() {
  if (isEditorContext_) return;
  sendEvents(st_->finishSaves(1));
}

void Tallyforge::sendEvents(bool force) {
  if (isInSendReq_ || getData().size() == 0) return;
  const int index = ++sendIndex_;
  if (force) {
    sendEvents2(true);
    return;
  }
  const int delay = hasTallyforgeId() ? SEND_EVENTS_AFTER_SECONDS : SEND_EVENTS_WITHOUT_ID_AFTER_SECONDS;
  CoreNativeBehaviour::waitForSeconds(static_cast<float>(delay << std::min(failures_, MOST_DOUBLINGS)),
                                      [self = base::Ref(this), index] {
                                        if (self && self->sendIndex_ == index) self->sendEvents2(false);
                                      });
}

void Tallyforge::sendEvents2(bool forced) {
  if (st_->isSaveLost()) {  // the server relies on what it hears of: it must not get lost here
    st_->commit();          // there may be room by now
    return sendEvents(false);
  }
  const Json sent = getData().copy();
  const Json reqData = prepareReqData("l", sent);
  isInSendReq_ = true;
  const auto send = [self = base::Ref(this), sent](const Package& package) {
    if (self) self->post(package, [self, sent](const Json& reply) { self->handleSendEventsResult(reply, sent); });
  };
  if (forced) {  // a paused game may never come to another step
    send(preparePackage(reqData));
  } else {
    BGTask::Run(
        [reqData, send] { CoreNativeBehaviour::run([package = preparePackage(reqData), send] { send(package); }); });
  }
}

void Tallyforge::post(const Package& package, Action<Json> onReply) {
  core_.wwwRequest(getBaseUrl(), getForm(package),
                   [self = base::Ref(this), id = onGetTallyforgeId_(), onReply = std::move(onReply)](const Text& bytes,
                                                                                                     const Text&) {
                     if (!self) return;
                     self->isInSendReq_ = false;
                     Json reply = replyOf(bytes);
                     if (reply.isObject() && self->onGetTallyforgeId_() != id) {  // somebody else has signed in
                       reply.remove("i");
                       reply.remove("d");
                     }
                     onReply(reply);
                   });
}

void Tallyforge::handleSendEventsResult(const Json& reply, const Json& sent) {
  if (intIn(reply, "s") == 1) {
    failures_ = 0;
    removeSent(sent);
    adoptIdOrCommit(reply);
    sendWaitingChest();
    checkScoreErrors();
  } else {
    ++failures_;
    if (!sendWaitingChest()) sendEvents(false);
  }
}

void Tallyforge::adoptIdOrCommit(const Json& reply) {
  const Json id = reply.get("i");
  if (id.isString()) {
    onSetTallyforgeId_(id.asString());  // commits
  } else {
    st_->commit();
  }
}

// --- the package of an upload or of a chest request ---

Json Tallyforge::prepareReqData(const std::string& dataKey, Json data) {
  Json result = Json::object();
  if (const Text id = onGetTallyforgeId_()) {
    result.set("i", *id);
  } else {
    result.set("p", static_cast<int>(core_.getPlatform()));
    result.set("g", GAME_ID);
    if (core_.isPlatformTV()) {
      result.set("v", 1);
    } else if (core_.isPlatformTablet()) {
      result.set("t", 1);
    } else if (core_.isPlatformConsole()) {
      result.set("c", 1);
    }
  }
  if (version_) result.set("e", *version_);
  if (result.has(dataKey)) throw std::runtime_error("Data key already exits: " + dataKey);
  result.set(dataKey, std::move(data));
  return result;
}

Tallyforge::Package Tallyforge::preparePackage(const Json& reqData) {
  const GCore::Settings& settings = GCore::settings();
  std::string json = base::writeJson(reqData);
  const std::string md5 = getMD5(json + settings.packageSalt);
  return {std::move(json), md5.substr(settings.packageDigits.first, 1) + md5.substr(settings.packageDigits.second, 2)};
}

NativeComm::Fields Tallyforge::getForm(const Package& package) { return {{"j", package.json}, {"c", package.check}}; }

// --- chest requests, which share the way with the uploads ---

void Tallyforge::sendChestRequest(const std::string& chestId, int slot, const Text& prms, Action<int, Json> cb) {
  if (!isInSendReq_) {
    doSendChestReq(chestId, slot, prms, std::move(cb));
    return;
  }
  if (chestSender_) throw std::runtime_error("Ooops chestSender is not null");
  chestSender_ = [=, this] { doSendChestReq(chestId, slot, prms, cb); };
}

bool Tallyforge::sendWaitingChest() {
  if (isInSendReq_) return true;  // whoever heard the answer has already sent the next request
  if (!chestSender_) return false;
  std::exchange(chestSender_, nullptr)();
  return true;
}

void Tallyforge::doSendChestReq(const std::string& chestId, int slot, const Text& prms, Action<int, Json> cb) {
  Json chest = Json::object({{"i", chestId}, {"s", slot}});
  if (prms) chest.set("p", *prms);
  const Json reqData = prepareReqData("k", chest);
  isInSendReq_ = true;
  ++sendIndex_;

  Action<Json> onReply = [self = base::Ref(this), cb = std::move(cb)](const Json& reply) {
    const bool isOK = reply.get("d").isObject();
    self->failures_ = isOK ? 0 : self->failures_ + 1;
    base::guarded("result of a chest request", [&] {
      if (isOK) {
        cb(intIn(reply, "s"), reply.get("d"));
      } else {
        cb(0, nullptr);
      }
    });
    if (!self) return;
    if (isOK) self->adoptIdOrCommit(reply);
    if (!self->sendWaitingChest() && !isOK) self->sendEvents(false);
  };
  // What the caller gave comes along but is never touched, nor let go, beside the main thread.
  BGTask::Run([self = base::Ref(this), reqData, onReply = std::move(onReply)]() mutable {
    CoreNativeBehaviour::run([self, package = preparePackage(reqData), onReply = std::move(onReply)] {
      if (self) self->post(package, onReply);
    });
  });
}

}  // namespace kvlib
