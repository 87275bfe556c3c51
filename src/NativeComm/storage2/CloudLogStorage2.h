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

// A cloud storage that keeps numbered items (currencies, boosters) as logs of dated changes, so that what a player
// earned and spent on two devices adds up. A log reaches back a week; older changes are folded into its first entry.
class CloudLogStorage2 : public CloudStorage2 {
 public:
  static constexpr const char* KEY = "i|d";
  static constexpr const char* ORIGINS = "i|o";  // the fresh documents that this one has grown out of
  static constexpr const char* SEEN = "i|s";     // by device and item: the time of its newest change in this document
  static constexpr const char* WRITER = "i|w";   // whose copy it is ("d"), and up to where it held each item ("m") when
                                                 // that device last met the others: all that came later is its own
  static constexpr int32_t SEVEN_DAYS = 604800;
  static constexpr int64_t REF_DATE = 1477412672;  // Unix time
  using Log = std::vector<TransactionData>;
  using DataConflictCB = std::function<void(CloudLogStorage2&, Json otherCopy)>;

  CloudLogStorage2(std::string name, Text password, bool isLegacyRW, BaseCore& core,
                   Action<CloudStorage2&> onInitialDataLoad, Providers providers);

  // `dataChangedCB(userChanged)` after a new document; `dataConflictCB` merges what isn't a log.
  CloudLogStorage2& setOnDataUpdatedConflictCallback(Action<bool> dataChangedCB, DataConflictCB dataConflictCB);

  int32_t getItemValue(int32_t item, int32_t def) const;
  CloudLogStorage2& addTransaction(int32_t item, int32_t value);  // the new value, not the change; commit it yourself

  static int32_t getCurrentTime();
  static bool readEncodedData(std::string_view encodedData, Log& list, int32_t& finalValue);

 protected:
  void onNewDataLoaded(const User& uInfo) override;
  void onDataPreCommit(Json& commitData, Json& originalData) override;
  void onCopyTaken() override { data_.remove(WRITER); }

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
  enum class Knows { NothingOfTheOther, LessThanTheOther, TheSame, MoreThanTheOther };  // this document, when merged
  void mergeLog(int32_t item, Log incoming, int32_t incomingValue, Knows knows, const Json& newData);
  Json writer();  // this device's mark on the document
  void markAllAsMet(Json writer) const;

  Action<bool> dataChangedCB_;
  DataConflictCB dataConflictCB_;
  std::map<int32_t, Item> items_;
};

}  // namespace NativeComm::storage2
