#pragma once

#include "GCore/core/MissionState.h"
#include "base/OrderedMap.h"

namespace kvlib {

// The rewards of finished cycles, to be taken once.
class EndCycleRewards {
 public:
  using Rewards = base::OrderedMap<std::vector<MissionReward>>;  // by cycle name
  explicit EndCycleRewards(Func<Rewards> consumeRewards) : consumeRewards_(std::move(consumeRewards)) {}
  bool isValid() const { return valid_; }
  void invalidate() { valid_ = false; }
  std::shared_ptr<ChestOpenResult> consume();  // none when there was no reward

 private:
  Func<Rewards> consumeRewards_;
  bool valid_ = true;
};

}  // namespace kvlib
