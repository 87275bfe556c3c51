/*
 * Turns the server's values for one mission cycle into cards from the inventory and a list of
 * rewards, and works out the time left from the stored end time.
 */
#include "GCore/core/MissionState.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "base/Clock.h"

namespace kvlib {

// An entry with "t" of "c" and "v" of 5 is 5 crystals. XP and medals keep rewardType at Gold, so
// look at the two flags before the currency.
MissionReward::MissionReward(const Json& data) : value(intIn(data, "v")) {
  const Text kind = textIn(data, "t");
  if (kind == "c") rewardType = PurchaseCurrency::Crystals;
  isXPReward = kind == "x";
  isMedalsReward = kind == "m";
}

MissionReward::MissionReward(MissionType mType, int cycle, int rank, const Json& data) : MissionReward(data) {
  this->mType = mType;
  this->cycle = cycle;
  this->rank = rank;
}

MissionState::MissionState(MissionType missionType, GCore& core, double endTime, const Text& weaponId,
                           const Text& gearId, const Text& environmentGearId, int cycle, const Json& rewards,
                           const Text& gameId, int seed)
    : seed(seed), missionType(missionType), gameId(gameId), cycle(cycle), endTime(endTime) {
  const auto cardOf = [&](const Text& id) {
    return id && !id->empty() ? core.getInventory().getCardById(id) : nullptr;
  };
  weapon = cardOf(weaponId);
  gear = cardOf(gearId);
  environmentGear = cardOf(environmentGearId);
  // Without a list the mission simply has no rewards.
  if (!rewards.isList()) return;
  for (const auto& each : rewards.entries()) this->rewards.emplace_back(each.value);
}

// An end time of 1000 read at 1010 gives 0, not -10.
Seconds MissionState::getTimeLeft() const { return std::max(0.0, endTime - base::Clock::unixSeconds()); }
int MissionState::getEndTimeSeconds() const { return Tallyforge::getTimeSinceEpoch(endTime); }

}  // namespace kvlib
