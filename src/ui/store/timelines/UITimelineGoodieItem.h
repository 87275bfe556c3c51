#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace kvlib {
class TimelineGoodie;
}

namespace KTV {

class RankToIconData;
class UITimelineGoodieItemReward;

// A milestone of a timeline: the stretch of the road up to it, its number or rank, and its reward.
class UITimelineGoodieItem : public engine::Component {
 public:
  // `rankGoodie` may be none; the stretch lies between `min` and `max`.
  void InitalizeWithGoodieAndRange(kvlib::TimelineGoodie& goodie, kvlib::TimelineGoodie* rankGoodie, int min, int max);
  void SetFillAmount(int progress, bool animated, Action completeCB = {});
  engine::Tween AnimateRankConsumedBounce(Action afterScaleCB, Action completeCB);

  kvlib::TimelineGoodie& Goodie() const { return *goodie_; }
  kvlib::TimelineGoodie* RankGoodie() const { return rankGoodie_; }
  engine::UiRect& PivotPoint() const { return *pivotPoint_; }  // is scrolled to
  UITimelineGoodieItemReward* RewardItem() const { return rewardItem_; }
  engine::UiRect& Marker() const { return rankGoodie_ ? *goodieRankRect_ : *ballRT_; }  // stands on the road

 private:
  friend void describe(engine::Type<UITimelineGoodieItem>& type);
  UITimelineGoodieItemReward* Template() const;

  engine::Only<RankToIconData> rankToIconData_;
  engine::Image* fillImage_ = nullptr;
  engine::UiRect* rewardContainer_ = nullptr;
  UITimelineGoodieItemReward *goldItem_ = nullptr, *boosterItem_ = nullptr, *cardItem_ = nullptr, *chestItem_ = nullptr,
                             *trooperItem_ = nullptr;
  engine::UiRect *goodieRankRect_ = nullptr, *pivotPoint_ = nullptr, *ballRT_ = nullptr;
  engine::Image *rankImage_ = nullptr, *ballImage_ = nullptr;
  engine::Picture *passedBall_ = nullptr, *openBall_ = nullptr;
  engine::Label *normalPosition_ = nullptr, *rankPosition_ = nullptr;

  UITimelineGoodieItemReward* rewardItem_ = nullptr;
  kvlib::TimelineGoodie *goodie_ = nullptr, *rankGoodie_ = nullptr;
  int min_ = 0, max_ = 0;
};

}  // namespace KTV
