#pragma once

#include "engine/core/Asset.h"

namespace KTV {

// The experience that an offer gives, from its purchase until its reward has been shown.
class UIXpCacheData : public engine::Asset {
 public:
  int GetCacheXP() const { return cacheXp_; }  // -1: none
  void OnPrePurchaseOffer(int xp) { cacheXp_ = xp; }
  void OnRewardReceivedComplete() { cacheXp_ = -1; }

 private:
  int cacheXp_ = -1;
};

}  // namespace KTV
