#pragma once

#include <deque>
#include <vector>

#include "engine/core/Asset.h"
#include "game/player/IFriendly.h"

namespace KTV {

// Whom enemies can choose to attack: the player's character and the dummies in play.
class SpawnedFriendliesInfo : public engine::Asset {
 public:
  void RegisterPlayer(IFriendly& player);
  void RegisterFriendly(IFriendly& friendly);
  void DeregisterFriendly(IFriendly& friendly);  // the player stays known as such
  IFriendly* PlayerFriendly() const { return playerFriendly_.get(); }
  int SpawnedFriendliesCount() const { return static_cast<int>(spawnedFriendlies_.size()); }
  // The nearest, but first of all one that draws enemies from so far away. Without any, the player.
  IFriendly* GetClosestFriendly(float positionX, bool useAliveFilter) const;

 private:
  std::vector<IFriendly*> spawnedFriendlies_;  // in the order in which they came
  base::Ref<IFriendly> playerFriendly_;
};

// Gives every enemy that bites the player a track of the player's skeleton.
class PlayerAnimationTrackIdRegister : public engine::Asset {
 public:
  int ObtainOnHitTrackId();
  void ReleaseOnHitTrackId(int trackId);  // nothing happens for a negative one

 private:
  friend void describe(engine::Type<PlayerAnimationTrackIdRegister>& type);
  int onHitTrackId_ = 6;  // the first ones are the player's own
  std::deque<int> availableOnHitTrackIds_;
};

}  // namespace KTV
