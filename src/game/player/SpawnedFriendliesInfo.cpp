/*
 * Keeps a list of targets for enemies to choose from and hands out skeleton track numbers for
 * hits. The player sits both in the shared list and in a reference of its own, so removing it from
 * the list leaves it as the fallback target.
 */
#include "game/player/SpawnedFriendliesInfo.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<PlayerAnimationTrackIdRegister>& type) {
  type.field("onHitTrackId", &PlayerAnimationTrackIdRegister::onHitTrackId_);
}
static engine::Registered<SpawnedFriendliesInfo> registered;
static engine::Registered<PlayerAnimationTrackIdRegister> registeredTracks;

void SpawnedFriendliesInfo::RegisterPlayer(IFriendly& player) {
  playerFriendly_ = &player;
  RegisterFriendly(player);
}

void SpawnedFriendliesInfo::RegisterFriendly(IFriendly& friendly) {
  const auto& all = spawnedFriendlies_;
  // The search keeps each friendly in the list once, so registering twice changes nothing and the
  // count stays right.
  if (std::find(all.begin(), all.end(), &friendly) == all.end()) spawnedFriendlies_.push_back(&friendly);
}

void SpawnedFriendliesInfo::DeregisterFriendly(IFriendly& friendly) { std::erase(spawnedFriendlies_, &friendly); }

IFriendly* SpawnedFriendliesInfo::GetClosestFriendly(float positionX, bool useAliveFilter) const {
  // The player is the first pick at the largest possible distance, so it is also the answer when
  // the list is empty or the filter drops everyone. The result is null if no player was
  // registered.
  IFriendly* pick = playerFriendly_.get();
  float pickDistance = std::numeric_limits<float>::max();
  for (IFriendly* each : spawnedFriendlies_) {
    if (useAliveFilter && !each->IsAlive()) continue;
    const float distance = std::abs(positionX - each->Position().x);
    const bool draws = distance <= each->TargetPriorityDistance();
    const bool isNearer = distance < pickDistance;
    const bool pickDraws = pick && distance <= pick->TargetPriorityDistance();
    if (pickDraws ? !(isNearer && draws) : !(isNearer || draws)) continue;
    pick = each;
    pickDistance = distance;
  }
  return pick;
}

int PlayerAnimationTrackIdRegister::ObtainOnHitTrackId() {
  // A new number is made only when no released one waits. From the default 6, two calls give 6 and
  // 7; once 6 is released, the next call gives 6 again.
  if (availableOnHitTrackIds_.empty()) return onHitTrackId_++;
  const int trackId = availableOnHitTrackIds_.front();
  availableOnHitTrackIds_.pop_front();
  return trackId;
}

void PlayerAnimationTrackIdRegister::ReleaseOnHitTrackId(int trackId) {
  if (trackId >= 0) availableOnHitTrackIds_.push_back(trackId);
}

}  // namespace KTV
