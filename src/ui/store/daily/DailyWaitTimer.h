#pragma once

#include "GCore/economy/Daily.h"
#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// Counts down until a daily reward is ready, or until it can no longer be taken again for an advert.
class DailyWaitTimer : public engine::Component {
 public:
  void StartTimerWithDailyReward(kvlib::Daily& dailyReward, kvlib::Daily::Reward reward, Action timerCB);
  void StopTimer() { stop(countdown_); }

 private:
  friend void describe(engine::Type<DailyWaitTimer>& type);
  engine::Routine CountDown(kvlib::Daily& daily, kvlib::Daily::Reward reward, Action timerCB);
  engine::Label* timerUILabel_ = nullptr;
  engine::Image* fillImage_ = nullptr;  // may be none
  bool isAdWaitTimer_ = false;
  engine::RoutineHandle countdown_;
};

}  // namespace KTV
