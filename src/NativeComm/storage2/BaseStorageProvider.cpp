#include "NativeComm/storage2/BaseStorageProvider.h"

namespace NativeComm::storage2 {

void BaseStorageProvider::init(BaseCore&, DataUpdatedCB onDataUpdatedCB, const std::string& name) {
  onDataUpdatedCB_ = std::move(onDataUpdatedCB);
  name_ = name;
}

void BaseStorageProvider::setMainUser(const User& mainUser, bool) {
  mainUser_ = mainUser;
  mainUserWasSet_ = true;
}

void BaseStorageProvider::sendNewData(const Text& data) {
  if (data || !mainUserWasSet_) onDataUpdatedCB_(data, getCryptUser());
}

}  // namespace NativeComm::storage2
