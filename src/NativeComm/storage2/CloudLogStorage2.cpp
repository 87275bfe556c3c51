#include "NativeComm/storage2/CloudLogStorage2.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <set>

#include "NativeComm/util/Disk.h"
#include "base/Clock.h"
#include "base/Crypto.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Wrapping.h"

namespace NativeComm::storage2 {

namespace {

using base::wrappingDifference;
using base::wrappingSum;

constexpr size_t ENTRY_SIZE = 8;
constexpr const char* COUNT = "n";            // of changes, in a share
constexpr const char* FORGIVEN = "forgiven";  // the share of debts

int32_t valueOf(const CloudLogStorage2::Log& log) {
  int32_t value = 0;
  for (const TransactionData& entry : log) value = wrappingSum(value, entry.value);
  return value;
}

Json objectIn(Json parent, const std::string& key) {
  const Json found = parent.get(key);
  if (found.isObject()) return found;
  const Json made = Json::object();
  parent.set(key, made);
  return made;
}

int32_t numberIn(const Json& share, const std::string& key) {
  const Json found = share.get(key);
  return found.isInteger() ? static_cast<int32_t>(found.asInt64()) : 0;
}

// What all devices and deals have made of an item.
int32_t sharesOf(const Json& document, int32_t item) {
  const Json shares = document.get(CloudLogStorage2::SHARES);
  int32_t sum = 0;
  for (const Json::Entry& owner : shares.entries()) {
    sum = wrappingSum(sum, numberIn(owner.value, std::to_string(item)));
  }
  return sum;
}

int32_t addedTo(const std::string& count, const Json& shares) {
  const Json parts = shares.get(count);
  int32_t sum = 0;
  for (const Json::Entry& part : parts.entries()) sum = wrappingSum(sum, numberIn(parts, part.key));
  return sum;
}

int32_t readInt(const base::Bytes& bytes, size_t index) {
  uint32_t value = 0;
  for (size_t i = 0; i < 4; ++i) value |= static_cast<uint32_t>(bytes[index + i]) << (8 * i);
  return static_cast<int32_t>(value);
}
void writeInt(base::Bytes& bytes, int32_t value) {
  for (int shift = 0; shift < 32; shift += 8)
    bytes.push_back(static_cast<uint8_t>(static_cast<uint32_t>(value) >> shift));
}

}  // namespace

CloudLogStorage2::CloudLogStorage2(std::string name, Text password, bool isLegacyRW, BaseCore& core,
                                   Action<CloudStorage2&> onInitialDataLoad, Providers providers)
    : CloudStorage2(
          std::move(name), std::move(password), isLegacyRW, core,
          [this](CloudStorage2&, bool userChanged) { onStorageDataUpdated(userChanged); },
          [this](CloudStorage2&, const Json& otherCopy) { onLogConflict(otherCopy); }, std::move(onInitialDataLoad),
          std::move(providers)) {}

CloudLogStorage2& CloudLogStorage2::setOnDataUpdatedConflictCallback(Action<bool> dataChangedCB,
                                                                     DataConflictCB dataConflictCB,
                                                                     Action<Json> oldDataDroppedCB) {
  dataChangedCB_ = std::move(dataChangedCB);
  dataConflictCB_ = std::move(dataConflictCB);
  oldDataDroppedCB_ = std::move(oldDataDroppedCB);
  return *this;
}

void CloudLogStorage2::onStorageDataUpdated(bool userChanged) {
  if (dataChangedCB_) dataChangedCB_(userChanged);
}

int32_t CloudLogStorage2::getCurrentTime() {
  return static_cast<int32_t>(static_cast<int64_t>(std::floor(base::Clock::unixSeconds())) - REF_DATE);
}

int32_t CloudLogStorage2::getItemValue(int32_t item, int32_t def) const {
  const auto found = items_.find(item);
  return found == items_.end() ? def : found->second.value;
}

CloudLogStorage2& CloudLogStorage2::addTransaction(int32_t item, int32_t value) {
  if (items_.empty() && !hasMetCloud()) data_.set(ALONE, true);
  Item& changed = items_[item];
  int32_t time = getCurrentTime();
  if (changed.log.empty()) {
    changed.log.push_back({time, 0});
  } else if (changed.log.back().time >= time) {
    time = wrappingSum(changed.log.back().time, 1);
  }
  const int32_t change = wrappingDifference(value, changed.value);
  changed.log.push_back({time, change});
  changed.value = value;
  changed.changed = true;
  addToShare(getShareOwner(), item, change);
  return *this;
}

void CloudLogStorage2::addToShare(const std::string& owner, int32_t item, int32_t change) {
  Json share = objectIn(objectIn(data_, SHARES), owner);
  const std::string key = std::to_string(item);
  share.set(COUNT, numberIn(share, COUNT) + 1);
  share.set(key, wrappingSum(numberIn(share, key), change));
}

// Beside the shares, by count: of one without a number of changes two copies keep the larger parts, also in games that
// don't know of counts yet.
void CloudLogStorage2::addToCount(const std::string& count, int32_t more) {
  Json parts = objectIn(objectIn(data_, SHARES), count);
  const std::string part = "+" + std::to_string(base::crc32(getShareOwner()));  // deals have long names
  parts.set(part, numberIn(parts, part) + more);
}

int32_t CloudLogStorage2::mergeCounts(const std::string& count, int32_t own, int32_t other) const {
  const int32_t older = own - addedTo(count, ownShares_), otherOlder = other - addedTo(count, otherShares_);
  // An older game raises the count, but not the shares: then the smaller rest is right.
  const int32_t common = isAlone_ ? otherOlder : isOtherAlone_ ? older : std::min(older, otherOlder);
  return std::max({common + addedTo(count, data_.get(SHARES)), own, other});
}

int32_t CloudLogStorage2::getDealValue(const Json& document, const std::string& deal, int32_t item) {
  return numberIn(document.get(SHARES).get(deal), std::to_string(item));
}

int32_t CloudLogStorage2::getDealChanges(const Json& document, const std::string& deal) {
  return numberIn(document.get(SHARES).get(deal), COUNT);
}

std::string CloudLogStorage2::device() {
  const Json known = data_.get(DEVICE);
  if (known.isString() && known == Json(device_)) return device_;
  // Of two that went on from the same share only one would count, so in doubt it begins a new one. The save may have
  // gone back, to a backup or the one before, and the cloud may hold what the device did since. Or it came with all the
  // files of another phone, which is still played on.
  const Json place = util::Disk::get().birthOf(folder());
  if (known.isString() && hasMetCloud() && data_.get(PLACE) == place) return device_ = known.asString();
  device_ = std::to_string(base::MersenneTwister().range(1, INT32_MAX));
  data_.set(DEVICE, device_);
  data_.set(PLACE, place);
  return device_;
}

// --- the document ---

std::optional<int32_t> CloudLogStorage2::itemOf(std::string_view key) {
  const std::string_view number = key.substr(std::string_view(KEY).size());
  int32_t item = 0;
  const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), item);
  if (!number.empty() && error == std::errc() && end == number.data() + number.size()) return item;
  base::Log::error("The saved item '" + std::string(key) + "' has no number and is left out");
  return {};
}

