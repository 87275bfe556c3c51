#pragma once

#include "engine/core/Asset.h"

namespace KTV {

// The player's balances and rank, read afresh from the game core each time.
class UserInfo : public engine::Asset {
 public:
  int Rank() const;
  int Level() const;           // the rank that he has reached on the road of ranks
  int CurrentLevelXP() const;  // with which the rank began
  int XP() const;              // earned since then
  int Gold() const;
  int Crystals() const;
  int Tokens() const;

  bool PendingRankUpdateAnimation = false;
  void ResetPendingAnimation() { PendingRankUpdateAnimation = false; }
};

}  // namespace KTV
