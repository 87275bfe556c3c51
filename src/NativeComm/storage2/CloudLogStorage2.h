#pragma once

#include <map>

#include "NativeComm/storage2/CloudStorage2.h"

namespace NativeComm::storage2 {

// One change of an item's value; in the first entry of a log the value that it started from.
struct TransactionData {
  int32_t time;  // seconds since the reference date
  int32_t value;
  friend bool operator==(const TransactionData&, const TransactionData&) = default;
};

// A cloud storage that keeps numbered items (currencies, boosters) as logs of dated changes. A log reaches back a week;
// older changes are folded into its first entry. What a player earned and spent on several devices adds up, however
// long they were apart, because each keeps its own sum beside the logs.
class CloudLogStorage2 : public CloudStorage2 {
 public:
  static constexpr const char* KEY = "i|d";
  // By device or deal: its change of each item, and how many ("n"). By count, as a card's: what each has added.
  static constexpr const char* SHARES = "i|c";
  static constexpr const char* DEVICE = "i|w";  // whose copy it is
  static constexpr const char* PLACE = "i|p";   // the folder in which it became that: a copied phone has another
  static constexpr const char* ALONE = "i|a";   // begun while the cloud was out of reach, and has met no other copy yet
  static constexpr int32_t SEVEN_DAYS = 604800;
  static constexpr int64_t REF_DATE = 1477412672;  // Unix time
  using Log = std::vector<TransactionData>;
  using DataConflictCB = std::function<void(CloudLogStorage2&, Json otherCopy)>;

  CloudLogStorage2(std::string name, Text password, bool isLegacyRW, BaseCore& core,
                   Action<CloudStorage2&> onInitialDataLoad, Providers providers);

  // `dataChangedCB(userChanged)` after a new document; `dataConflictCB` merges what isn't a log; `oldDataDroppedCB` may
  // save some of what was played before the first sign-in, when a save from the cloud has taken its place.
  CloudLogStorage2& setOnDataUpdatedConflictCallback(Action<bool> dataChangedCB, DataConflictCB dataConflictCB,
                                                     Action<Json> oldDataDroppedCB = nullptr);

  bool hasItem(int32_t item) const { return items_.contains(item); }
  int32_t getItemValue(int32_t item, int32_t def) const;
  CloudLogStorage2& addTransaction(int32_t item, int32_t value);  // the new value, not the change; commit it yourself

  // As long as it lives, all changes belong to a deal. Several devices may close the same one before they meet: then it
  // counts once.
  class Deal {
   public:
    Deal(CloudLogStorage2* storage, std::string name) : storage_(storage) {
      if (storage_) outer_ = std::exchange(storage_->deal_, std::move(name));
    }
    ~Deal() {
      if (storage_) storage_->deal_ = std::move(outer_);
    }
    Deal(const Deal&) = delete;
    Deal& operator=(const Deal&) = delete;

   private:
    CloudLogStorage2* storage_;
    std::string outer_;
  };

  // The game keeps a count that never falls, as that of a card's copies. What several devices add to it adds up, too.
  void addToCount(const std::string& count, int32_t more);
  // While two copies are merged. What nobody has added was there before or is from an older game, and counts once.
  int32_t mergeCounts(const std::string& count, int32_t own, int32_t other) const;

  static int32_t getDealValue(const Json& document, const std::string& deal, int32_t item);  // how it changed the item
  static int32_t getDealChanges(const Json& document, const std::string& deal);              // how many there were

  static int32_t getCurrentTime();
  static bool readEncodedData(std::string_view encodedData, Log& list, int32_t& finalValue);

 protected:
  void onNewDataLoaded(const User& uInfo) override;
  void onDataPreCommit(Json& commitData, Json& originalData) override;
  void onOldDataDropped(const Json& oldData) override {
    if (oldDataDroppedCB_) oldDataDroppedCB_(oldData);
  }
  bool hasProgress() const override { return !items_.empty(); }
  void onCopyTaken() override {
    for (const char* key : {DEVICE, PLACE, ALONE}) data_.remove(key);
  }

 private:
  struct Item {
    Log log;
    int32_t value = 0;
    bool changed = false;  // its text in the document is out of date
  };
  static std::optional<int32_t> itemOf(std::string_view key);  // none: not the key of a log
  static std::string encode(const Log& log);
  void onStorageDataUpdated(bool userChanged);
  void onLogConflict(const Json& newData);
  void mergeLog(Item& item, Log incoming) const;
  void mergeShares(const Json& shares);
  void addToShare(const std::string& owner, int32_t item, int32_t change);
  std::string getShareOwner() { return deal_.empty() ? device() : deal_; }
  std::string device();

  Action<bool> dataChangedCB_;
  DataConflictCB dataConflictCB_;
  Action<Json> oldDataDroppedCB_;
  std::map<int32_t, Item> items_;
  Json ownShares_, otherShares_;  // of both copies, before they were merged
  bool isAlone_ = false, isOtherAlone_ = false;
  std::string device_;  // whose share this run of the game has added to
  std::string deal_;    // none: what changes is this device's own
};

}  // namespace NativeComm::storage2
