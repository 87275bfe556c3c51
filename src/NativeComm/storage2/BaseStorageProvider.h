#pragma once

#include "NativeComm/Types.h"
#include "NativeComm/components/UserInfo.h"

namespace NativeComm::storage2 {

// A further place to which a cloud storage mirrors its document. Texts are stored texts, enciphered for one user.
class BaseStorageProvider {
 public:
  using User = components::gamelib::User;
  using DataUpdatedCB = std::function<void(Text data, User cryptUser)>;

  virtual ~BaseStorageProvider() = default;

  virtual void init(BaseCore& core, DataUpdatedCB onDataUpdatedCB, const std::string& name);
  virtual Text getData() const = 0;  // what the place holds
  virtual bool isAvailable() const = 0;
  virtual User getCryptUser() const = 0;  // for whom its texts are enciphered
  virtual void setNewData(const User& uInfo, const std::string& data) = 0;
  virtual void setMainUser(const User& mainUser, bool hasDataChange);

  const std::string& getName() const { return name_; }
  const User& getMainUser() const { return mainUser_; }
  bool mainUserSet() const { return mainUserWasSet_; }

 protected:
  void sendNewData(const Text& data);  // to the storage, which merges it

 private:
  DataUpdatedCB onDataUpdatedCB_;
  User mainUser_;
  bool mainUserWasSet_ = false;
  std::string name_;
};

}  // namespace NativeComm::storage2
