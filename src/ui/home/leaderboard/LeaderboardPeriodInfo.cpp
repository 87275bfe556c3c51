#include "ui/home/leaderboard/LeaderboardPeriodInfo.h"

#include "GCore/core/MissionState.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "ui/home/UIHomeRejimContainer.h"

namespace KTV {

void describe(engine::Type<LeaderboardPeriodInfo>& type) {
  using T = LeaderboardPeriodInfo;
  type.field("descText", &T::descText_).required();
  type.field("daysLeft", &T::daysLeft_);
  type.field("defenseStr", &T::defenseStr_);
  type.field("endlessStr", &T::endlessStr_);
}
static engine::Registered<LeaderboardPeriodInfo> registered;

void LeaderboardPeriodInfo::Initialize(std::shared_ptr<kvlib::MissionState> missionState) {
  missionState_ = std::move(missionState);
  stop(countdown_);
  countdown_ = start(CountDown());
}

engine::Routine LeaderboardPeriodInfo::CountDown() {
  while (missionState_ && missionState_->getTimeLeft() > 0) {
    const engine::LocalText& name =
        missionState_->missionType == kvlib::MissionType::Weekly ? defenseStr_ : endlessStr_;
    descText_->setText(MissionTimeText(missionState_->getTimeLeft(), daysLeft_, name.format(missionState_->cycle)));
    co_await engine::seconds(1);
  }
}

}  // namespace KTV
