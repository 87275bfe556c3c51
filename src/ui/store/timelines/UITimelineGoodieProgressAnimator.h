#pragma once

#include <vector>

#include "GCore/economy/TimelineGoodie.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class UITimelineGoodieItem;

// Hands over what the player has reached since his last visit, one milestone after the other.
class UITimelineGoodieProgressAnimator : public engine::Component {
 public:
  void Initalize(std::vector<kvlib::TimelineGoodieOpenResult> results, std::vector<UITimelineGoodieItem*> uiItems);
  bool HasMoreRewards() const { return currentRewardIndex_ < results_.size(); }
  void AnimateNextReward();
  void Cancel();  // the timeline is left
  bool CurrentlyAnimating() const { return currentlyAnimating_; }

 private:
  UITimelineGoodieItem* Find(const kvlib::TimelineGoodieOpenResult& result, bool withRank) const;
  void OpenRewardScreenWithGoodieResult(kvlib::TimelineGoodieOpenResult& result);
  Action OfThisVisit(Action step) const;

  engine::Only<UIInstanceMain> uIInstanceMain_;
  std::vector<kvlib::TimelineGoodieOpenResult> results_;
  size_t currentRewardIndex_ = 0;
  std::vector<UITimelineGoodieItem*> uiItems_;
  bool currentlyAnimating_ = false;
  int visit_ = 0;  // what still moves when the timeline is left leads to nothing
};

}  // namespace KTV
