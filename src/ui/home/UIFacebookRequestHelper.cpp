#include "ui/home/UIFacebookRequestHelper.h"

#include "GCore/core/EndCycleRewards.h"
#include "engine/core/Type.h"
#include "ui/home/UserInfo.h"

namespace KTV {

static engine::Registered<UIFacebookRequestHelper> registered;

bool UIFacebookRequestHelper::HasPendingMissionRewards() {
  if (endCycleRewards_ && !endCycleRewards_->isValid()) endCycleRewards_ = nullptr;
  return endCycleRewards_ != nullptr;
}

bool UIFacebookRequestHelper::ConsumeMissionCycleReward() {
  const auto rewards = std::exchange(endCycleRewards_, nullptr);
  if (!rewards || !rewards->isValid()) return false;
  cacheXP = userInfo_->XP();
  cacheGold = userInfo_->Gold();
  cacheCrystals = userInfo_->Crystals();
  missionReward_ = rewards->consume();
  return true;
}

}  // namespace KTV
