#include "NativeComm/storage2/CloudStorage2.h"

#include "NativeComm/BaseCore.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "NativeComm/util/Crypt.h"
#include "base/Log.h"
#include "engine/core/Preferences.h"

// The player, his local copy and the way to the cloud. What happens to the cloud's copies stands in CloudMerge.cpp.
namespace NativeComm::storage2 {

using components::gamelib::StorageData;

namespace {
constexpr float FIRST_DATA_SECONDS = 15;
constexpr float CONFIRMATION_SECONDS = 15;
constexpr float RETRY_GROWTH = 1.15f;
constexpr float RESUME_SECONDS = 1;
}  // namespace

CloudStorage2::CloudStorage2(std::string name, Text pass, bool isLegacyRW, BaseCore& core, DataUpdatedCB onDataUpdated,
                             ConflictCB onHasConflictCB, Action<CloudStorage2&> onInitialDataLoad, Providers providers)
    : Storage2(std::move(name), std::move(pass), isLegacyRW),
      gLib_(core.getGameLib()),
      onDataUpdated_(std::move(onDataUpdated)),
      onHasConflictCB_(std::move(onHasConflictCB)),
      onInitialDataLoad_(std::move(onInitialDataLoad)),
      providers_(std::move(providers)) {
  const base::Ref<CloudStorage2> self(this);
  for (const auto& provider : providers_) {
    const auto onData = [self](const Text& data, const User& cryptUser) {
      if (!self) return;
      const Text userId = self->currentUser_ ? Text(self->currentUser_->id) : Text();
      self->onCloudData({data, true, userId, self->currentDataIndex_}, cryptUser, false);
    };
    provider->init(core, onData, name_);
  }
  gLib_.setSavedGameCB(
      name_,
      [self](const StorageData& answer) {
        if (self) self->onCloudData(answer, {}, true);
      },
      [self](std::vector<std::string> copies, const Text& userId) {
        if (self) self->onConflict({std::move(copies), {}}, true, userId);
      });
}

bool CloudStorage2::isSameUser(const User& uInfo, const Text& userId) {
  return uInfo ? userId && uInfo->id == *userId : !userId;
}

// --- the player ---

void CloudStorage2::setUser(User u) {
  const Text id = u ? Text(u->id) : Text();
  if (hasInitialUserSet_ && isSameUser(currentUser_, id)) {
    newUser_.reset();
    return;
  }
  if (inUserChange_) {
    newUser_ = std::move(u);
    return;
  }
  if (hasInitialUserSet_ && !isSynchronised()) {
    currentUser_ = std::move(u);
    for (const auto& provider : providers_) provider->setMainUser(currentUser_, false);
    return;
  }

  if (hasInitialUserSet_ || !isCloudSyncAvailable_ || !u) return changeUser(std::move(u));
  // What he played before, signed out, comes along.
  inUserChange_ = true;
  Storage2::loadStorageData({}, [this, u, userIndex = ++userIndex_] {
    if (userIndex != userIndex_) return;
    inUserChange_ = false;
    changeUser(newUser_ ? *std::exchange(newUser_, std::nullopt) : u);
  });
}

void CloudStorage2::changeUser(User u) {
  keepForMigration(u);
  if (inCommit_) saveNow();  // the old user's last changes may still wait for the cloud or a merge
  ++setUserTimeoutIndex_;
  ++onDataNotReceivedRetryIndex_;
  onDataNotReceivedReloadSeconds_ = DEFAULT_RELOAD_SECONDS;
  pendingConflicts_ = {};
  inUserChange_ = true;
  receivedFirstDataForUser_ = false;
  merge_ = Merge::None;
  hasMerged_ = hasNewData_ = saveHeldBack_ = waitsForCloud_ = inLocalSave_ = needsLocalSave_ = false;
  cloudText_.reset();
  clearInCommitFlag();
  clearNeedsToCommitFlag();
  currentUser_ = std::move(u);
  chooseLocalUser();
  hasInitialUserSet_ = true;
  const int userIndex = ++userIndex_;

  if (!isCloudSyncAvailable_) return onLocalCopyLoaded(userIndex);
  loadStorageData(currentUser_, [this, userIndex] { onLocalCopyLoaded(userIndex); });
}

// A start may not reach the platform's sign-in. Who hasn't signed out goes on with his own progress then.
void CloudStorage2::chooseLocalUser() {
  localUser_ = currentUser_;
  if (!isCloudSyncAvailable_) return;
  const std::string key = "player_" + name_;
  const Json last = engine::Preferences::get(key);
  if (currentUser_) {
    if (last != Json(currentUser_->id)) engine::Preferences::set(key, currentUser_->id);
  } else if (hasInitialUserSet_) {
    engine::Preferences::remove(key);
  } else if (last.isString() && last != engine::Preferences::get(movingKey())) {
    localUser_ = std::make_shared<components::gamelib::UserInfo>(last.asString());
  }
}

// What was played before the first sign-in moves to the player if his cloud is empty.
void CloudStorage2::keepForMigration(const User& next) {
  oldData_ = {};
  if (!isSynchronised() || localUser_ || !next || !hasSetData_ || data_.size() == 0) return;
  // The game may have ended before the cloud's answer the last time. Then his own copy doesn't hold it yet.
  const bool wasCutShort = engine::Preferences::get(movingKey()) == Json(next->id);
  if (data_.get(PREF_MIGRATED) == Json(true) && !wasCutShort) return;
  engine::Preferences::set(movingKey(), next->id);
  data_.set(PREF_MIGRATED, true);
  oldData_ = data_;
  commit();
}

void CloudStorage2::onLocalCopyLoaded(int userIndex) {
  if (!isStill(userIndex)) return;
  beganEmpty_ = data_.size() == 0;
  if (isCloudSyncAvailable_ && currentUser_) {
    if (!onInitialDataLoad_ && data_.isObject()) tellGame(true);
    if (!isStill(userIndex)) return;
    requestFirstData();
  } else {
    reportUserChange();
  }
  for (const auto& provider : providers_) provider->setMainUser(currentUser_, true);
  if (merge_ == Merge::None) startPendingMerge(false);
}

// Late callbacks of an older user end here; a user who waits takes over first.
bool CloudStorage2::isStill(int userIndex) {
  if (userIndex != userIndex_) return false;
  if (!newUser_) return true;
  const User next = *std::exchange(newUser_, std::nullopt);
  inUserChange_ = false;
  setUser(next);
  return userIndex == userIndex_;
}

void CloudStorage2::reportUserChange() {
  inUserChange_ = false;
  tellGame(true);
}

void CloudStorage2::reportDataResult(bool hasNewData) {
  inUserChange_ = false;
  if (!isStill(userIndex_)) return;
  receivedFirstDataForUser_ = true;
  if (onInitialDataLoad_ || hasNewData) tellGame(false);
}

// What fails in the game's own code must not end the way of a save: the next ones would wait for it for ever.
void CloudStorage2::tellGame(bool userChanged) {
  base::guarded("new document of the storage '" + name_ + "'", [&] {
    if (onInitialDataLoad_) {
      std::exchange(onInitialDataLoad_, nullptr)(*this);
    } else {
      onDataUpdated_(*this, userChanged);
    }
  });
}

// Until the cloud answers for the first time. Whoever only looks at a new document leaves traces in it, as the game
// does when it hears of another player.
bool CloudStorage2::isUntouched() const {
  return data_.size() == 0 || (beganEmpty_ && !receivedFirstDataForUser_ && !hasProgress());
}

// While nobody can say what the cloud holds, he goes on with what he had.
void CloudStorage2::takeOldData() {
  if (!oldData_.isObject() || !isUntouched()) return;
  install(std::exchange(oldData_, {}), currentUser_);
  saveNow([this](const Text&, bool) {
    if (!isSaveLost()) engine::Preferences::remove(movingKey());
  });
}

// --- what the cloud answers ---

void CloudStorage2::requestFirstData() {
  const base::Ref<CloudStorage2> self(this);
  CoreNativeBehaviour::waitForSeconds(FIRST_DATA_SECONDS, [self, user = userIndex_, index = ++setUserTimeoutIndex_] {
    if (!self || !self->isStill(user) || index != self->setUserTimeoutIndex_) return;
    if (self->inUserChange_) {  // the game goes on with the local copy
      self->takeOldData();
      self->reportUserChange();
    }
    if (self->isStill(user)) self->requestFirstData();
  });
  gLib_.loadStorageData(name_, currentUser_->id, isLegacyRW_, false);
}

void CloudStorage2::onCloudData(const StorageData& answer, const User& cryptUser, bool fromGameServices) {
  if (!isStill(userIndex_) || !isSameUser(currentUser_, answer.userId)) return;
  if (inDataLoad_) return;  // to an earlier sign-in; the cloud is asked again once the player's own copy is there
  if (fromGameServices) {
    ++setUserTimeoutIndex_;
    ++onDataNotReceivedRetryIndex_;
    if (answer.isOK) cloudText_ = answer.sData;
  }
  currentDataIndex_ = answer.index;
  if (!answer.isOK) {
    onCloudError();
  } else if (answer.sData) {
    onConflict({{*answer.sData}, cryptUser}, false, answer.userId);
  } else {
    onCloudHoldsNothing();
  }
}

void CloudStorage2::onCloudHoldsNothing() {
  const Json old = std::exchange(oldData_, {});
  if (old.isObject() && !isUntouched()) {  // he has played on before the cloud answered: both count
    const std::string text = base::writeJson(old);
    const Text password = getPassword(currentUser_, pass_, false);
    return onConflict({{password ? util::Crypt::encrypt(text, *password) : text}, {}}, false, currentUser_->id);
  }
  const bool isNew = old.isObject() || !data_.isObject();
  if (isNew) install(old.isObject() ? old : Json::object(), currentUser_);
  const int userIndex = userIndex_;
  reportDataResult(isNew);
  if (!isStill(userIndex) || (!isNew && data_.size() == 0)) return;
  if (old.isObject()) {
    forceCommit(false);  // also while the game holds its saves back: the player's own copy is still empty
  } else {
    commit();  // what he has goes to the cloud
  }
}

void CloudStorage2::onCloudError() {
  if (inUserChange_) {
    takeOldData();
    if (!data_.isObject()) install(Json::object(), currentUser_);
    reportUserChange();
  }
  if (receivedFirstDataForUser_ || !currentUser_) return;
  const base::Ref<CloudStorage2> self(this);
  CoreNativeBehaviour::waitForSeconds(
      onDataNotReceivedReloadSeconds_, [self, user = userIndex_, index = onDataNotReceivedRetryIndex_] {
        if (!self || !self->isStill(user) || index != self->onDataNotReceivedRetryIndex_) return;
        self->gLib_.loadStorageData(self->name_, self->currentUser_->id, self->isLegacyRW_, false);
      });
  onDataNotReceivedReloadSeconds_ *= RETRY_GROWTH;
}

bool CloudStorage2::canLoadData() const {
  return Storage2::canLoadData() && !inUserChange_ && merge_ == Merge::None && receivedFirstDataForUser_ &&
         isCloudSyncAvailable_ && currentUser_;
}

void CloudStorage2::onResume() {
  if (!canLoadData()) return;
  const base::Ref<CloudStorage2> self(this);
  CoreNativeBehaviour::waitForSeconds(RESUME_SECONDS, [self] {
    if (self && self->canLoadData()) {
      self->gLib_.loadStorageData(self->name_, self->currentUser_->id, self->isLegacyRW_, true);
    }
  });
}

// --- the local copy ---

void CloudStorage2::loadStorageData(User, Action<> cb) {
  if (isCloudSyncAvailable_ && !hasInitialUserSet_) return cb();  // whose copy it will be isn't known yet
  Storage2::loadStorageData(localUser_, std::move(cb));
}

std::string CloudStorage2::getName(const User& uInfo, const std::string& bName, bool force) const {
  if (!uInfo || !(force || isSynchronised())) return bName;
  std::string result = bName + "_u";
  for (char c : uInfo->id) {
    if (c != ';') result += c == '/' || c == '\\' || c == ':' ? '_' : c;
  }
  return result;
}

Text CloudStorage2::getPassword(const User& uInfo, const Text& p, bool force) const {
  if (!p || !uInfo || (!force && (hasCloudOnlyUserData_ || !isSynchronised()))) return p;
  const size_t length = std::min(PASS_LEN, uInfo->id.size());
  return p->substr(std::min(length, p->size())) + uInfo->id.substr(uInfo->id.size() - length);
}

void CloudStorage2::saveData(User, bool forced, bool resolve, int32_t commitIndex, SaveDone cb) {
  waitsForCloud_ = false;
  if (!forced && merge_ != Merge::None) {
    saveHeldBack_ = true;  // the cloud gets the merged document
    return saveLocally();
  }
  saveHeldBack_ = false;
  Storage2::saveData(localUser_, forced, resolve, commitIndex,
                     [=, this, userIndex = userIndex_](const Text& text, bool changed) {
                       if (hasWrongCommitIndex(commitIndex) || !isStill(userIndex)) return;
                       const auto finish = [=, this] {
                         if (merge_ == Merge::Saving) finishMerge(changed || resolve, resolve);
                         cb(text, changed);
                       };
                       if (mustSend(text, changed || resolve, forced)) {
                         send(*text, resolve, commitIndex, finish);
                       } else {
                         finish();
                       }
                     });
}

bool CloudStorage2::mustSend(const Text& text, bool isNew, bool forced) const {
  if (!text || !currentUser_ || !isCloudSyncAvailable_) return false;
  if (!receivedFirstDataForUser_ && !forced) return false;
  // Copies that are being read, or wait for it, come first: the cloud would lose what only they hold.
  if (merge_ == Merge::Reading || !pendingConflicts_.conflicts.empty()) return false;
  return isNew || text != cloudText_;  // an earlier attempt may have failed
}

void CloudStorage2::send(const std::string& text, bool resolve, int32_t commitIndex, Action<> done) {
  const auto isAnswered = std::make_shared<bool>(false);
  const auto onReply = [=, this, self = base::Ref<CloudStorage2>(this), userIndex = userIndex_](bool ok) {
    if (!self || !isStill(userIndex)) return;
    if (ok) {
      cloudText_ = text;
      engine::Preferences::remove(movingKey());
    }
    if (std::exchange(*isAnswered, true) || hasWrongCommitIndex(commitIndex)) return;
    waitsForCloud_ = false;
    done();
  };
  waitsForCloud_ = true;
  if (needsToCommit_) saveLocally();
  gLib_.setStorageData(name_, text, resolve, currentDataIndex_, currentUser_->id, isLegacyRW_, onReply);
  // The game may wait for the end of a merge, even to begin.
  CoreNativeBehaviour::waitForSeconds(CONFIRMATION_SECONDS, [isAnswered, onReply] {
    if (!*isAnswered) onReply(false);
  });
}

// The cloud may take long, or never answer. What the player does meanwhile goes to the disk.
void CloudStorage2::onCommitWaits() {
  if (waitsForCloud_ || saveHeldBack_) saveLocally();
}

void CloudStorage2::saveLocally() {
  needsLocalSave_ = inLocalSave_;
  if (std::exchange(inLocalSave_, true)) return;
  saveNow([this, userIndex = userIndex_](const Text&, bool changed) {
    if (userIndex != userIndex_) return;
    if (hasMerged_ || merge_ == Merge::Saving) hasNewData_ |= changed;  // the merge's own save finds it written
    inLocalSave_ = false;
    if (needsLocalSave_) saveLocally();
  });
}

}  // namespace NativeComm::storage2
