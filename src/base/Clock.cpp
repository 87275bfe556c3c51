#include "base/Clock.h"

#include <chrono>
#include <cmath>
#include <ctime>
#include <mutex>

namespace base {

namespace {

struct TestClock {
  bool running = false;
  double wall = 0, steady = 0, localOffset = 0;
  double steadyLead = 0;  // how far tests have moved the steady clock beyond the real one
};
constinit TestClock test;
constinit std::mutex mutex;  // workers read the clock too

double realSteadySeconds() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace

double Clock::unixSeconds() {
  std::lock_guard lock(mutex);
  if (test.running) return test.wall;
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

double Clock::steadySeconds() {
  std::lock_guard lock(mutex);
  return test.running ? test.steady : realSteadySeconds() + test.steadyLead;
}

double Clock::localOffsetSeconds(double unixSeconds) {
  {
    std::lock_guard lock(mutex);
    if (test.running) return test.localOffset;
  }
  const auto moment = static_cast<std::time_t>(std::floor(unixSeconds));
  std::tm local{};
  return localtime_r(&moment, &local) ? static_cast<double>(local.tm_gmtoff) : 0;
}

CalendarTime Clock::calendar(double seconds) {
  using namespace std::chrono;
  const auto whole = static_cast<int64_t>(std::floor(seconds));
  const sys_days day = floor<days>(sys_seconds(std::chrono::seconds(whole)));
  const year_month_day date(day);
  const auto inDay = static_cast<int>(whole - duration_cast<std::chrono::seconds>(day.time_since_epoch()).count());
  CalendarTime result;
  result.year = static_cast<int>(date.year());
  result.month = static_cast<int>(static_cast<unsigned>(date.month()));
  result.day = static_cast<int>(static_cast<unsigned>(date.day()));
  result.hour = inDay / 3600;
  result.minute = inDay / 60 % 60;
  result.second = inDay % 60;
  result.dayOfYear = static_cast<int>((day - sys_days(date.year() / January / 1)).count()) + 1;
  return result;
}

double Clock::secondsOf(const CalendarTime& time) {
  using namespace std::chrono;
  // Months beyond the year carry over, and so do days: 31 November is 1 December.
  const year_month month = year(time.year) / January + months(time.month - 1);
  const sys_days day = sys_days(month / 1) + days(time.day - 1);
  return static_cast<double>(duration_cast<std::chrono::seconds>(day.time_since_epoch()).count()) + time.hour * 3600.0 +
         time.minute * 60.0 + time.second;
}

int64_t Clock::ticks(double secondsSince1970) {
  const double whole = std::floor(secondsSince1970);
  return TICKS_AT_1970 + static_cast<int64_t>(whole) * TICKS_PER_SECOND +
         std::llround((secondsSince1970 - whole) * TICKS_PER_SECOND);
}

void Clock::takeOver(double unixSeconds, double localOffset) {
  std::lock_guard lock(mutex);
  if (!test.running) test.steady = realSteadySeconds() + test.steadyLead;
  test.running = true;
  test.wall = unixSeconds;
  test.localOffset = localOffset;
}

void Clock::advance(double seconds) {
  std::lock_guard lock(mutex);
  test.wall += seconds;
  test.steady += seconds;
}

void Clock::setWall(double unixSeconds) {
  std::lock_guard lock(mutex);
  test.wall = unixSeconds;
}

void Clock::release() {
  std::lock_guard lock(mutex);
  if (!test.running) return;
  test.running = false;
  test.steadyLead = test.steady - realSteadySeconds();
}

bool Clock::isTakenOver() {
  std::lock_guard lock(mutex);
  return test.running;
}

}  // namespace base
