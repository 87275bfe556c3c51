#pragma once

#include "NativeComm/Types.h"
#include "base/Handle.h"

namespace NativeComm {
namespace components {
class Misc;
}

namespace storage2 {

class Storage2;

// Short secrets in the device's key store, or in a plain storage where the device has none.
class SecureDeviceStorage : public base::Referable {
 public:
  static constexpr const char* FALLBACK_KEY = "sec_dev_st_";

  // A developer's build keeps its own values. `canBackup`: they may go into the platform's backups.
  SecureDeviceStorage(components::Misc* misc, bool isDev, bool canBackup, Storage2& fallbackStorage);

  void get(const std::string& key, Action<Text> cb);
  void save(const std::string& key, const std::string& value);

 private:
  std::string transformKey(const std::string& key) const { return isDev_ ? key + "_dev" : key; }
  static std::string getFallbackKey(const std::string& key) { return FALLBACK_KEY + key; }
  Text getFallback(const std::string& key) const;

  components::Misc* misc_;
  bool canBackup_;
  Storage2& fallbackStorage_;
  bool isDev_;
  bool storageInitialized_ = false;  // whether the device has a key store is known
  bool isSupported_ = false;
};

}  // namespace storage2
}  // namespace NativeComm
