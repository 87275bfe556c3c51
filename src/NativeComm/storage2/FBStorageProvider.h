#pragma once

#include "NativeComm/components/MiscRecords.h"
#include "NativeComm/storage2/BaseStorageProvider.h"
#include "base/Handle.h"

namespace NativeComm::storage2 {

// Mirrors a cloud storage to a server of our own, one copy for each Facebook user.
class FBStorageProvider : public BaseStorageProvider, public base::Referable {
 public:
  static constexpr int MAX_RESPONSE_ERROR_RETRIES = 5;
  static constexpr const char* STORAGE_PATH = "/fb_services/fb_storage.php";
  static std::string storageHost;  // with "https://"

  void init(BaseCore& core, DataUpdatedCB onDataUpdatedCB, const std::string& name) override;
  Text getData() const override { return sData_; }
  bool isAvailable() const override { return fbUser_ && initialDataLoaded_; }
  User getCryptUser() const override { return fbUser_; }
  void setNewData(const User& uInfo, const std::string& data) override;
  void setMainUser(const User& mainUser, bool hasDataChange) override;

 private:
  using AnswerCB = Action<Json>;  // an empty object when the answer was none

  void onLogin(const components::misc::FBLoginData& login);
  void changeUser(const Text& id);
  void load();
  void save();
  void retry(float seconds, int32_t FBStorageProvider::*index, void (FBStorageProvider::*action)());
  void post(Fields fields, int32_t FBStorageProvider::*index, Action<> onNoAnswer, AnswerCB onAnswer);
  void onServerDataLoaded(int32_t ver, const Json& data);
  void onSaveAnswer(const Json& answer);

  BaseCore* core_ = nullptr;
  User fbUser_;
  Text appId_;
  bool initialDataLoaded_ = false;
  Text sData_;
  int32_t dataLoadIndex_ = 0;  // what an older request brings is ignored
  int32_t errorRetries_ = 0;
  int32_t lastDataVersion_ = 0;
  int32_t dataSaveIndex_ = 0;
  int32_t errorSaveRetries_ = 0;
};

}  // namespace NativeComm::storage2
