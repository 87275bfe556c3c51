#pragma once

#include <map>
#include <vector>

#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace kvlib {
class TimelineGoodieOpenResult;
}

namespace KTV {

// Gold from a timeline is the player's at once; the status bar counts it when it is shown.
class UITimelineGoldUpdater : public engine::Asset {
 public:
  void OnProgressSeen(std::vector<kvlib::TimelineGoodieOpenResult>& pendingGoodies, int startGold);
  int GetGoldWithPendingGoodie(const kvlib::TimelineGoodieOpenResult& pendingGoodie);
  void Clear();
  bool HasPendingGoodies() const { return !progressToGold_.empty(); }

 private:
  std::map<int, int> progressToGold_;
  int startGold_ = 0;  // that the status bar shows before the next one
};

}  // namespace KTV
