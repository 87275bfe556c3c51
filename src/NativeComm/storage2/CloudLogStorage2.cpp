#include "NativeComm/storage2/CloudLogStorage2.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <set>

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
constexpr int32_t LONGEST_STEP = 1000;  // seconds, in a log that ends in the future

int32_t valueOf(const CloudLogStorage2::Log& log) {
  int32_t value = 0;
  for (const TransactionData& entry : log) value = wrappingSum(value, entry.value);
  return value;
}

// The fresh documents that one has grown out of: its own beginning, and those of the documents merged into it. Two that
// share none know nothing of each other, as on a new phone whose player couldn't reach the cloud yet.
std::set<int64_t> originsOf(const Json& document) {
  std::set<int64_t> origins;
  const Json known = document.get(CloudLogStorage2::ORIGINS);
  for (const Json::Entry& entry : known.entries()) {
    if (entry.value.isInteger()) origins.insert(entry.value.asInt64());
  }
  const auto isLog = [](const Json::Entry& entry) { return entry.key.starts_with(CloudLogStorage2::KEY); };
  if (origins.empty() && std::any_of(document.entries().begin(), document.entries().end(), isLog)) origins.insert(0);
  return origins;
}

bool shareNone(const std::set<int64_t>& a, const std::set<int64_t>& b) {
  return std::none_of(a.begin(), a.end(), [&](int64_t origin) { return b.contains(origin); });
}
bool isMore(const std::set<int64_t>& a, const std::set<int64_t>& b) {
  return a.size() > b.size() && std::includes(a.begin(), a.end(), b.begin(), b.end());
}

Json objectIn(Json parent, const std::string& key) {
  const Json found = parent.get(key);
  if (found.isObject()) return found;
  const Json made = Json::object();
  parent.set(key, made);
  return made;
}

constexpr int64_t NEVER = std::numeric_limits<int64_t>::min();

int64_t timeUnder(const Json& times, const std::string& item) {
  const Json time = times.get(item);
  return time.isInteger() ? time.asInt64() : NEVER;
}

// Whether `document` holds all that was folded into the first entry of `log`, an item of the other document.
bool holdsPastOf(const CloudLogStorage2::Log& log, const Json& other, const Json& document, const std::string& item) {
  const Json seenThere = other.get(CloudLogStorage2::SEEN), seen = document.get(CloudLogStorage2::SEEN);
  return std::all_of(seenThere.entries().begin(), seenThere.entries().end(), [&](const Json::Entry& device) {
    const int64_t folded = std::min<int64_t>(timeUnder(device.value, item), log.front().time);
    return folded <= timeUnder(seen.get(device.key), item);
  });
}

// Up to where `document` knows what stands in the other one, if that is all that `other` could tell it.
int64_t endOfKnown(const Json& document, const Json& other, const std::string& item) {
  const Json writer = other.get(CloudLogStorage2::WRITER), device = writer.get("d");
  if (!device.isString() || !writer.get("m").isObject()) return std::numeric_limits<int64_t>::max();
  return std::max(timeUnder(document.get(CloudLogStorage2::SEEN).get(device.asString()), item),
                  timeUnder(writer.get("m"), item));
}

// Nothing was folded into its first entry yet: all that ever happened stands in the others.
bool isWhole(const CloudLogStorage2::Log& log) {
  return log.size() > 1 && log[0].value == 0 && log[1].time == log[0].time;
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
                                                                     DataConflictCB dataConflictCB) {
  dataChangedCB_ = std::move(dataChangedCB);
  dataConflictCB_ = std::move(dataConflictCB);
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
  if (items_.empty()) data_.set(ORIGINS, Json::list({base::MersenneTwister().range(1, INT32_MAX)}));
  const std::string device = writer().get("d").asString();
  Item& changed = items_[item];
  int32_t time = getCurrentTime();
  if (changed.log.empty()) {
    changed.log.push_back({time, 0});
  } else if (changed.log.back().time >= time) {
    // In one that goes on behind the end of a clock that was ahead, two devices would stamp their changes alike, and
    // those of one would be taken for the other's.
    const bool isAhead = changed.log.back().time - int64_t{time} > LONGEST_STEP;
    time = wrappingSum(changed.log.back().time, isAhead ? base::MersenneTwister().range(1, LONGEST_STEP + 1) : 1);
  }
  changed.log.push_back({time, wrappingDifference(value, changed.value)});
  changed.value = value;
  changed.changed = true;
  objectIn(objectIn(data_, SEEN), device).set(std::to_string(item), time);
  return *this;
}

Json CloudLogStorage2::writer() {
  Json writer = objectIn(data_, WRITER);
  if (!writer.get("d").isString()) {
    writer.set("d", std::to_string(base::MersenneTwister().range(1, INT32_MAX)));
    markAllAsMet(writer);
  }
  return writer;
}

