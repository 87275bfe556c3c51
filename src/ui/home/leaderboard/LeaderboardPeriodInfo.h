#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

// Counts down to the end of the mission.
class LeaderboardPeriodInfo : public engine::Component {
 public:
  void Initialize(std::shared_ptr<kvlib::MissionState> missionState);  // none: nothing counts
  void OnScreenExit() { stop(countdown_); }

 private:
  friend void describe(engine::Type<LeaderboardPeriodInfo>& type);
  engine::Routine CountDown();

  engine::Label* descText_ = nullptr;
  engine::LocalText daysLeft_, defenseStr_, endlessStr_;
  std::shared_ptr<kvlib::MissionState> missionState_;
  engine::RoutineHandle countdown_;
};

}  // namespace KTV
