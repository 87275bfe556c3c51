#include "NativeComm/storage2/Storage2.h"

#include <atomic>
#include <filesystem>
#include <stdexcept>

#include "NativeComm/util/BGTask.h"
#include "NativeComm/util/Conv.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "NativeComm/util/Crypt.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "base/Rounding.h"
#include "engine/core/Preferences.h"

namespace NativeComm::storage2 {

using util::BGTask;

// What the storage's background tasks know of the disk. They run one after the other; nobody else touches it.
struct Storage2::Medium {
  std::string document;              // the name under which was last read or written
  Text serializedData;               // and what; none: the next save writes in any case
  std::string unreadable;            // a document that is kept aside before a save takes its place
  std::atomic<bool> isLost = false;  // the latest save found no place; anybody may ask
};

namespace {

constexpr const char* BLANKS = " \t\r\n";
constexpr const char* BEFORE = ".last";      // behind a file's name: the save before the one that it holds
constexpr double STAMPS_START = 1506816000;  // 2017-10-01 00:00

int32_t stampNow() { return base::roundEven(base::Clock::localSeconds() - STAMPS_START); }

}  // namespace

Storage2::Storage2(std::string name, Text pass, bool isLegacyRW)
    : name_(std::move(name)),
      pass_(std::move(pass)),
      isLegacyRW_(isLegacyRW),
      medium_(std::make_shared<Medium>()),
      lane_(std::make_unique<base::Tasks::Lane>()) {}

Storage2::~Storage2() {
  if (lane_->wait(5)) return;
  base::Log::error("The storage '" + name_ + "' is still being saved; the game ends without it");
  static_cast<void>(lane_.release());  // its tasks still use it
}

void Storage2::masterInit(const Registry& encSt, bool isCloudSyncAvailable, bool hasCloudOnlyUserData,
                          const MasterConfig& config, Action<> cb) {
  const Registry storages = encSt;
  if (storages.empty()) return cb();
  const auto loading = std::make_shared<size_t>(storages.size());
  for (const auto& [name, storage] : storages) {
    storage->baseInit(config, isCloudSyncAvailable, hasCloudOnlyUserData);
    storage->init([loading, cb] {
      if (--*loading == 0) cb();
    });
  }
}

void Storage2::baseInit(const MasterConfig& config, bool isCloudSyncAvailable, bool hasCloudOnlyUserData) {
  isCloudSyncAvailable_ = isCloudSyncAvailable;
  hasCloudOnlyUserData_ = hasCloudOnlyUserData;
  saveInPrefs_ = config.saveInPrefs;
  prefsName_ = "st_" + name_;
  path_ = config.persistentDataPath;
}

void Storage2::init(Action<> cb) {
  loadStorageData({}, [this, cb = std::move(cb)] {
    inited_ = true;
    if (cb) cb();
  });
}

void Storage2::setCommitEnabled(bool ce) {
  if (!inited_) throw std::logic_error("Can not setCommitEnabled() before storage has been initialized");
  commitEnabled_ = ce;
}

Storage2& Storage2::setOnDataLoadCommitCB(Action<Storage2&> onNewDataLoadedCB, Action<Json> onDataPreCommitCB) {
  onNewDataLoadedCB_ = std::move(onNewDataLoadedCB);
  onDataPreCommitCB_ = std::move(onDataPreCommitCB);
  return *this;
}

void Storage2::checkInited() const {
  if (!inited_) throw std::logic_error("Storage not inited (" + name_ + ")");
}

// --- reading and writing ---

const Json& Storage2::readable() const {
  static const Json nothing;
  if (!postponeCheckInit_) checkInited();
  return inDataLoad_ ? nothing : data_;
}

Json Storage2::get(std::string_view key, Json def) const { return get(readable(), key, std::move(def)); }

Json Storage2::get(const Json& dict, std::string_view key, Json def) {
  const Json* found = dict.find(key);
  return found ? *found : def;
}
int32_t Storage2::get(const Json& dict, std::string_view key, int32_t def) { return util::Conv::toInt(dict, key, def); }
int64_t Storage2::get(const Json& dict, std::string_view key, int64_t def) {
  const Json* found = dict.find(key);
  return found ? found->asInt64() : def;
}

Storage2& Storage2::set(std::string_view key, Json value) {
  if (readable().isObject()) data_.set(key, std::move(value));
  return *this;
}

Storage2& Storage2::setTimedValue(std::string_view key, Json value) {
  if (readable().isObject()) setTimedValue(data_, key, std::move(value));
  return *this;
}

void Storage2::setTimedValue(Json& dict, std::string_view key, Json value) {
  dict.set(key, std::move(value));
  dict.set(timeKey(key), stampNow());
}

void Storage2::bringStampsBack(Json dict) {
  const int32_t now = stampNow();
  if (now <= 0) return;  // the device has lost its time: that says nothing about the stamps
  for (const Json::Entry& entry : dict.entries()) {
    if (entry.value.isObject()) {
      bringStampsBack(entry.value);
    } else if (entry.key.starts_with("t+") && entry.key.ends_with("-t") && entry.value.isNumber() &&
               util::Conv::toInt(entry.value) > now) {
      dict.set(entry.key, now);
    }
  }
}

std::string Storage2::timeKey(std::string_view key) { return "t+" + std::string(key) + "-t"; }

// --- loading ---

Json Storage2::documentOf(const Text& text, const Text& password) {
  if (!text) return {};
  const size_t begin = text->find_first_not_of(BLANKS), end = text->find_last_not_of(BLANKS);  // an editor's line end
  if (begin == std::string::npos) return {};
  const std::string whole = text->substr(begin, end + 1 - begin);
  try {
    Json document = base::parseJson(password ? util::Crypt::decrypt(whole, *password) : whole);
    if (document.isObject()) return document;
  } catch (const std::exception&) {
  }
  return {};
}

void Storage2::loadStorageData(User uInfo, Action<> cb) {
  hasSetData_ = false;
  if (isCloudOnly(uInfo)) {
    install(Json::object(), uInfo);
    hasSetData_ = false;
    return cb();
  }
  const std::string document = getName(uInfo, prefsName_, false);
  Text stored;
  if (saveInPrefs_) {
    const Json preference = engine::Preferences::get(document);
    if (preference.isString()) stored = preference.asString();
    if (!stored) {
      lane_->run([medium = medium_, document] {
        medium->document = document;
        medium->serializedData.reset();
      });
      install(Json::object(), uInfo);
      return cb();
    }
  }
  inDataLoad_ = true;
  lane_->run([self = base::Ref<Storage2>(this), medium = medium_, name = name_, inPrefs = saveInPrefs_, path = path_,
              document, stored, password = getPassword(uInfo, pass_, false), uInfo, cb = std::move(cb)]() mutable {
    if (!inPrefs) stored = BGTask::readStorage(path + document);
    Json data = documentOf(stored, password);
    medium->document = document;
    medium->serializedData = data.isNull() ? Text() : stored;
    std::error_code ignored;
    const bool unreadable =
        data.isNull() && (stored || (!inPrefs && std::filesystem::exists(path + document, ignored)));
    // The last one may also be missing, when the game ended in the middle of a save.
    if (data.isNull() && !inPrefs) data = documentOf(BGTask::readStorage(path + document + BEFORE), password);
    Damage damage = Damage::None;
    if (unreadable) {
      damage = data.isNull() ? Damage::BeganAnew : Damage::WentBack;
      base::Log::error("The storage '" + name + "' could not be read and " +
                       (data.isNull() ? "begins anew" : "goes back to the save before") +
                       "; the unreadable one is kept aside");
      medium->unreadable = document;
    }
    CoreNativeBehaviour::run([self, data, uInfo, cb, document, damage, lost = unreadable && inPrefs ? stored : Text()] {
      if (!self) return;
      self->damage_ = damage;
      if (lost) engine::Preferences::set(document + ".bad", *lost);
      self->inDataLoad_ = false;
      self->install(data.isNull() ? Json::object() : data, uInfo);
      cb();
    });
  });
}

void Storage2::install(Json document, const User& uInfo) {
  data_ = std::move(document);
  hasSetData_ = true;
  bringStampsBack();
  base::guarded("new data of the storage '" + name_ + "'", [&] { onNewDataLoaded(uInfo); });
}

void Storage2::onNewDataLoaded(const User&) {
  if (!onNewDataLoadedCB_) return;
  const bool before = std::exchange(postponeCheckInit_, true);
  base::guarded("new data of the storage '" + name_ + "'", [&] { onNewDataLoadedCB_(*this); });
  postponeCheckInit_ = before;
}

// --- saving ---

void Storage2::commit() {
  if (!commitEnabled_) return;
  checkInited();
  if (inDataLoad_ || !data_.isObject()) {
    needsToCommit_ = false;
  } else if (inCommit_) {
    needsToCommit_ = true;
    onCommitWaits();
  } else {
    startSave(false, false);
  }
}

void Storage2::forceCommit(bool resolve) {
  checkInited();
  if (inDataLoad_ || !data_.isObject()) return;  // the old document must not take the place of the one that is coming
  needsToCommit_ = false;
  startSave(true, resolve);
}

void Storage2::startSave(bool forced, bool resolve) {
  inCommit_ = true;
  const int32_t index = commitIndex_ = static_cast<int32_t>(static_cast<uint32_t>(commitIndex_) + 1);
  saveData({}, forced, resolve, index, [this, index](const Text&, bool) {
    if (hasWrongCommitIndex(index)) return;
    inCommit_ = false;
    if (std::exchange(needsToCommit_, false)) commit();
  });
}

void Storage2::onDataPreCommit(Json& commitData, Json&) {
  if (onDataPreCommitCB_) onDataPreCommitCB_(commitData);
}

void Storage2::saveData(User uInfo, bool, bool, int32_t commitIndex, SaveDone cb) {
  Json copy = data_.copy();
  base::guarded("saving the storage '" + name_ + "'", [&] { onDataPreCommit(copy, data_); });

  // The user may change while the save runs, so all that depends on him is settled now.
  struct Save {
    std::string name, document, path;
    Text password;
    bool inFile, inPrefs;
    WorkerThreadStep withPlainText;
  };
  const bool cloudOnly = isCloudOnly(uInfo);
  Save save{name_,
            getName(uInfo, prefsName_, false),
            path_,
            getPassword(uInfo, pass_, false),
            !cloudOnly && !saveInPrefs_,
            !cloudOnly && saveInPrefs_,
            onPreEncryptDataWorkerThread(commitIndex)};

  lane_->run([self = base::Ref<Storage2>(this), medium = medium_, save = std::move(save), copy = std::move(copy),
              cb = std::move(cb)]() mutable {
    Text text;
    base::guarded("writing the storage '" + save.name + "'", [&] {
      std::string plain = base::writeJson(copy);
      if (save.withPlainText)
        base::guarded("mirroring the storage '" + save.name + "'", [&] { save.withPlainText(plain); });
      text = save.password ? util::Crypt::encrypt(plain, *save.password) : std::move(plain);
    });
    copy = Json();
    const bool changed = text && !(medium->document == save.document && medium->serializedData == text);
    medium->document = save.document;
    medium->serializedData = text;
    bool isLost = !text;
    if (changed && save.inFile) {
      try {
        if (medium->unreadable == save.document) BGTask::keepAside(save.path + save.document);
        medium->unreadable.clear();
        BGTask::saveStorage(save.path + save.document, *text, save.path + save.document + BEFORE);
      } catch (const std::exception& error) {
        base::Log::error("The storage '" + save.name + "' could not be saved: " + error.what());
        medium->serializedData.reset();  // the next commit tries again
        isLost = true;
      }
    }
    medium->isLost = isLost;
    CoreNativeBehaviour::run([self, inPrefs = save.inPrefs, document = save.document, text, changed, cb] {
      if (!self) return;
      if (inPrefs && changed) engine::Preferences::set(document, *text);
      if (cb) cb(text, changed);
    });
  });
}

void Storage2::saveNow(SaveDone cb) { Storage2::saveData(documentUser(), true, false, commitIndex_, std::move(cb)); }

bool Storage2::isSaveLost() const { return medium_->isLost; }

void Storage2::whenSaved(Action<bool> next) {
  if (!mustSave()) return next(true);
  saveNow([this, next = std::move(next)](const Text&, bool) { next(!isSaveLost()); });
}

bool Storage2::finishSaves(double seconds) {
  if (mustSave()) saveNow();
  if (lane_->wait(seconds)) return !isSaveLost();
  base::Log::error("The storage '" + name_ + "' takes long to save");
  return false;
}

}  // namespace NativeComm::storage2
