/*
 * Keeps the chosen game mode in the transactions log and finds out whether a mode can be played.
 * The campaign is answered at once, while the two timed modes need a mission, taken from the cache
 * while it still runs and otherwise asked from FBManager. The answer reaches the caller as a
 * RejimState through its callback.
 */
#include "GCore/core/RejimManager.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/Read.h"
#include "NativeComm/storage2/CloudLogStorage2.h"

namespace kvlib {

namespace {

using Rejim = RejimManager::RejimiType;
using NativeComm::storage2::CloudStorage2;

std::string nameOf(Rejim rejim) {
  switch (rejim) {
    case Rejim::Campaign:
      return "Campaign";
    case Rejim::EnemyTerritories:
      return "EnemyTerritories";
    case Rejim::DefendYourHome:
      return "DefendYourHome";
  }
  return std::to_string(static_cast<int>(rejim));
}

}  // namespace

// Can still be null for a timed mode whose load failed, so check status first.
std::shared_ptr<MissionState> RejimState::getMissionState() const {
  if (rejim != Rejim::EnemyTerritories && rejim != Rejim::DefendYourHome) {
    throw std::runtime_error("Mission State is not available for: " + nameOf(rejim));
  }
  return mState_;
}

Json RejimManager::getData() { return objectUnder(core_.getTransactionsLog(), PREF_REJIMI); }

// Nothing stored reads as 0, which is no mode, so it falls back to Campaign as any unknown number
// does.
Rejim RejimManager::getCurrentRejim() {
  const auto stored = static_cast<Rejim>(intIn(getData(), PREF_CURRENT_REJIM));
  return stored == Rejim::EnemyTerritories || stored == Rejim::DefendYourHome ? stored : Rejim::Campaign;
}

void RejimManager::setCurrentRejim(RejimiType rejim) {
  Json data = getData();
  // Stored as a timed value because merge() settles a conflict by its stamp.
  CloudStorage2::setTimedValue(data, PREF_CURRENT_REJIM, static_cast<int>(rejim));
  commit();
}

void RejimManager::commit() { core_.getTransactionsLog().commit(); }

void RejimManager::loadState(Action<RejimState> cb) { loadState(getCurrentRejim(), std::move(cb)); }

// The callback may run before this returns, for the campaign or a cached mission, or later with
// FBManager's answer. The manager must still exist then, as the answer is put in its cache.
void RejimManager::loadState(RejimiType rejim, Action<RejimState> cb) {
  if (rejim == Rejim::Campaign) return cb(RejimState(rejim, true));
  if (rejim != Rejim::EnemyTerritories && rejim != Rejim::DefendYourHome) {
    throw std::runtime_error("Unknown rejim type " + nameOf(rejim));
  }
  const MissionType type = rejim == Rejim::EnemyTerritories ? MissionType::Daily : MissionType::Weekly;
  const auto cached = mStateCache_.find(type);
  // A mission that has ended has 0 seconds left, so it is loaded anew.
  if (cached != mStateCache_.end() && cached->second->getTimeLeft() > 0) {
    return cb(RejimState(rejim, true, cached->second));
  }
  core_.getFBManager().loadState(
      type, [this, rejim, type, cb = std::move(cb)](std::shared_ptr<MissionState> state, bool, PurchaseCurrency, int) {
        if (state) mStateCache_[type] = state;
        cb(RejimState(rejim, state != nullptr, state));
      });
}

void RejimManager::merge(const Json& newData) {
  Json data = getData();
  const bool hasBoth = data.has(PREF_CURRENT_REJIM) && newData.has(PREF_CURRENT_REJIM);
  // The mode first: its stamp, which the other copy then brings along, decides who wins.
  if (hasBoth) CloudStorage2::mergeTimedValue(data, PREF_CURRENT_REJIM, newData);
  for (const auto& [key, value, line] : newData.entries()) {
    // When both copies have a mode, it was settled above, and a plain copy would overwrite the
    // winner.
    if (key != PREF_CURRENT_REJIM || !hasBoth) data.set(key, value);
  }
}

}  // namespace kvlib