bool CloudLogStorage2::readEncodedData(std::string_view encodedData, Log& list, int32_t& finalValue) {
  base::Bytes bytes;
  try {
    bytes = base::fromBase64(encodedData);
  } catch (const std::exception&) {
    return false;
  }
  if (bytes.empty() || bytes.size() % ENTRY_SIZE) return false;
  list.clear();
  for (size_t i = 0; i < bytes.size(); i += ENTRY_SIZE) list.push_back({readInt(bytes, i), readInt(bytes, i + 4)});
  finalValue = valueOf(list);
  return true;
}

std::string CloudLogStorage2::encode(const Log& log) {
  base::Bytes bytes;
  bytes.reserve(log.size() * ENTRY_SIZE);
  for (const TransactionData& entry : log) {
    writeInt(bytes, entry.time);
    writeInt(bytes, entry.value);
  }
  return base::toBase64(bytes);
}

void CloudLogStorage2::onNewDataLoaded(const User& uInfo) {
  CloudStorage2::onNewDataLoaded(uInfo);
  device_.clear();
  items_.clear();
  for (const Json::Entry& entry : data_.entries()) {
    if (!entry.key.starts_with(KEY) || !entry.value.isString()) continue;
    const auto number = itemOf(entry.key);
    Item item;
    if (number && readEncodedData(entry.value.asString(), item.log, item.value)) items_[*number] = std::move(item);
  }
}

