/*
 * Runs a countdown as a routine that refreshes a label and an optional fill image once per real
 * second, then calls back. Starting it again replaces the countdown that was running.
 */
#include "ui/store/daily/DailyWaitTimer.h"

#include <cmath>

#include "base/Clock.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace KTV {

void describe(engine::Type<DailyWaitTimer>& type) {
  using T = DailyWaitTimer;
  type.field("timerUILabel", &T::timerUILabel_).fromChildren().required();
  // Not required, as CountDown tests for the image before filling it.
  type.field("fillImage", &T::fillImage_);
  type.field("isAdWaitTimer", &T::isAdWaitTimer_);
}
static engine::Registered<DailyWaitTimer> registered;

void DailyWaitTimer::StartTimerWithDailyReward(kvlib::Daily& dailyReward, kvlib::Daily::Reward reward, Action timerCB) {
  StopTimer();
  countdown_ = start(CountDown(dailyReward, reward, std::move(timerCB)));
}

// The routine keeps only a reference to daily, which must outlive it. The reward and the callback
// are its own copies.
engine::Routine DailyWaitTimer::CountDown(kvlib::Daily& daily, kvlib::Daily::Reward reward, Action timerCB) {
  for (;;) {
    bool isAdTimer = false;
    const kvlib::Seconds left = daily.getTimeLeft(reward, isAdTimer);
    const int seconds = static_cast<int>(left);
    timerUILabel_->setText(engine::format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60));
    if (fillImage_) {
      const double elapsed = std::round(base::Clock::unixSeconds()) - daily.getStartTimeSinceEpoch(reward);
      // The share of the wait that is over: 3600 s elapsed with 1800 s left gives 1 - 1800 / 5400,
      // about 0.67. The floor of 1 prevents a division by zero.
      fillImage_->setFillAmount(static_cast<float>(1 - left / std::max(elapsed + left, 1.0)));
    }
    // An advert timer also ends as soon as getTimeLeft stops reporting an advert period, even with
    // time left.
    if (left <= 0 || (isAdWaitTimer_ && !isAdTimer)) break;
    co_await engine::realSeconds(1);
  }
  // Cleared before the callback, which may start a new countdown. Clearing it afterwards would
  // lose the new handle.
  countdown_ = {};
  if (timerCB) timerCB();
}

}  // namespace KTV
