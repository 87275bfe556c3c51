#include "NativeComm/storage2/CloudStorage2.h"
#include "NativeComm/util/BGTask.h"
#include "NativeComm/util/Conv.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "NativeComm/util/Crypt.h"
#include "base/Log.h"

// What becomes of the copies that arrive from the cloud and from the further places.
namespace NativeComm::storage2 {

using util::Conv;

void CloudStorage2::onConflict(ConflictData copies, bool isRealConflict, const Text& userId) {
  if (!isStill(userIndex_) || !isSameUser(currentUser_, userId)) return;
  if (merge_ == Merge::None && !inDataLoad_) return startMerge(std::move(copies), isRealConflict);
  pendingConflicts_.conflicts.push_back(std::move(copies));
  pendingConflicts_.hasRealConflicts |= isRealConflict;
}

bool CloudStorage2::startPendingMerge(bool isRealConflict) {
  if (pendingConflicts_.conflicts.empty()) return false;
  ConflictData next = std::move(pendingConflicts_.conflicts.front());
  pendingConflicts_.conflicts.pop_front();
  startMerge(std::move(next), isRealConflict || pendingConflicts_.hasRealConflicts);
  return true;
}

void CloudStorage2::startMerge(ConflictData copies, bool isRealConflict) {
  merge_ = Merge::Reading;
  ++setUserTimeoutIndex_;
  ++onDataNotReceivedRetryIndex_;
  const Text password =
      copies.cryptUser ? getPassword(copies.cryptUser, pass_, true) : getPassword(currentUser_, pass_, false);
  util::BGTask::Run([this, self = base::Ref<CloudStorage2>(this), userIndex = userIndex_,
                     texts = std::move(copies.dataList), password, isRealConflict] {
    std::vector<Json> readable;
    for (const std::string& text : texts) {
      Json copy = documentOf(text, password);
      if (copy.isObject()) readable.push_back(std::move(copy));
    }
    CoreNativeBehaviour::run([=, this] {
      if (self && isStill(userIndex)) mergeCopies(readable, isRealConflict);
    });
  });
}

void CloudStorage2::mergeCopies(std::vector<Json> copies, bool isRealConflict) {
  Json dropped;
  if (!copies.empty()) {
    dropped = std::exchange(oldData_, {});
  } else if (oldData_.isObject() && isUntouched()) {  // what the cloud holds is damaged
    takeOldData();
    hasMerged_ = true;
  }
  if (!copies.empty() && isUntouched()) {  // a new device gets all of it, also what a merge leaves to each device
    install(copies.front(), currentUser_);
    onCopyTaken();
    copies.erase(copies.begin());
    hasMerged_ = true;
  }
  if (!copies.empty()) bringStampsBack();
  const bool before = std::exchange(postponeCheckInit_, true);
  for (const Json& copy : copies) {
    base::guarded("merging a copy of the storage '" + name_ + "'", [&] { onHasConflictCB_(*this, copy); });
    hasMerged_ = true;
  }
  if (dropped.isObject()) {
    base::guarded("old data of the storage '" + name_ + "'", [&] { onOldDataDropped(dropped); });
  }
  postponeCheckInit_ = before;
  if (!hasMerged_) return finishMerge(false, false);
  if (startPendingMerge(isRealConflict)) return;
  hasMerged_ = false;
  merge_ = Merge::Saving;
  forceCommit(isRealConflict);
}

void CloudStorage2::finishMerge(bool hasNewData, bool isRealConflict) {
  hasNewData_ |= hasNewData;
  if (startPendingMerge(isRealConflict)) return;
  merge_ = Merge::None;
  if (std::exchange(saveHeldBack_, false)) {
    clearInCommitFlag();
    commit();
  }
  reportDataResult(std::exchange(hasNewData_, false));
}

// --- what the game merges with ---

void CloudStorage2::mergeOther(std::string_view key, const Json& value) {
  if (data_.get(key).isNull()) set(key, value);
}

void CloudStorage2::mergeBool(Json& data, std::string_view key, const Json& value, bool acceptedState) {
  if (value == Json(acceptedState)) data.set(key, acceptedState);
}

void CloudStorage2::mergeBiggerInt(Json& data, std::string_view key, const Json& value) {
  if (!value.isNumber()) return;
  const Json local = data.get(key);
  data.set(key, std::max(local.isNumber() ? Conv::toInt(local) : 0, Conv::toInt(value)));
}

void CloudStorage2::mergeBiggerLong(std::string_view key, const Json& value) {
  const auto toLong = [](const Json& number) { return number.isInteger() ? number.asInt64() : Conv::toLong(number); };
  if (!value.isNumber()) return;
  const Json local = data_.get(key);
  data_.set(key, std::max(local.isNumber() ? toLong(local) : 0, toLong(value)));
}

void CloudStorage2::mergeTimedValue(Json& currentData, std::string_view key, const Json& newData) {
  const Json* value = newData.find(key);
  if (!value) return;
  const auto stampIn = [stamp = timeKey(key)](const Json& data) {
    const Json found = data.get(stamp);
    return found.isNumber() ? Conv::toInt(found) : 0;
  };
  const int32_t newStamp = stampIn(newData);
  const int32_t currentStamp = stampIn(currentData);
  if (newStamp < 1 ? currentStamp != 0 : currentStamp >= newStamp) return;
  setTimedValue(currentData, key, *value);
  // With the moment of the change, not of this merge: another device may have changed it in between, and still has to
  // say so. But a clock that was ahead must not win for ever.
  if (newStamp >= 1) currentData.set(timeKey(key), std::min(newStamp, stampIn(currentData)));
}

// --- the further places ---

CloudStorage2::WorkerThreadStep CloudStorage2::onPreEncryptDataWorkerThread(int32_t commitIndex) {
  struct Copy {
    std::shared_ptr<BaseStorageProvider> provider;
    Text password, data;
  };
  std::vector<Copy> copies;
  for (const auto& provider : providers_) {
    if (!provider->isAvailable()) continue;
    copies.push_back({provider, getPassword(provider->getCryptUser(), pass_, true), provider->getData()});
  }
  if (copies.empty()) return {};
  return [this, self = base::Ref<CloudStorage2>(this), copies, commitIndex](const std::string& sData) {
    for (const Copy& copy : copies) {
      const std::string text = copy.password ? util::Crypt::encrypt(sData, *copy.password) : sData;
      if (text == copy.data) continue;
      CoreNativeBehaviour::run([this, self, provider = copy.provider, text, commitIndex] {
        if (self && provider->isAvailable() && !hasWrongCommitIndex(commitIndex))
          provider->setNewData(currentUser_, text);
      });
    }
  };
}

}  // namespace NativeComm::storage2
