#include "NativeComm/fb/FBRequestManager.h"

#include "NativeComm/BaseCore.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/storage2/Storage2.h"

namespace NativeComm::fb {

using components::Misc;

namespace {

std::string join(const std::vector<std::string>& texts) {
  std::string result;
  for (size_t i = 0; i < texts.size(); ++i) result += (i ? "," : "") + texts[i];
  return result;
}

std::vector<std::string> textsOf(const Json& list) {
  std::vector<std::string> result;
  for (const Json::Entry& entry : list.entries()) result.push_back(entry.value.asString());
  return result;
}

}  // namespace

std::string FBRequestManager::requestsHost = "https://services.duskmarrow.invalid";

void FBRequestManager::setOnRequestCB(storage2::Storage2& st, Action<FBRequestData> onFriendRequestCB,
                                      Action<std::vector<std::string>> onRequestTypeCompleted,
                                      std::function<bool(std::string)> isReqCompletedCB,
                                      Action<std::string> onReqTargetReachedGiveLocalPrice) {
  st_ = &st;
  onFriendRequestCB_ = std::move(onFriendRequestCB);
  onRequestTypeCompleted_ = std::move(onRequestTypeCompleted);
  isReqCompletedCB_ = std::move(isReqCompletedCB);
  onReqTargetReachedGiveLocalPrice_ = std::move(onReqTargetReachedGiveLocalPrice);
  if (const auto held = tmpReqData_) handleRequestData(*held);
  if (const auto held = tmpReqCompleted_) handleRequestsCompleted(*held);
}

void FBRequestManager::handleRequestData(const std::vector<FBRequestData>& list) {
  if (onFriendRequestCB_) {
    tmpReqData_.reset();
    parseRequestData(list);
  } else {
    tmpReqData_ = list;
  }
}

void FBRequestManager::handleRequestsCompleted(const std::string& text) {
  if (onRequestTypeCompleted_) {
    tmpReqCompleted_.reset();
    parseCompletedRequests(text);
  } else {
    tmpReqCompleted_ = text;
  }
}

void FBRequestManager::parseCompletedRequests(const std::string& text) {
  std::vector<std::string> parts;
  for (size_t from = 0;;) {
    const size_t comma = text.find(',', from);
    parts.push_back(text.substr(from, comma - from));
    if (comma == std::string::npos) break;
    from = comma + 1;
  }
  onRequestTypeCompleted_(std::move(parts));
}

void FBRequestManager::parseRequestData(const std::vector<FBRequestData>& list) {
  base::OrderedMap<std::vector<FBRequestData>> complete, open;  // by their text
  for (const FBRequestData& request : list) {
    if (request.data) {
      (isReqCompletedCB_(*request.data) ? complete : open)[*request.data].push_back(request);
    } else {
      onFriendRequestCB_(request);
    }
  }
  for (const auto& [data, requests] : complete) {
    std::vector<std::string> senders;
    for (const FBRequestData& request : requests) senders.push_back(request.fromId);
    completeRequestForUsers(data, join(senders), [](bool) {});
  }
  bool changed = false;
  for (const auto& [data, requests] : open) {
    for (const FBRequestData& request : requests) changed |= saveReqData(data, request.fromId);
  }
  if (changed) st_->commit();
  for (const auto& [data, requests] : open) {
    for (const FBRequestData& request : requests) onFriendRequestCB_(request);
  }
}

void FBRequestManager::checkCompletedRequests() {
  if (!isReqCompletedCB_) return;
  std::vector<std::pair<std::string, std::string>> complete;
  const Json stored = getReqStorage();
  for (const Json::Entry& entry : stored.entries()) {
    if (isReqCompletedCB_(entry.key)) complete.emplace_back(entry.key, join(textsOf(entry.value)));
  }
  struct Reports {
    size_t open;
    std::vector<std::string> settled;
  };
  const auto reports = std::make_shared<Reports>(Reports{complete.size(), {}});
  for (const auto& [data, users] : complete) {
    completeRequestForUsers(data, users, [this, reports, data = data](bool ok) {
      // Gone already when the game asked twice: it is rewarded once.
      if (ok && getReqStorage().remove(data)) reports->settled.push_back(data);
      if (--reports->open > 0 || reports->settled.empty()) return;
      for (const std::string& each : reports->settled) onReqTargetReachedGiveLocalPrice_(each);
      st_->commit();
    });
  }
}

void FBRequestManager::requestFromFriends(const std::string& reqData, int requiredUsers,
                                          const std::string& requestSelfTitle, const std::string& reqText,
                                          Action<bool> cb) {
  if (!misc_.isFBLoggedIn(true, false)) {
    cb(false);
    return;
  }
  misc_.fbRequest(requestSelfTitle, Misc::FB_REQ_TYPE::NONE, reqText, {}, Misc::FB_REQ_FILTER::NONE, {}, reqData,
                  [=, this](const Text& requestId, const List<std::string>& recipients, const Text&) {
                    if (!requestId) return cb(false);
                    serverReq({{"d", reqData},
                               {"i", join(recipients.value_or(std::vector<std::string>()))},
                               {"c", std::to_string(requiredUsers)}},
                              cb);
                  });
}

void FBRequestManager::completeRequestForUsers(const std::string& reqData, const std::string& users, Action<bool> cb) {
  serverReq({{"d", reqData}, {"p", users}}, std::move(cb));
}

void FBRequestManager::serverReq(Fields form, Action<bool> cb) {
  const auto user = misc_.getFBUserProfile();
  form.emplace_back("a", misc_.getFBAppId().value_or(""));
  form.emplace_back("u", user ? user->id : "");
  core_.wwwRequest(requestsHost + REQUESTS_PATH, form,
                   [cb = std::move(cb)](const Text& bytes, const Text&) { cb(bytes && !bytes->empty()); });
}

void FBRequestManager::mergeData(const Json& newData) {
  for (const Json::Entry& entry : newData.entries()) {
    if (isReqCompletedCB_ && isReqCompletedCB_(entry.key)) continue;
    for (const std::string& id : textsOf(entry.value)) saveReqData(entry.key, id);
  }
}

Json FBRequestManager::getReqStorage() {
  Json stored = st_->get(PREF_REQ_STORAGE, Json());
  if (!stored.isObject()) {
    stored = Json::object();
    st_->set(PREF_REQ_STORAGE, stored);
  }
  return stored;
}

Json FBRequestManager::getReqUserIds(const std::string& reqData) { return getReqStorage().get(reqData); }

bool FBRequestManager::saveReqData(const std::string& reqData, const std::string& fromId) {
  Json ids = getReqUserIds(reqData);
  if (!ids.isList()) {
    ids = Json::list();
    getReqStorage().set(reqData, ids);
  }
  for (const Json::Entry& entry : ids.entries()) {
    if (entry.value == Json(fromId)) return false;
  }
  ids.push(fromId);
  return true;
}

}  // namespace NativeComm::fb
