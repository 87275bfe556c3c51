#pragma once

#include <cstdint>

namespace base {

// A calendar time in parts.
struct CalendarTime {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  int dayOfYear = 1;  // 1 January is 1
};

// All that the game knows of time outside its frames: the wall clock, the local calendar and a steady clock. A test
// takes the clock over and moves it; everything that waits for a moment then gets there without waiting.
class Clock {
 public:
  static double unixSeconds();                           // wall clock, UTC, with fractions
  static double steadySeconds();                         // never goes back
  static double localOffsetSeconds(double unixSeconds);  // local time minus UTC at that moment
  static double localSeconds() {
    const double now = unixSeconds();
    return now + localOffsetSeconds(now);
  }

  static CalendarTime calendar(double seconds);       // splits seconds since 1970-01-01 00:00, as they stand
  static double secondsOf(const CalendarTime& time);  // the reverse; dayOfYear is ignored

  // 100 ns steps since 0001-01-01 00:00, for seconds since 1970-01-01 00:00.
  static int64_t ticks(double secondsSince1970);
  static constexpr int64_t TICKS_PER_SECOND = 10'000'000;
  static constexpr int64_t TICKS_AT_1970 = 621'355'968'000'000'000;

  // Tests: from now on both clocks stand still and only advance() moves them. Local time is UTC plus the offset.
  static void takeOver(double unixSeconds, double localOffset = 0);
  static void advance(double seconds);
  static void setWall(double unixSeconds);  // as when the player changes the device's clock
  static void release();
  static bool isTakenOver();
};

}  // namespace base
