#include "ui/framework/widgets/UIMapRewardQueue.h"

#include "GCore/core/LevelCompletedMapReward.h"
#include "ui/home/map/MapReward.h"

namespace KTV {

void UIMapRewardQueue::ShowMapReward(OpenMapRewardScreenBroker* mapRewardScreenBroker, UIInstanceMain* uIInstanceMain,
                                     MapReward* mapReward) {
  storedMapRewardScreenBroker_ = mapRewardScreenBroker;
  storedUIInstace_ = uIInstanceMain;
  if (animationRunning_) return pendingMapRewards_.push_back(mapReward);
  animationRunning_ = true;
  isChestAnimationRunning_ =
      mapReward->GCoreMapReward()->rewardType == kvlib::LevelCompletedMapReward::RewardType::Chest;
  mapReward->AnimateRewardImage({});
}

void UIMapRewardQueue::OnMapRewardAnimationCompleted() {
  animationRunning_ = isChestAnimationRunning_ = false;
  while (!pendingMapRewards_.empty() && !animationRunning_) {
    const base::Ref<MapReward> next = pendingMapRewards_.front();
    pendingMapRewards_.pop_front();
    if (next) ShowMapReward(storedMapRewardScreenBroker_, storedUIInstace_, next.get());
  }
}

void UIMapRewardQueue::OnCloseChestsScreen() {
  if (isChestAnimationRunning_) OnMapRewardAnimationCompleted();
}

}  // namespace KTV
