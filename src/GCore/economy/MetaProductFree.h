#pragma once

#include <array>

#include "GCore/economy/MetaProduct.h"

namespace kvlib {

// Given away every few hours, and then twice more for a rewarded video each.
class MetaProductFree : public MetaProduct {
 public:
  using Rewards = std::array<int, 3>;
  MetaProductFree(GCore& core, std::string id, Rewards rewards, NativeComm::storage2::Storage2* st);

  bool isTimedOffer() override { return true; }
  void onTimeHit0() override;
  bool canPurchaseProduct() override;
  bool freeProductIsCurrentlyPurchasableByWatchingAVeryNiceAndVeryEducationalAd() override { return rewardIndex_ > 0; }
  void tryPurchaseFreeProduct(Action<bool> cb) override;
  void onPurchasedFreeProduct() override;
  void setReward();

 private:
  GCore& core_;
  Rewards rewards_;
  int rewardIndex_ = 0;
  bool hasAdError_ = false;  // a video failed since the last reward
};

}  // namespace kvlib
