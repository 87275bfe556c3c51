#pragma once

#include <functional>

#include "NativeComm/components/MiscRecords.h"

namespace NativeComm {

namespace components {
class Misc;
}
namespace storage2 {
class Storage2;
}

namespace fb {

// Requests to friends and their answers. A request carries a text of the game's choice; friends who accept it send the
// same text back. Kept for each text: who answered. A small service on the web counts the answers as well.
class FBRequestManager {
 public:
  using FBRequestData = components::misc::FBRequestData;

  static constexpr const char* PREF_REQ_STORAGE = "rst";
  static constexpr const char* REQUESTS_PATH = "/fb_services/fb_requests.php";
  static std::string requestsHost;  // with "https://"

  FBRequestManager(BaseCore& core, components::Misc& misc) : core_(core), misc_(misc) {}

  // All are needed. What arrived before is handed over now.
  void setOnRequestCB(storage2::Storage2& st, Action<FBRequestData> onFriendRequestCB,
                      Action<std::vector<std::string>> onRequestTypeCompleted,
                      std::function<bool(std::string)> isReqCompletedCB,
                      Action<std::string> onReqTargetReachedGiveLocalPrice);
  void handleRequestData(const std::vector<FBRequestData>& list);
  void handleRequestsCompleted(const std::string& text);  // texts with "," between them

  void requestFromFriends(const std::string& reqData, int requiredUsers, const std::string& requestSelfTitle,
                          const std::string& reqText, Action<bool> cb);
  // Reports every text that the game counts as complete; those that the service accepts are settled and forgotten.
  void checkCompletedRequests();
  void mergeData(const Json& newData);  // {text: [friend ids]}; the caller commits

  Json getReqStorage();                                                     // {text: [friend ids]}, as it is stored
  Json getReqUserIds(const std::string& reqData);                           // a list; null when nobody answered
  bool saveReqData(const std::string& reqData, const std::string& fromId);  // false when it was known

 private:
  void parseRequestData(const std::vector<FBRequestData>& list);
  void parseCompletedRequests(const std::string& text);
  void completeRequestForUsers(const std::string& reqData, const std::string& users, Action<bool> cb);
  void serverReq(Fields form, Action<bool> cb);

  BaseCore& core_;
  components::Misc& misc_;
  storage2::Storage2* st_ = nullptr;
  Action<FBRequestData> onFriendRequestCB_;
  Action<std::vector<std::string>> onRequestTypeCompleted_;
  std::function<bool(std::string)> isReqCompletedCB_;
  Action<std::string> onReqTargetReachedGiveLocalPrice_;
  List<FBRequestData> tmpReqData_;  // what came before the game listened
  Text tmpReqCompleted_;
};

}  // namespace fb
}  // namespace NativeComm
