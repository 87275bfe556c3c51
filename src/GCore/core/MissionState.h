#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// One reward of a mission cycle.
struct MissionReward {
  MissionReward() = default;
  explicit MissionReward(const Json& data);
  MissionReward(MissionType mType, int cycle, int rank, const Json& data);

  MissionType mType = MissionType::Daily;
  int cycle = 0, rank = 0;
  bool isXPReward = false, isMedalsReward = false;
  PurchaseCurrency rewardType = PurchaseCurrency::Gold;
  int value = 0;
};

// One cycle of a timed mission, as the game server defines it.
class MissionState {
 public:
  using MissionType = kvlib::MissionType;
  MissionState(MissionType missionType, GCore& core, double endTime, const Text& weaponId, const Text& gearId,
               const Text& environmentGearId, int cycle, const Json& rewards, const Text& gameId, int seed);
  Seconds getTimeLeft() const;  // never below 0
  int getEndTimeSeconds() const;

  ICard* weapon = nullptr;
  ICard* gear = nullptr;
  ICard* environmentGear = nullptr;
  int seed = 0;
  MissionType missionType;
  Text gameId;  // none for a state that was only loaded
  int cycle = 0;
  std::vector<MissionReward> rewards;  // by leaderboard position
  double endTime = 0;                  // seconds since 1970, UTC
};

}  // namespace kvlib
