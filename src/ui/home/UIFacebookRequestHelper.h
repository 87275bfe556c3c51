#pragma once

#include <memory>

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "engine/core/Only.h"

namespace KTV {

class UserInfo;

// Keeps the rewards of a finished mission cycle until the hub can show them, with the balances of that moment.
class UIFacebookRequestHelper : public engine::Asset {
 public:
  bool HasFacebookRequest() const { return hasFacebookRequest_; }
  void SetHasFBRequest() { hasFacebookRequest_ = true; }
  void OnShowFBRequest() { hasFacebookRequest_ = false; }

  void StoreEndCycleRewards(std::shared_ptr<kvlib::EndCycleRewards> rewards) { endCycleRewards_ = std::move(rewards); }
  bool HasPendingMissionRewards();
  bool ConsumeMissionCycleReward();
  std::shared_ptr<kvlib::ChestOpenResult> OnShowMissionReward() const { return missionReward_; }  // may be none

  int cacheXP = 0, cacheGold = 0, cacheCrystals = 0;  // the reward screen counts them on

 private:
  engine::Only<UserInfo> userInfo_;
  bool hasFacebookRequest_ = false;
  std::shared_ptr<kvlib::EndCycleRewards> endCycleRewards_;
  std::shared_ptr<kvlib::ChestOpenResult> missionReward_;
};

}  // namespace KTV
