#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// What the best three of a mission get.
class UIEventsRewardsPanel : public engine::Component {
 public:
  void Initialize(const kvlib::MissionState& missionState);

 private:
  friend void describe(engine::Type<UIEventsRewardsPanel>& type);
  engine::Label *firstRewardText_ = nullptr, *secondRewardText_ = nullptr, *thirdRewardText_ = nullptr;
};

}  // namespace KTV
