#pragma once

#include <deque>

#include "NativeComm/components/GameLibRecords.h"
#include "NativeComm/storage2/BaseStorageProvider.h"
#include "NativeComm/storage2/Storage2.h"

namespace NativeComm {
namespace components {
class GameLib;
}

namespace storage2 {

// A storage whose document belongs to the signed-in player and follows him to his other devices through the platform's
// saved games. Each player has a local copy. Every copy that comes from the cloud is merged into it by the game, and
// the result goes back.
class CloudStorage2 : public Storage2 {
 public:
  static constexpr size_t PASS_LEN = 3;
  static constexpr float DEFAULT_RELOAD_SECONDS = 30;
  static constexpr const char* PREF_MIGRATED = "__mgrt__fi1963--";

  using DataUpdatedCB = std::function<void(CloudStorage2&, bool userChanged)>;
  using ConflictCB = std::function<void(CloudStorage2&, Json otherCopy)>;
  using Providers = std::vector<std::shared_ptr<BaseStorageProvider>>;

  // `onInitialDataLoad` is called once, for the first document; `onDataUpdated` for each later one.
  CloudStorage2(std::string name, Text pass, bool isLegacyRW, BaseCore& core, DataUpdatedCB onDataUpdated,
                ConflictCB onHasConflictCB, Action<CloudStorage2&> onInitialDataLoad, Providers providers);

  using Storage2::getName;
  void setUser(User u);                                  // none: nobody is signed in
  bool isUserChanging() const { return inUserChange_; }  // until the cloud answers, or takes too long
  static bool isSameUser(const User& uInfo, const Text& userId);
  void onResume() override;
  bool canLoadData() const override;

  // --- for the game's merge: each takes over one value of the other copy if it is to win ---

  void mergeOther(std::string_view key, const Json& value);  // only where there is none
  void mergeBool(std::string_view key, const Json& value, bool acceptedState) {
    mergeBool(data_, key, value, acceptedState);
  }
  static void mergeBool(Json& data, std::string_view key, const Json& value, bool acceptedState);  // that state wins
  void mergeBiggerInt(std::string_view key, const Json& value) { mergeBiggerInt(data_, key, value); }
  static void mergeBiggerInt(Json& data, std::string_view key, const Json& value);
  void mergeBiggerLong(std::string_view key, const Json& value);
  void mergeTimedValue(std::string_view key, const Json& newData) { mergeTimedValue(data_, key, newData); }
  static void mergeTimedValue(Json& currentData, std::string_view key, const Json& newData);  // the later one wins

 protected:
  void loadStorageData(User uInfo, Action<> cb) override;
  void saveData(User uInfo, bool forced, bool resolve, int32_t commitIndex, SaveDone cb) override;
  WorkerThreadStep onPreEncryptDataWorkerThread(int32_t commitIndex) override;
  std::string getName(const User& uInfo, const std::string& bName, bool force) const override;
  Text getPassword(const User& uInfo, const Text& p, bool force) const override;
  User documentUser() const override { return localUser_; }
  void onCommitWaits() override;
  virtual bool hasProgress() const { return data_.size() > 0; }
  virtual void onCopyTaken() {}  // the document is now that of another device
  // The cloud held a save, which has taken the place of what was played before the first sign-in.
  virtual void onOldDataDropped(const Json& oldData) {}
  // Whether this document holds what the cloud knew; also when there is none.
  bool hasMetCloud() const { return !localUser_ || !isCloudSyncAvailable_ || receivedFirstDataForUser_; }

 private:
  struct ConflictData {  // copies that belong together
    std::vector<std::string> dataList;
    User cryptUser;  // for whom they are enciphered; none: the current user
  };
  struct PendingConflicts {
    std::deque<ConflictData> conflicts;
    bool hasRealConflicts = false;  // the platform waits for a decision
  };

  bool isSynchronised() const { return isLegacyRW_ || isCloudSyncAvailable_; }
  bool isStill(int userIndex);
  void changeUser(User u);
  void chooseLocalUser();
  void keepForMigration(const User& next);
  void takeOldData();
  bool isUntouched() const;
  std::string movingKey() const { return "moving_" + getName(); }  // whose progress is on its way from the old document
  void onLocalCopyLoaded(int userIndex);
  void requestFirstData();
  void reportUserChange();
  void reportDataResult(bool hasNewData);
  void tellGame(bool userChanged);

  void onCloudData(const components::gamelib::StorageData& answer, const User& cryptUser, bool fromGameServices);
  void onCloudHoldsNothing();
  void onCloudError();

  void onConflict(ConflictData copies, bool isRealConflict, const Text& userId);
  void startMerge(ConflictData copies, bool isRealConflict);
  void mergeCopies(std::vector<Json> copies, bool isRealConflict);
  bool startPendingMerge(bool isRealConflict);
  void finishMerge(bool hasNewData, bool isRealConflict);

  bool mustSend(const Text& text, bool isNew, bool forced) const;
  void send(const std::string& text, bool resolve, int32_t commitIndex, Action<> done);
  void saveLocally();

  components::GameLib& gLib_;
  DataUpdatedCB onDataUpdated_;
  ConflictCB onHasConflictCB_;
  Action<CloudStorage2&> onInitialDataLoad_;
  Providers providers_;

  User currentUser_;
  User localUser_;     // whose copy is played on this device
  int userIndex_ = 0;  // counts the users: what began under another one is over
  bool hasInitialUserSet_ = false;
  bool inUserChange_ = false;
  std::optional<User> newUser_;  // waits for the running change
  Json oldData_;                 // what was played before the first sign-in

  bool receivedFirstDataForUser_ = false;
  bool beganEmpty_ = false;  // he had no copy on this device
  int setUserTimeoutIndex_ = 0;
  int onDataNotReceivedRetryIndex_ = 0;
  float onDataNotReceivedReloadSeconds_ = DEFAULT_RELOAD_SECONDS;
  int currentDataIndex_ = 0;
  Text cloudText_;  // what the cloud holds, as far as we know

  enum class Merge { None, Reading, Saving };  // the copies are deciphered, then merged and the result is saved
  Merge merge_ = Merge::None;
  bool hasMerged_ = false;   // since the last result was saved
  bool hasNewData_ = false;  // a merge brought something that the game hasn't heard of yet
  PendingConflicts pendingConflicts_;
  bool saveHeldBack_ = false;   // a commit waits for the end of the merge
  bool waitsForCloud_ = false;  // the last save is on the disk, the cloud hasn't confirmed it
  bool inLocalSave_ = false;    // the document goes to the disk alone
  bool needsLocalSave_ = false;
};

}  // namespace storage2
}  // namespace NativeComm
