#pragma once

#include <map>

#include "GCore/core/Types.h"

namespace kvlib {

class RejimState;

// The game mode that the player has chosen, and whether a mode can be played now.
class RejimManager {
 public:
  enum class RejimiType { Campaign = 1, EnemyTerritories = 2, DefendYourHome = 3 };
  static constexpr const char* PREF_REJIMI = "rejm";
  static constexpr const char* PREF_CURRENT_REJIM = "r";

  explicit RejimManager(GCore& core) : core_(core) {}
  RejimiType getCurrentRejim();
  void setCurrentRejim(RejimiType rejim);
  void commit();
  void loadState(Action<RejimState> cb);
  void loadState(RejimiType rejim, Action<RejimState> cb);
  void merge(const Json& newData);
  Json getData();

 private:
  GCore& core_;
  std::map<MissionType, std::shared_ptr<MissionState>> mStateCache_;
};

// Whether a mode can be played now, with the mission that it needs.
class RejimState {
 public:
  RejimState(RejimManager::RejimiType rejim, bool status, std::shared_ptr<MissionState> mState = nullptr)
      : rejim(rejim), status(status), mState_(std::move(mState)) {}
  std::shared_ptr<MissionState> getMissionState() const;  // fails for the campaign
  RejimManager::RejimiType rejim;
  bool status;

 private:
  std::shared_ptr<MissionState> mState_;
};

}  // namespace kvlib
