#include "GCore/core/FBManager.h"

#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/QuickPurchase.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Log.h"

namespace kvlib {

namespace {

bool isOfType(const Json& cycle, MissionType mType) {
  return intIn(cycle, FBManager::PREF_C_TYPE) == static_cast<int>(mType);
}
int endOf(const Json& cycle) { return intIn(cycle, FBManager::PREF_C_TIME); }
bool isCompleted(const Json& cycle) { return boolIn(cycle, FBManager::PREF_C_COMPLETED); }
int64_t secondsSinceEnd(const Json& cycle) { return int64_t{Tallyforge::getTimeSinceEpoch()} - endOf(cycle); }

}  // namespace

FBManager::FBManager(GCore& core, Tallyforge& tallyforge, Action<bool, bool> onFBLoginM,
                     Func<bool, bool, bool> onFBLoggedM)
    : core_(core), tallyforge_(tallyforge), onFBLoginM_(std::move(onFBLoginM)), onFBLoggedM_(std::move(onFBLoggedM)) {}

FBManager::~FBManager() = default;

// --- the stored records ---

NativeComm::storage2::CloudLogStorage2& FBManager::getStorage() { return core_.getTransactionsLog(); }
Json FBManager::getData() { return objectUnder(getStorage(), PREF_FB_STORAGE); }

Json FBManager::getCycles() {
  Json data = getData();
  return objectUnder(data, PREF_CIKLI);
}

Json FBManager::getCycle(MissionType mType, int cycle) { return getCycles().get(getCycleName(mType, cycle)); }

std::string FBManager::getCycleName(MissionType mType, int cycle) {
  return "c_" + std::to_string(static_cast<int>(mType)) + "_" + std::to_string(cycle);
}
std::string FBManager::getCycleName(MissionState& mState) { return getCycleName(mState.missionType, mState.cycle); }

std::string FBManager::getCycleSeenKey(MissionType mType) {
  return PREF_CYCLE_SEEN + std::to_string(static_cast<int>(mType));
}
bool FBManager::wasCycleSeen(MissionType mType, int cycle) { return intIn(getData(), getCycleSeenKey(mType)) == cycle; }
void FBManager::setCycleSeen(MissionType mType, int cycle) { getData().set(getCycleSeenKey(mType), cycle); }

// --- missions ---

void FBManager::loadState(MissionType mType, Action<std::shared_ptr<MissionState>, bool, PurchaseCurrency, int> cb) {
  tallyforge_.loadMissionState(mType, false, [this, cb = std::move(cb)](std::shared_ptr<MissionState> state) {
    if (state) checkSocialServicesPlayerData();
    cb(state, false, PurchaseCurrency::Gold, 0);
    tryLoadRewards();
  });
}

void FBManager::startMission(MissionType mType,
                             Action<std::shared_ptr<MissionState>, std::shared_ptr<QuickPurchase>> cb,
                             Action<std::vector<FBScore>> rangedScoresCB) {
  onRangedScoresCB_ = std::move(rangedScoresCB);
  tallyforge_.loadMissionState(mType, true, [this, cb = std::move(cb)](std::shared_ptr<MissionState> state) {
    onMissionStarted(state);
    cb(state, nullptr);
  });
}

void FBManager::onMissionStarted(const std::shared_ptr<MissionState>& state) {
  if (state) {
    lastMTypeSeen_[state->missionType] = wasCycleSeen(state->missionType, state->cycle);
    setCycleSeen(state->missionType, state->cycle);
  }
  missionFriends_ = nullptr;
  if (isFBLoggedIn()) {
    fbGetFriends([this](const std::optional<std::vector<std::string>>& friends) {
      if (!friends) return;
      const int count = static_cast<int>(friends->size());
      if (count != lastFriendsCount_) {
        lastFriendsCount_ = count;
        tallyforge_.addEvent(ProgressEventType::FBFriendsCount, count, 0);
      }
      missionFriends_ = Json::list();
      for (const std::string& each : *friends) missionFriends_.push(each);
    });
  }
  lastMissionState_ = state;
  if (state) initializeCycle(*state);
}

void FBManager::initializeCycle(MissionState& mState) {
  Json cycles = getCycles();
  const std::vector<Json::Entry> before = cycles.entries();
  for (const auto& [name, cycle, line] : before) {
    if (isCompleted(cycle) && secondsSinceEnd(cycle) > CYCLE_KEEP_DATA) cycles.remove(name);
  }
  Json record = cycles.get(getCycleName(mState));
  if (record.isObject()) {
    record.set(PREF_C_PLAYS, intIn(record, PREF_C_PLAYS) + 1);
  } else {
    cycles.set(getCycleName(mState), Json::object({{PREF_C_COMPLETED, false},
                                                   {PREF_C_TIME, mState.getEndTimeSeconds()},
                                                   {PREF_C_CYCLE, mState.cycle},
                                                   {PREF_C_TYPE, static_cast<int>(mState.missionType)},
                                                   {PREF_C_PLAYS, 1},
                                                   {PREF_C_MEDALS, 0},
                                                   {PREF_C_MEDALS_LOW, 0}}));
  }
  core_.getHomeBase().incrPlays();
  getStorage().commit();
}

std::shared_ptr<MissionState> FBManager::getLastMissionState() { return lastMissionState_; }

bool FBManager::wasLastMTypeSeen(MissionType mType) {
  const auto found = lastMTypeSeen_.find(mType);
  return found != lastMTypeSeen_.end() && found->second;
}

bool FBManager::hasNewEnemyTerritoryCycle() { return hasNewCycle(MissionType::Daily); }
bool FBManager::hasNewDefenseCycle() { return hasNewCycle(MissionType::Weekly); }

bool FBManager::hasNewCycle(MissionType mType) {
  int newest = -1;
  bool isActive = false;
  for (const auto& [name, cycle, line] : getCycles().entries()) {
    const int number = intIn(cycle, PREF_C_CYCLE);
    if (!isOfType(cycle, mType) || number <= newest) continue;
    const bool hasEnded = secondsSinceEnd(cycle) > 0;
    if (!hasEnded && newest < 0) continue;
    newest = number;
    isActive = !hasEnded;
  }
  return newest >= 0 && !wasCycleSeen(mType, isActive ? newest : newest + 1);
}

void FBManager::checkSocialServicesPlayerData() {
  // On a desktop, a stand-in signs in under a name that nobody has chosen.
  if (!core_.isLoggedInGameServices() || core_.getPlatform() == NativeComm::NComm::Platform::Other) return;
  const auto user = core_.getGameServicesUserProfile();
  if (!user || !user->name || user->name == textIn(getData(), PREF_PLAYER_NAME)) return;
  tallyforge_.saveSociaServicesData(*user->name, [this, name = *user->name](bool isOK) {
    if (!isOK) return;  // it goes again with the next state
    getData().set(PREF_PLAYER_NAME, name);
    getStorage().commit();
  });
}

// --- medals for the position ---

void FBManager::saveMedalsForPosition(MissionType mType, int cycle, int medals, int minMedals) {
  Json record = getCycle(mType, cycle);
  if (!record.isObject()) {  // a copy from the cloud may have taken it away during the run
    base::Log::error("No record of the mission cycle " + getCycleName(mType, cycle));
    return;
  }
  if (intIn(record, PREF_C_MEDALS) >= medals) return;
  record.set(PREF_C_MEDALS, medals);
  record.set(PREF_C_MEDALS_LOW, minMedals);
  record.remove(PREF_C_PLAYED_ALONE);  // his place among the others is worth more
  getStorage().commit();
}

Json FBManager::findOldestNonCompletedCycleForMType(MissionType mType) {
  Json oldest;
  for (const auto& [name, cycle, line] : getCycles().entries()) {
    if (!isOfType(cycle, mType) || isCompleted(cycle) || intIn(cycle, PREF_C_MEDALS_LOW) == 0) continue;
    if (oldest.isNull() || intIn(cycle, PREF_C_CYCLE) < intIn(oldest, PREF_C_CYCLE)) oldest = cycle;
  }
  return oldest;
}

int FBManager::getMedalsForOldestNonCompletedCycle(MissionType mType, int& endTime, int& minMedals) {
  const Json cycle = findOldestNonCompletedCycleForMType(mType);
  endTime = endOf(cycle);
  minMedals = intIn(cycle, PREF_C_MEDALS_LOW);
  return intIn(cycle, PREF_C_MEDALS);
}

bool FBManager::hasMedalsData() {
  return !findOldestNonCompletedCycleForMType(MissionType::Daily).isNull() ||
         !findOldestNonCompletedCycleForMType(MissionType::Weekly).isNull();
}

// --- rewards of finished cycles ---

void FBManager::setRewardsCallback(Action<std::shared_ptr<EndCycleRewards>> cb) {
  rewardCallback_ = std::move(cb);
  if (!rewardCallback_) return;
  const auto waiting = std::exchange(oldRewards_, nullptr);
  if (waiting && waiting->isValid()) rewardCallback_(waiting);
}

void FBManager::tryLoadRewards() {
  loadEndCycleRewards([this](std::shared_ptr<EndCycleRewards> rewards) {
    if (!rewards) return;
    if (rewardCallback_) {
      rewardCallback_(rewards);
    } else {
      oldRewards_ = rewards;
    }
  });
}

void FBManager::loadEndCycleRewards(Action<std::shared_ptr<EndCycleRewards>> cb) {
  if (isInRewardReq_) return cb(nullptr);
  std::vector<std::string> due;
  Json asked = Json::list();
  bool playedAlone = false;
  for (const auto& [name, cycle, line] : getCycles().entries()) {
    if (isCompleted(cycle) || secondsSinceEnd(cycle) <= CYCLE_MIN_CHECK_TIME_SECONDS) continue;
    if (due.empty()) playedAlone = boolIn(cycle, PREF_C_PLAYED_ALONE);
    if (boolIn(cycle, PREF_C_PLAYED_ALONE) != playedAlone) continue;  // another server is asked the next time
    due.push_back(name);
    asked.push(Json::object({{"c", intIn(cycle, PREF_C_CYCLE)}, {"t", intIn(cycle, PREF_C_TYPE)}}));
  }
  if (due.empty()) return cb(nullptr);

  if (lastConsumer_) std::exchange(lastConsumer_, nullptr)->invalidate();
  isInRewardReq_ = true;
  tallyforge_.loadCycleRewards(
      base::writeJson(asked), playedAlone, [this, due, cb = std::move(cb)](const Json& answer) {
        isInRewardReq_ = false;
        if (!answer.isList()) return cb(nullptr);
        lastConsumer_ = std::make_shared<EndCycleRewards>([this, due, answer] { return collectRewards(due, answer); });
        try {
          cb(lastConsumer_);
        } catch (const std::exception& error) {
          base::Log::info(std::string("EXX: ") + error.what());
        }
      });
}

// The save may have been replaced or merged since the question: what another device has collected is not paid again.
EndCycleRewards::Rewards FBManager::collectRewards(const std::vector<std::string>& cycleNames, const Json& answer) {
  EndCycleRewards::Rewards result;
  InventoryInternal& inventory = core_.getInventoryInternal();
  for (size_t i = 0; i < std::min(cycleNames.size(), answer.size()); ++i) {
    const Json& closed = answer.at(i);
    Json record = getCycles().get(cycleNames[i]);
    if (intIn(closed, "c") != 1 || !record.isObject() || isCompleted(record)) continue;
    record.set(PREF_C_COMPLETED, true);
    const auto deal = inventory.onlyOnce(cycleNames[i]);
    auto& rewards = result[cycleNames[i]];
    for (const auto& each : closed.get("r").entries()) {
      const MissionReward& reward = rewards.emplace_back(static_cast<MissionType>(intIn(record, PREF_C_TYPE)),
                                                         intIn(record, PREF_C_CYCLE), intIn(closed, "p"), each.value);
      if (reward.value <= 0) continue;
      if (reward.isXPReward) {
        inventory.addXP(reward.value, false);
      } else if (reward.isMedalsReward) {
        inventory.addMedals(reward.value, false);
      } else if (reward.rewardType == PurchaseCurrency::Gold) {
        inventory.addGold(reward.value, false, false, false);
      } else if (reward.rewardType == PurchaseCurrency::Crystals) {
        inventory.addCrystals(reward.value, false, false, false);
      }
    }
  }
  if (!result.empty()) getStorage().commit();
  return result;
}

void FBManager::onServerChanged(bool wasAlone) {
  getData().remove(PREF_PLAYER_NAME);
  setFBIdSavedToServer(false);
  if (!wasAlone) return;
  for (const auto& each : getCycles().entries()) {
    if (each.value.isObject() && !isCompleted(each.value)) Json(each.value).set(PREF_C_PLAYED_ALONE, true);
  }
}

// --- merging ---

void FBManager::merge(const Json& newData) {
  Json data = getData();
  for (const auto& [key, value, line] : newData.entries()) {
    if (key == PREF_CIKLI) {
      mergeCicli(getCycles(), value);
    } else if (key == PREF_HAS_LOGIN_REWARD || key == PREF_HAS_INVITE_REWARD || key == PREF_FB_ID ||
               key == PREF_FB_ID_IS_SAVED || !data.has(key)) {
      data.set(key, value);
    }
  }
}

void FBManager::mergeCicli(Json local, const Json& other) {
  for (const auto& [name, cycle, line] : other.entries()) {
    Json mine = local.get(name);
    if (!mine.isObject()) {
      if (!isCompleted(cycle) || secondsSinceEnd(cycle) < CYCLE_KEEP_DATA) local.set(name, cycle);
    } else if (endOf(mine) != endOf(cycle)) {
      local.remove(name);
    } else {
      if (isCompleted(cycle)) mine.set(PREF_C_COMPLETED, true);
      if (isCompleted(mine) && secondsSinceEnd(mine) > CYCLE_KEEP_DATA) local.remove(name);
    }
  }
}

}  // namespace kvlib
