#include "NativeComm/storage2/SecureDeviceStorage.h"

#include "NativeComm/components/Misc.h"
#include "NativeComm/storage2/Storage2.h"

namespace NativeComm::storage2 {

SecureDeviceStorage::SecureDeviceStorage(components::Misc* misc, bool isDev, bool canBackup, Storage2& fallbackStorage)
    : misc_(misc),
      canBackup_(canBackup),
      fallbackStorage_(fallbackStorage),
      isDev_(isDev),
      storageInitialized_(!misc) {}

Text SecureDeviceStorage::getFallback(const std::string& key) const {
  const Json value = fallbackStorage_.get(getFallbackKey(key));
  return value.isString() ? Text(value.asString()) : Text();
}

void SecureDeviceStorage::get(const std::string& key, Action<Text> cb) {
  if (storageInitialized_ && !isSupported_) return cb(getFallback(key));
  misc_->getSecure(transformKey(key), [self = base::Ref<SecureDeviceStorage>(this), key, cb = std::move(cb)](
                                          const Text& value, bool supported) {
    if (!self) return;
    self->storageInitialized_ = true;
    self->isSupported_ = supported;
    if (supported && value) return cb(value);
    const Text fallback = self->getFallback(key);
    if (supported && fallback) self->save(key, *fallback);  // from the time before the device had a key store
    cb(fallback);
  });
}

void SecureDeviceStorage::save(const std::string& key, const std::string& value) {
  if (!storageInitialized_) {
    get(key, [this, key, value](const Text&) { save(key, value); });
  } else if (isSupported_) {
    misc_->saveSecure(transformKey(key), value, canBackup_, [](bool) {});
  } else {
    fallbackStorage_.set(getFallbackKey(key), value).commit();
  }
}

}  // namespace NativeComm::storage2
