/*
 * Writes the amounts of a mission's first rewards into three labels, in the order of the list.
 */
#include "ui/home/missions/UIEventsRewardsPanel.h"

#include "GCore/core/MissionState.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

void describe(engine::Type<UIEventsRewardsPanel>& type) {
  using T = UIEventsRewardsPanel;
  type.field("firstRewardText", &T::firstRewardText_).required();
  type.field("secondRewardText", &T::secondRewardText_).required();
  type.field("thirdRewardText", &T::thirdRewardText_).required();
}
static engine::Registered<UIEventsRewardsPanel> registered;

void UIEventsRewardsPanel::Initialize(const kvlib::MissionState& missionState) {
  engine::Label* const texts[] = {firstRewardText_, secondRewardText_, thirdRewardText_};
  // The shorter of the two lists sets the end. With two rewards the third label keeps its old
  // text; with five, the last two aren't shown.
  for (size_t i = 0; i < std::min(std::size(texts), missionState.rewards.size()); ++i) {
    texts[i]->format("<size=50>x </size>{0}", UIInstanceMain::ConvertNumberTOK(missionState.rewards[i].value));
  }
}

}  // namespace KTV
