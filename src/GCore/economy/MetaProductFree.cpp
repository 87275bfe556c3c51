/*
 * Steps rewardIndex_ through the rewards: the first can be claimed once the wait is over, the
 * later ones after a video each. Each step rebuilds the store product, so that it carries the
 * amount of the current reward.
 */
#include "GCore/economy/MetaProductFree.h"

#include "GCore/core/GCore.h"

namespace kvlib {

MetaProductFree::MetaProductFree(GCore& core, std::string id, Rewards rewards, NativeComm::storage2::Storage2* st)
    : MetaProduct(std::move(id), true, st), core_(core), rewards_(rewards) {
  setReward();
}

void MetaProductFree::setReward() {
  product = std::make_shared<StoreProduct>(id, "0", NativeComm::components::StoreProductRequestInfo::TYPE_CONSUMABLE,
                                           rewards_[rewardIndex_]);
}

void MetaProductFree::onTimeHit0() {
  rewardIndex_ = 0;
  setReward();
}

bool MetaProductFree::canPurchaseProduct() { return rewardIndex_ > 0 || getTimeLeft() <= 0; }

void MetaProductFree::tryPurchaseFreeProduct(Action<bool> cb) {
  if (rewardIndex_ == 0) {
    // The wait counts from the first claim, so the videos don't delay the next round.
    saveTime();
    return cb(true);
  }
  core_.showReward(
      [this, self = shared_from_this(), cb](bool watched) {
        hasAdError_ = hasAdError_ || !watched;
        cb(watched);
      },
      "fsr", rewardIndex_, rewards_[rewardIndex_], id);
}

// A video that failed since the last reward ends the round early. Otherwise the index runs 0, 1, 2
// and back to 0.
void MetaProductFree::onPurchasedFreeProduct() {
  const bool isLast = rewardIndex_ + 1 == static_cast<int>(rewards_.size());
  rewardIndex_ = isLast || hasAdError_ ? 0 : rewardIndex_ + 1;
  hasAdError_ = false;
  setReward();
}

}  // namespace kvlib