void CloudLogStorage2::markAllAsMet(Json writer) const {
  Json met = Json::object();
  for (const auto& [number, item] : items_) {
    if (!item.log.empty()) met.set(std::to_string(number), item.log.back().time);
  }
  writer.set("m", met);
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
  // What the cloud hasn't got yet stays as it is: folded, nobody could tell it from what the others know.
  const bool mayFold = isInTouch();
  const int32_t threshold = wrappingDifference(getCurrentTime(), SEVEN_DAYS);
  for (auto& [number, item] : items_) {
    if (!item.changed) continue;
    Log& log = item.log;
    size_t folded = 0;  // into the first entry
    while (mayFold && folded + 1 < log.size() && log[folded + 1].time <= threshold) {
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
  const std::set<int64_t> own = originsOf(data_), incoming = originsOf(newData);
  const Knows knows = shareNone(own, incoming)   ? Knows::NothingOfTheOther
                      : isMore(own, incoming)    ? Knows::MoreThanTheOther
                      : isMore(incoming, own)    ? Knows::LessThanTheOther
                                                 : Knows::TheSame;
  Json others = newData.copy();
  for (const char* key : {ORIGINS, SEEN, WRITER}) others.remove(key);
  for (const Json::Entry& entry : newData.entries()) {
    if (!entry.key.starts_with(KEY)) continue;
    others.remove(entry.key);
    const auto item = itemOf(entry.key);
    Log log;
    int32_t value = 0;
    if (item && entry.value.isString() && readEncodedData(entry.value.asString(), log, value)) {
      mergeLog(*item, std::move(log), value, knows, newData);
    }
  }
  const Json seenThere = newData.get(SEEN);
  for (const Json::Entry& device : seenThere.entries()) {
    Json seen = objectIn(objectIn(data_, SEEN), device.key);
    for (const Json::Entry& item : device.value.entries()) {
      if (timeUnder(device.value, item.key) > timeUnder(seen, item.key)) seen.set(item.key, item.value);
    }
  }
  markAllAsMet(writer());
  if (own != incoming) {
    std::set<int64_t> all = own;
    all.insert(incoming.begin(), incoming.end());
    const Json list = Json::list();
    for (int64_t origin : all) Json(list).push(origin);
    data_.set(ORIGINS, list);
  }
  if (dataConflictCB_) dataConflictCB_(*this, others);
}

// Of two logs that know of each other, one is right about the past: the one that has met more devices, or holds what was
// folded in the other, or was folded later. What the other one knows of the time since is added to it, and what its
// device did far from the cloud. Logs that don't know of each other add up; what was never folded stays so, for a third
// device that knows only one of them may still bring what it did meanwhile.
void CloudLogStorage2::mergeLog(int32_t number, Log incoming, int32_t incomingValue, Knows knows,
                                const Json& newData) {
  Item& item = items_[number];
  item.changed = true;
  if (item.log.empty()) {
    item.log = std::move(incoming);
    item.value = incomingValue;
    return;
  }
  Log& base = item.log;
  const bool addsUp = knows == Knows::NothingOfTheOther;
  // Whole logs take their place behind all others, the one that reaches back furthest first.
  const auto rank = [addsUp](const Log& log) { return log.front().time * int64_t{addsUp && isWhole(log) ? -1 : 1}; };
  const std::string key = std::to_string(number);
  bool isIncomingRight = rank(incoming) >= rank(base);
  if (knows == Knows::TheSame) {
    const bool isHeldHere = holdsPastOf(incoming, newData, data_, key);
    if (holdsPastOf(base, data_, newData, key) != isHeldHere) isIncomingRight = !isHeldHere;
  } else if (!addsUp) {
    isIncomingRight = knows == Knows::LessThanTheOther;
  }
  const int64_t knownUntil = isIncomingRight ? endOfKnown(newData, data_, key) : endOfKnown(data_, newData, key);
  if (isIncomingRight) std::swap(base, incoming);
  std::set<int32_t> known;
  for (const TransactionData& entry : base) known.insert(entry.time);
  const size_t before = base.size();
  for (size_t i = addsUp && !isWhole(incoming) ? 0 : 1; i < incoming.size(); ++i) {
    TransactionData entry = incoming[i];
    if (entry.time <= base.front().time) {
      if (addsUp || entry.time > knownUntil) base.front().value = wrappingSum(base.front().value, entry.value);
      continue;
    }
    while (addsUp && known.contains(entry.time)) ++entry.time;  // another change in the same second
    if (known.insert(entry.time).second) base.push_back(entry);
  }
  if (base.size() > before) {
    std::stable_sort(base.begin() + 1, base.end(),
                     [](const TransactionData& a, const TransactionData& b) { return a.time < b.time; });
  }
  item.value = valueOf(base);
  if (item.value < 0) {
    base.push_back({getCurrentTime(), wrappingDifference(0, item.value)});
    item.value = 0;
  }
}

}  // namespace NativeComm::storage2