void CloudLogStorage2::onDataPreCommit(Json& commitData, Json& originalData) {
  CloudStorage2::onDataPreCommit(commitData, originalData);
  const int32_t threshold = wrappingDifference(getCurrentTime(), SEVEN_DAYS);
  for (auto& [number, item] : items_) {
    if (!item.changed) continue;
    Log& log = item.log;
    size_t folded = 0;  // into the first entry
    while (folded + 1 < log.size() && log[folded + 1].time <= threshold) {
      ++folded;
      log[0] = {log[folded].time, wrappingSum(log[0].value, log[folded].value)};
    }
    log.erase(log.begin() + 1, log.begin() + 1 + static_cast<std::ptrdiff_t>(folded));
    const Json text = encode(log);
    const std::string key = KEY + std::to_string(number);
    commitData.set(key, text);
    originalData.set(key, text);
    item.changed = false;
  }
}

// --- merging ---

void CloudLogStorage2::onLogConflict(const Json& newData) {
  Json others = newData.copy();
  for (const char* key : {SHARES, DEVICE, PLACE, ALONE}) others.remove(key);
  std::map<int32_t, Item> incoming;
  for (const Json::Entry& entry : newData.entries()) {
    if (!entry.key.starts_with(KEY)) continue;
    others.remove(entry.key);
    const auto number = itemOf(entry.key);
    Item item;
    if (number && entry.value.isString() && readEncodedData(entry.value.asString(), item.log, item.value)) {
      incoming[*number] = std::move(item);
    }
  }

  // What a value has beside the shares comes from a save that is older than they are. While both agree on that, or one
  // can't know of it, the shares tell the rest exactly; otherwise the logs know more.
  isAlone_ = data_.has(ALONE);
  isOtherAlone_ = newData.has(ALONE);
  std::map<int32_t, int32_t> agreed;
  for (const auto& [number, other] : incoming) {
    const auto own = items_.find(number);
    if (own == items_.end()) continue;
    const int32_t older = wrappingDifference(own->second.value, sharesOf(data_, number));
    const int32_t otherOlder = wrappingDifference(other.value, sharesOf(newData, number));
    if (older == otherOlder || isAlone_ || isOtherAlone_) agreed[number] = isAlone_ ? otherOlder : older;
  }
  data_.remove(ALONE);
  ownShares_ = data_.get(SHARES).copy();
  otherShares_ = newData.get(SHARES);
  mergeShares(otherShares_);

  for (auto& [number, other] : incoming) {
    Item& item = items_[number];
    item.changed = true;
    mergeLog(item, std::move(other.log));
    if (const auto older = agreed.find(number); older != agreed.end()) {
      const int32_t exact = wrappingSum(older->second, sharesOf(data_, number));
      item.log.front().value = wrappingSum(item.log.front().value, wrappingDifference(exact, item.value));
      item.value = exact;
    }
  }
  if (dataConflictCB_) dataConflictCB_(*this, others);

  // Last: the game may have paid something back.
  for (auto& [number, item] : items_) {
    if (item.value >= 0) continue;
    const int32_t debt = wrappingDifference(0, item.value);
    item.log.push_back({getCurrentTime(), debt});
    item.value = 0;
    item.changed = true;
    addToShare(FORGIVEN, number, debt);
  }
}

// The log that was folded later is right about the past, and what the other one knows of the time since is added to it.
void CloudLogStorage2::mergeLog(Item& item, Log incoming) const {
  Log& base = item.log;
  if (base.empty() || incoming.front().time >= base.front().time) std::swap(base, incoming);
  std::set<int32_t> known;
  for (const TransactionData& entry : base) known.insert(entry.time);
  for (size_t i = 1; i < incoming.size(); ++i) {
    if (incoming[i].time > base.front().time && !known.contains(incoming[i].time)) base.push_back(incoming[i]);
  }
  std::stable_sort(base.begin() + 1, base.end(),
                   [](const TransactionData& a, const TransactionData& b) { return a.time < b.time; });
  item.value = valueOf(base);
}

// Only its device adds to a share: the one with more changes holds the other. A deal may have been closed by several.
void CloudLogStorage2::mergeShares(const Json& shares) {
  for (const Json::Entry& owner : shares.entries()) {
    Json own = objectIn(objectIn(data_, SHARES), owner.key);
    const int32_t ahead = wrappingDifference(numberIn(owner.value, COUNT), numberIn(own, COUNT));
    for (const Json::Entry& item : owner.value.entries()) {
      const bool isMore = numberIn(owner.value, item.key) > numberIn(own, item.key);
      if (ahead <= 0 && !(ahead == 0 && isMore)) continue;
      own.set(item.key, item.value);
      if (data_.get(DEVICE) == Json(owner.key)) data_.remove(DEVICE);  // another phone goes on with a copy of this save
    }
  }
}

}  // namespace NativeComm::storage2
