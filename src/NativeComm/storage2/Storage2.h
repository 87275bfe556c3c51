#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <utility>

#include "NativeComm/Types.h"
#include "NativeComm/components/UserInfo.h"
#include "base/Handle.h"
#include "base/OrderedMap.h"
#include "base/Tasks.h"

namespace NativeComm::storage2 {

struct MasterConfig {
  bool saveInPrefs = false;        // the platform has no files
  std::string persistentDataPath;  // ends with "/"
};

// A named document of keys and values that outlives the game. It is loaded whole, read and changed in memory on the
// main thread, and written back whole by commit(). Whatever happens during a save, the last one or the one before
// loads. Values are shared: an object or a list that get() returned is a part of the document.
class Storage2 : public base::Referable {
 public:
  using User = components::gamelib::User;
  using Registry = base::OrderedMap<Storage2*>;

  Storage2(std::string name, Text pass, bool isLegacyRW);  // without a password the file is plain text
  ~Storage2() override;

  // --- set-up, by the platform core ---

  // Loads every storage; `cb` runs once all have their documents.
  static void masterInit(const Registry& encSt, bool isCloudSyncAvailable, bool hasCloudOnlyUserData,
                         const MasterConfig& config, Action<> cb);
  void baseInit(const MasterConfig& config, bool isCloudSyncAvailable, bool hasCloudOnlyUserData);
  void init(Action<> cb);
  void setCommitEnabled(bool ce);
  // Called after each new document, and with the copy that is about to be saved.
  Storage2& setOnDataLoadCommitCB(Action<Storage2&> onNewDataLoadedCB, Action<Json> onDataPreCommitCB);
  void setPostponeCheckInited(bool state) { postponeCheckInit_ = state; }  // allows reading and writing before init()
  virtual void onResume() {}
  // Goes on once all that was committed lies on the medium, whatever the cloud does: for what others are told of.
  // `isSaved` is false when it found no place there.
  void whenSaved(Action<bool> next);
  // A commit that still waits is written now, and running saves get a moment to finish. Says whether all is saved.
  bool finishSaves(double seconds = 5);

  // What the latest load brought because the last save could not be read: the one before it, or nothing. Told once.
  enum class Damage { None, WentBack, BeganAnew };
  Damage takeDamage() { return std::exchange(damage_, Damage::None); }

  // --- reading. `def` when the key is absent or a load is in progress ---

  Json get(std::string_view key, Json def = {}) const;
  int32_t get(std::string_view key, int32_t def) const { return get(readable(), key, def); }
  int64_t get(std::string_view key, int64_t def) const { return get(readable(), key, def); }
  template <std::same_as<bool> Bool>  // for real bools alone: a text would turn into one
  bool get(std::string_view key, Bool def) const {
    return get(readable(), key, def);
  }
  static Json get(const Json& dict, std::string_view key, Json def);
  static int32_t get(const Json& dict, std::string_view key, int32_t def);  // any number
  static int64_t get(const Json& dict, std::string_view key, int64_t def);  // an integer
  template <std::same_as<bool> Bool>
  static bool get(const Json& dict, std::string_view key, Bool def) {
    const Json* found = dict.find(key);
    return found ? found->asBool() : def;
  }
  bool containsKey(std::string_view key) const { return data_.has(key); }
  const std::string& getName() const { return name_; }
  Json getData() const { return data_; }  // the live document; null before the first load
  bool hasData() const { return hasSetData_; }
  bool hasCloudSync() const { return isCloudSyncAvailable_; }
  bool hasCloudOnlyData() const { return hasCloudOnlyUserData_; }
  bool useLegacyAPI() const { return isLegacyRW_; }

  // --- writing. Ignored while a load is in progress ---

  Storage2& set(std::string_view key, Json value);
  // With the moment of the change, so that the newer of two devices' values can win.
  Storage2& setTimedValue(std::string_view key, Json value);
  static void setTimedValue(Json& dict, std::string_view key, Json value);
  static std::string timeKey(std::string_view key);  // where that moment stands

  // Saves the document beside the game. Commits during a save become one further save.
  void commit();
  void forceCommit(bool resolve);  // also while commits are switched off
  virtual bool canLoadData() const { return !inCommit_ && !needsToCommit_ && !inDataLoad_; }
  // The latest save found no place to stay: no room, or a folder that can't be written. The next commit tries again.
  bool isSaveLost() const;
  void clearNeedsToCommitFlag() { needsToCommit_ = false; }
  void clearInCommitFlag() { inCommit_ = false; }
  bool hasWrongCommitIndex(int32_t index) const { return index != commitIndex_; }

 protected:
  // The stored text, or none when it couldn't be made, and whether it differs from the one before.
  using SaveDone = std::function<void(Text text, bool changed)>;
  using WorkerThreadStep = std::function<void(const std::string& sData)>;

  virtual void loadStorageData(User uInfo, Action<> cb);
  virtual void saveData(User uInfo, bool forced, bool resolve, int32_t commitIndex, SaveDone cb);
  // What the worker shall do with the plain text before it is enciphered. Asked on the main thread.
  virtual WorkerThreadStep onPreEncryptDataWorkerThread(int32_t commitIndex) { return {}; }
  virtual void onNewDataLoaded(const User& uInfo);
  // `commitData` is the copy that is about to be written. What is to stay must also change in the live document.
  virtual void onDataPreCommit(Json& commitData, Json& originalData);
  virtual std::string getName(const User& uInfo, const std::string& n, bool force) const { return n; }
  virtual Text getPassword(const User& uInfo, const Text& ps, bool force) const { return ps; }
  virtual User documentUser() const { return {}; }  // whose document this is
  virtual void onCommitWaits() {}                   // a commit was asked for while a save is in flight

  // The document of a stored text; null when it is damaged, foreign or enciphered with another password.
  static Json documentOf(const Text& text, const Text& password);
  const std::string& folder() const { return path_; }
  void install(Json document, const User& uInfo);  // as the live document
  // Changes that a clock was ahead at count as made now: the other devices' later ones would never win against them.
  void bringStampsBack() { bringStampsBack(data_); }
  void saveNow(SaveDone cb = {});  // to the medium alone, whatever else is in flight

  const std::string name_;
  const Text pass_;
  const bool isLegacyRW_;
  Json data_;
  bool isCloudSyncAvailable_ = false;
  bool hasCloudOnlyUserData_ = false;
  bool hasSetData_ = false;  // a load or a cloud copy has brought a document
  bool inCommit_ = false;
  bool needsToCommit_ = false;
  bool inDataLoad_ = false;
  bool postponeCheckInit_ = false;
  Damage damage_ = Damage::None;

 private:
  struct Medium;
  void checkInited() const;
  const Json& readable() const;
  bool isCloudOnly(const User& uInfo) const { return uInfo && isCloudSyncAvailable_ && hasCloudOnlyUserData_; }
  static void bringStampsBack(Json dict);
  void startSave(bool forced, bool resolve);
  bool mustSave() const { return (inCommit_ || isSaveLost()) && !inDataLoad_ && data_.isObject(); }

  std::string path_;
  std::string prefsName_;
  bool saveInPrefs_ = false;
  bool inited_ = false;
  bool commitEnabled_ = true;
  int32_t commitIndex_ = 0;  // of the latest save
  Action<Storage2&> onNewDataLoadedCB_;
  Action<Json> onDataPreCommitCB_;
  std::shared_ptr<Medium> medium_;
  std::unique_ptr<base::Tasks::Lane> lane_;  // loads and saves, one after the other
};

}  // namespace NativeComm::storage2
